/*
 * Corrects a time entry after the fact. The patch is applied to a copy, the copy is checked, and
 * only then is it written back into the entry in the book, so a refused correction leaves the
 * entry as it was. Approval comes first, then the reason, then the times.
 */
import type { CorrectionPatch } from '../../../src/core/api/timeclock';
import type { TimeEntry, Venue } from '../state';
import { identify, isManager, type Operator } from './access';
import { byId, Refusal } from './refusal';
import { endBreak, isOnShift, minutesBetween } from './timeClock';

const REASON_MIN = 3;
const REASON_MAX = 500;
const FUTURE_SLACK_MS = 5 * 60_000;

/** A wrong manager PIN is refused like a missing one: the terminal then asks again. */
function requireManager(venue: Venue, managerPin: string | undefined): void {
  // Made up front because identify is handed the same refusal that a missing PIN throws.
  const refusal = new Refusal(403, 'HR_TIME_CORRECTION_FORBIDDEN', 'Dafür ist eine Manager-Freigabe nötig.');
  if (!managerPin) throw refusal;
  identify(venue, venue.staff.filter(isManager), managerPin, refusal);
}

function withPatch(entry: TimeEntry, { clockIn, clockOut, breakMinutes }: CorrectionPatch): TimeEntry {
  const next = { ...structuredClone(entry), clockIn: clockIn ?? entry.clockIn };
  // Undefined leaves the end as it is, null takes it away and so reopens the entry.
  if (clockOut !== undefined) next.clockOut = clockOut ?? undefined;
  // Has to come before the patched breakMinutes: endBreak adds to the sum, and a figure given by
  // hand must replace that sum.
  if (next.clockOut) endBreak(next, next.clockOut);
  if (breakMinutes !== undefined) {
    next.breakMinutes = breakMinutes;
    // Terminals deduct the larger of this figure and the sum of the breaks.
    for (const [index, taken] of next.breaks.filter(({ endedAt }) => endedAt).entries()) {
      // The first ended break carries the whole figure: 30 for two breaks becomes 30 and 0, so
      // their sum matches it.
      taken.minutes = index === 0 ? breakMinutes : 0;
    }
  }
  return next;
}

function makesSense({ clockIn, clockOut, breakMinutes }: TimeEntry): boolean {
  if (!Number.isSafeInteger(breakMinutes) || breakMinutes < 0) return false;
  // Looking at the end alone is enough for a closed entry, since the next check puts its start
  // before it.
  if (Date.parse(clockOut ?? clockIn) > Date.now() + FUTURE_SLACK_MS) return false;
  return !clockOut || (Date.parse(clockOut) > Date.parse(clockIn) && breakMinutes <= minutesBetween(clockIn, clockOut));
}

export function correctEntry({ venue, staff }: Operator, entryId: string, patch: CorrectionPatch, managerPin?: string) {
  const entry = byId(venue.books.timeEntries, entryId, 'Zeiteintrag');
  if (entry.isApproved || entry.staffId !== staff.id) requireManager(venue, managerPin);

  const reason = patch.reason.trim();
  if (reason.length < REASON_MIN || reason.length > REASON_MAX) {
    throw new Refusal(400, 'VALIDATION', 'Bitte gib einen Grund an.');
  }
  const next = withPatch(entry, patch);
  if (!makesSense(next)) throw new Refusal(400, 'HR_TIME_INVALID_RANGE', 'Diese Zeiten passen nicht zusammen.');
  // The entry itself is still closed in the book here, so an open one found for this person is
  // another one.
  if (entry.clockOut && !next.clockOut && isOnShift(venue, entry.staffId)) {
    throw new Refusal(409, 'HR_TIME_ALREADY_OPEN', 'Es läuft bereits ein anderer Eintrag.');
  }
  const at = new Date().toISOString();
  next.lastCorrection = { prevClockIn: entry.clockIn, prevClockOut: entry.clockOut ?? null, at, reason };
  // Copies an undefined clockOut too, because withPatch sets the key instead of deleting it; that
  // is what clears the old end.
  Object.assign(entry, next);
}
