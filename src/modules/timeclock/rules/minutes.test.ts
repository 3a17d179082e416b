/*
 * Checks how net minutes are counted, how they move the sums of day and week, and how they are
 * written as hours. Unless a row says otherwise, the entry runs from 08:00 to a fixed noon, which
 * makes 240 minutes before breaks.
 */
import { expect, it } from 'vitest';
import type { TimeEntry } from '../../../core/api/timeclock';
import { entryOf } from '../../../testing/timeEntries';
import { decimalHours, entryNetMinutes, formatHoursMinutes, liveSums } from './minutes';

const at = (time: string) => `2025-07-01T${time}Z`;
const NOW = Date.parse(at('12:00:00'));
/**
 * The count goes by `minutes`, not by the two stamps: without it the break counts 0, so one of 25
 * and one without add up to 25.
 */
const endedBreak = (minutes?: number) => ({ startedAt: at('09:00:00'), endedAt: at('09:25:00'), minutes });
/**
 * Counts 90 minutes up to noon, but only 30 in an entry that ended at 11:00.
 */
const runningBreak = { startedAt: at('10:30:00'), endedAt: null };

it.each<[string, Partial<TimeEntry>, number]>([
  ['59 seconds', { clockIn: at('11:59:01') }, 0],
  ['60 seconds', { clockIn: at('11:59:00') }, 1],
  ['a start in the future', { clockIn: at('13:00:00') }, 0],
  ['a start that cannot be read', { clockIn: 'soon' }, 0],
  ["the server's figure", { netMinutes: 17 }, 17],
  ["the server's figure below 0", { netMinutes: -5 }, 0],
  ['ended breaks above the booked minutes', { breakMinutes: 10, breaks: [endedBreak(25), endedBreak()] }, 215],
  ['booked minutes above the ended breaks', { breakMinutes: 40, breaks: [endedBreak(25)] }, 200],
  ['more break than time', { breakMinutes: 300 }, 0],
  ['a running break', { breakMinutes: 25, breaks: [endedBreak(25), runningBreak] }, 125],
  ['a finished entry, up to its end', { clockOut: at('11:00:00') }, 180],
  ['a break left open in a finished entry', { clockOut: at('11:00:00'), breaks: [runningBreak] }, 150],
  ['the night of the spring change', { clockIn: '2025-03-29T22:00+01:00', clockOut: '2025-03-30T06:00+02:00' }, 420],
])('counts net minutes: %s', (_case, fields, minutes) => {
  expect(entryNetMinutes(entryOf({ clockIn: at('08:00:00'), ...fields }), NOW)).toBe(minutes);
});

// The week gains what the server has not counted yet: 240 less 230 adds 10. With 250 the
// difference would be negative and is held at 0.
it.each([
  [230, 1010],
  [250, 1000],
])("with %s of today's 240 minutes known to the server, a week of 1000 reads %s", (totalMinutes, weekMinutes) => {
  const day = { entries: [entryOf({ clockIn: at('08:00:00') })], totalMinutes };
  expect(liveSums({ day, week: { totalMinutes: 1000 } }, NOW)).toEqual({ dayMinutes: 240, weekMinutes });
});

// Decimal hours are rounded, so one minute gives 0.02, while hours and minutes are cut: 61.9 gives
// 1:01.
it('writes minutes as hours', () => {
  expect([465, 1, -3].map(decimalHours)).toEqual(['7.75', '0.02', '0.00']);
  expect([465, 61.9, 0, undefined].map(formatHoursMinutes)).toEqual(['7:45', '1:01', '0:00', '0,00']);
});
