/*
 * Checks the correction form from both ends: a row types a few fields over the form built from an
 * entry, then expects either the first problem found or the exact patch to send. Both tables go
 * through `formOf`, which adds a valid reason, so a row needs to name only what it changes. The
 * entries cover a plain morning, a running one, a shift past midnight and the two nights on which
 * Berlin changes its clocks.
 */
import { expect, it } from 'vitest';
import type { TimeEntry } from '../../../core/api/timeclock';
import { entryOf } from '../../../testing/timeEntries';
import { buildCorrectionPatch, type CorrectionForm, correctionFormOf, validateTimeCorrection } from './correctionForm';

/**
 * The half minute shows that the slack counts from the exact instant: the limit is 12:05:30, so
 * 12:05 passes and 12:06 is in the future.
 */
const NOW = Date.parse('2025-11-04T12:00:30+01:00');

const morning = entryOf({ clockIn: '2025-11-04T08:00+01:00', clockOut: '2025-11-04T09:00+01:00', breakMinutes: 10 });
const running = { ...morning, clockOut: null };
const night = entryOf({ clockIn: '2025-11-03T22:00+01:00', clockOut: '2025-11-04T01:30+01:00' });
/**
 * Ends at 00:30 UTC, in the first run of the repeated hour. A typed 02:30 alone would be read as
 * the second run, 01:30 UTC.
 */
const autumnNight = entryOf({ clockIn: '2025-10-25T20:00+02:00', clockOut: '2025-10-26T02:30+02:00' });
/**
 * Lasts 60 real minutes although the clock shows two hours, so a break of 90 is too long.
 */
const springNight = entryOf({ clockIn: '2025-03-30T01:30+01:00', clockOut: '2025-03-30T03:30+02:00' });

type Case<Result> = [string, TimeEntry, Partial<CorrectionForm>, Result];

/**
 * `typed` comes last, so that a row can replace the reason too. The spaces around it prove that
 * the patch trims it.
 */
const formOf = (entry: TimeEntry, typed: Partial<CorrectionForm>) => ({
  ...correctionFormOf(entry),
  reason: ' vergessen ',
  ...typed,
});

// A running entry has no clock-out to give the day, so its clock-in does: 01:30 lands on 3
// November, before the start at 22:00.
it.each<Case<string | undefined>>([
  ['a short reason, before all else', morning, { reason: ' ab ', clockIn: '' }, 'reasonTooShort'],
  ['no clock-in', morning, { clockIn: '' }, 'clockInRequired'],
  ['a clock-out that is no time', morning, { clockOut: '9' }, 'invalidRange'],
  ['a clock-out at the clock-in', morning, { clockOut: '08:00' }, 'invalidRange'],
  ['closing a running entry on the next day', { ...night, clockOut: null }, { clockOut: '01:30' }, 'invalidRange'],
  ['six minutes ahead', morning, { clockOut: '12:06' }, 'future'],
  ['five minutes ahead', morning, { clockOut: '12:05' }, undefined],
  ['a start in the future', running, { clockIn: '13:00' }, 'future'],
  ['half a minute of break', morning, { breakMinutes: '15.5' }, 'breakNegative'],
  ['a negative break', morning, { breakMinutes: '-5' }, 'breakNegative'],
  ['a break as long as the entry', morning, { breakMinutes: '60' }, undefined],
  ['a longer break', morning, { breakMinutes: '61' }, 'breakTooLong'],
  ['a break in the hour that spring skips', springNight, { breakMinutes: '90' }, 'breakTooLong'],
  ['any break while the entry runs', running, { breakMinutes: '900' }, undefined],
])('validates %s', (_case, entry, typed, problem) => {
  expect(validateTimeCorrection(formOf(entry, typed), entry, NOW)).toBe(problem);
});

it.each<Case<object>>([
  ['nothing', morning, {}, {}],
  ['an emptied break', morning, { breakMinutes: ' ' }, {}],
  ['a break of 0', morning, { breakMinutes: '0' }, { breakMinutes: 0 }],
  ['a removed clock-out', morning, { clockOut: '' }, { clockOut: null }],
  ['an entry that runs on', running, { clockIn: '7:45' }, { clockIn: '2025-11-04T06:45:00.000Z' }],
  ['a new clock-out', running, { clockOut: '11:00' }, { clockOut: '2025-11-04T10:00:00.000Z' }],
  ['a clock-out after midnight', night, { clockOut: '01:45' }, { clockOut: '2025-11-04T00:45:00.000Z' }],
  [
    'a stamp with seconds',
    { ...running, clockIn: '2025-11-04T07:00:42Z' },
    {},
    { clockIn: '2025-11-04T07:00:00.000Z' },
  ],
  ['nothing, in the first run of the repeated hour', autumnNight, {}, {}],
  ['nothing, in its second run', { ...autumnNight, clockOut: '2025-10-26T02:30+01:00' }, {}, {}],
  ['a move within the first run', autumnNight, { clockOut: '02:45' }, { clockOut: '2025-10-26T00:45:00.000Z' }],
  ['a move past the change', autumnNight, { clockOut: '03:00' }, { clockOut: '2025-10-26T02:00:00.000Z' }],
])('sends only what changes: %s', (_case, entry, typed, changes) => {
  // The strict comparison also fails on a key that holds undefined: an unchanged field has to be
  // absent.
  expect(buildCorrectionPatch(formOf(entry, typed), entry)).toStrictEqual({ reason: 'vergessen', ...changes });
});
