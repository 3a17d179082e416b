/*
 * Checks the way from a typed Berlin time to a UTC instant and back to text, above all on the days
 * when the clocks change.
 */
import { expect, it } from 'vitest';
import { formatBerlinHhmm, formatClockDateTime, formatClockTime, parseBerlinTimeOfDay } from './berlinTime';

// The reference gives only the day, and that in Berlin: 22:30 UTC on 1 July is already 00:30 on 2
// July there, so 08:30 falls on the second.
it.each([
  ['the Berlin day, not the UTC day', '2025-07-01T22:30:00Z', ' 08:30 ', '2025-07-02T06:30:00.000Z'],
  ['midnight', '2025-01-15T12:00:00Z', '0:00', '2025-01-14T23:00:00.000Z'],
  ['before the spring change', '2025-03-30T12:00:00Z', '01:30', '2025-03-30T00:30:00.000Z'],
  ['in the hour that spring skips', '2025-03-30T12:00:00Z', '02:30', '2025-03-30T01:30:00.000Z'],
  ['after the spring change', '2025-03-30T12:00:00Z', '03:00', '2025-03-30T01:00:00.000Z'],
  ['before the autumn change', '2025-10-26T12:00:00Z', '01:30', '2025-10-25T23:30:00.000Z'],
  ['in the hour that autumn repeats', '2025-10-26T12:00:00Z', '02:30', '2025-10-26T01:30:00.000Z'],
  ['no day', 'soon', '08:30', undefined],
])('reads a time of day: %s', (_case, reference, text, instant) => {
  expect(parseBerlinTimeOfDay(reference, text)).toBe(instant);
});

// The reference is a valid one, so the refusal comes from the text alone.
it.each(['', '24:00', '12:60', '07:5', '7.05', '07:05:00'])('takes "%s" for no time of day', (text) => {
  expect(parseBerlinTimeOfDay('2025-07-01T12:00:00Z', text)).toBeUndefined();
});

// Seconds are cut off, not rounded: 22:05:59 gives 00:05. The pattern for English takes any white
// space before PM, since formatters differ in which space they write.
it('writes Berlin time: for a field on the 24-hour clock, for the eye as the language does', () => {
  expect(formatBerlinHhmm('2025-07-01T22:05:59Z')).toBe('00:05');
  expect(formatClockTime('2025-07-01T15:05:00Z', 'de')).toBe('17:05');
  expect(formatClockTime('2025-07-01T15:05:00Z', 'en')).toMatch(/^05:05\sPM$/);
  expect(formatClockDateTime('2025-12-31T23:20:00Z', 'de')).toBe('01.01., 00:20');
  expect([formatBerlinHhmm('soon'), formatClockTime('soon', 'de')]).toEqual(['', '']);
});
