import type { CorrectionPatch, TimeEntry } from '../../../core/api/timeclock';
import { MINUTE_MS } from '../../../core/time';
import { formatBerlinHhmm, parseBerlinTimeOfDay } from '../rules/berlinTime';
import { minutesSince } from '../rules/minutes';

export const CORRECTION_REASON_MIN = 3;
export const CORRECTION_REASON_MAX = 500;
export const CORRECTION_FUTURE_SLACK_MS = 5 * MINUTE_MS;

const HOUR_MS = 60 * MINUTE_MS;

/** As typed. An empty `clockOut` means that the entry runs. */
export type CorrectionForm = Record<'clockIn' | 'clockOut' | 'breakMinutes' | 'reason', string>;

export type CorrectionProblem =
  'reasonTooShort' | 'clockInRequired' | 'invalidRange' | 'future' | 'breakNegative' | 'breakTooLong';

export const correctionFormOf = (entry: TimeEntry): CorrectionForm => ({
  clockIn: formatBerlinHhmm(entry.clockIn),
  clockOut: entry.clockOut ? formatBerlinHhmm(entry.clockOut) : '',
  breakMinutes: String(Math.floor(entry.breakMinutes)),
  reason: '',
});

const showsSameTimeAnHourLater = (instant: number) => formatBerlinHhmm(instant) === formatBerlinHhmm(instant + HOUR_MS);

/**
 * A typed time on the day of the stamp that it replaces. In autumn the clock runs through one hour twice: a stamp of
 * the first run stays in it, or merely saving the form would move it by an hour.
 */
function moveStamp(stamp: string, text: string): string | undefined {
  const parsed = parseBerlinTimeOfDay(stamp, text);
  if (!parsed) return undefined;
  const hourBefore = Date.parse(parsed) - HOUR_MS;
  return [Date.parse(stamp), hourBefore].every(showsSameTimeAnHourLater) ? new Date(hourBefore).toISOString() : parsed;
}

/** Null for a field left empty; undefined for a time that cannot be read. */
function readForm(form: CorrectionForm, entry: TimeEntry) {
  const typedClockOut = entry.clockOut
    ? moveStamp(entry.clockOut, form.clockOut)
    : parseBerlinTimeOfDay(entry.clockIn, form.clockOut);
  return {
    clockIn: moveStamp(entry.clockIn, form.clockIn),
    clockOut: form.clockOut.trim() ? typedClockOut : null,
    breakMinutes: form.breakMinutes.trim() ? Number(form.breakMinutes) : null,
  };
}

/** The first problem; nothing when the form is valid. */
export function validateTimeCorrection(
  form: CorrectionForm,
  entry: TimeEntry,
  now: number,
): CorrectionProblem | undefined {
  const { clockIn, clockOut, breakMinutes } = readForm(form, entry);
  const isFuture = (instant: string | null) => instant && Date.parse(instant) > now + CORRECTION_FUTURE_SLACK_MS;

  if (form.reason.trim().length < CORRECTION_REASON_MIN) return 'reasonTooShort';
  if (!clockIn) return 'clockInRequired';
  if (clockOut === undefined) return 'invalidRange';
  if (isFuture(clockIn) || isFuture(clockOut)) return 'future';
  if (clockOut && Date.parse(clockOut) <= Date.parse(clockIn)) return 'invalidRange';
  if (breakMinutes === null) return undefined;
  if (!Number.isInteger(breakMinutes) || breakMinutes < 0) return 'breakNegative';
  return clockOut && breakMinutes > minutesSince(clockIn, Date.parse(clockOut)) ? 'breakTooLong' : undefined;
}

const millisecondsOf = (instant: string | null) => (instant ? Date.parse(instant) : null);

/** The form knows whole minutes only: a stamp that carries seconds always counts as changed. */
export function buildCorrectionPatch(form: CorrectionForm, entry: TimeEntry): CorrectionPatch {
  const { clockIn, clockOut, breakMinutes } = readForm(form, entry);
  const patch: CorrectionPatch = { reason: form.reason.trim().slice(0, CORRECTION_REASON_MAX) };
  if (clockIn && millisecondsOf(clockIn) !== millisecondsOf(entry.clockIn)) patch.clockIn = clockIn;
  if (clockOut !== undefined && millisecondsOf(clockOut) !== millisecondsOf(entry.clockOut)) patch.clockOut = clockOut;
  if (breakMinutes !== null && Number.isInteger(breakMinutes) && breakMinutes !== entry.breakMinutes) {
    patch.breakMinutes = breakMinutes;
  }
  return patch;
}

export const hasCorrectionChanges = (form: CorrectionForm, entry: TimeEntry): boolean =>
  Object.keys(buildCorrectionPatch(form, entry)).some((field) => field !== 'reason');
