/*
 * Keeps the time entries of the staff: a stamp is checked against the person's open entry, changes
 * it or starts a new one, and is logged only if something changed. An entry is open while it has
 * no clockOut, a break while it has no endedAt, and the lookups take the first open one they find.
 * Times are ISO strings, durations whole minutes.
 */
import type { StampAction, StampAnswer } from '../../../src/core/api/timeclock';
import type { TimeEntry, Venue } from '../state';
import { Refusal } from './refusal';
import { newId } from './secrets';

export const openEntryOf = (venue: Venue, staffId: string) =>
  venue.books.timeEntries.find((entry) => entry.staffId === staffId && !entry.clockOut);

/**
 * Rounds down and never goes below zero: 90 seconds give 1, and a `to` before `from` gives 0.
 */
export const minutesBetween = (from: string, to: string) =>
  Math.max(0, Math.floor((Date.parse(to) - Date.parse(from)) / 60_000));

export const isOnShift = (venue: Venue, staffId: string): boolean => openEntryOf(venue, staffId) !== undefined;

export const openBreakOf = (entry: TimeEntry) => entry.breaks.find(({ endedAt }) => !endedAt);

/** A running entry counts up to now. */
export function netMinutesOf(entry: TimeEntry): number {
  const end = entry.clockOut ?? new Date().toISOString();
  // breakMinutes holds ended breaks only, so a running one is deducted here. Without one, `end` is
  // measured against itself and gives 0.
  const runningBreak = minutesBetween(openBreakOf(entry)?.startedAt ?? end, end);
  return Math.max(0, minutesBetween(entry.clockIn, end) - entry.breakMinutes - runningBreak);
}

/** Gives the minutes of the break; nothing when none was running. */
export function endBreak(entry: TimeEntry, at: string): number | undefined {
  const openBreak = openBreakOf(entry);
  if (!openBreak) return undefined;
  openBreak.endedAt = at;
  openBreak.minutes = minutesBetween(openBreak.startedAt, at);
  // The sum on the entry grows with each ended break; netMinutesOf relies on it and does not add
  // up the list.
  entry.breakMinutes += openBreak.minutes;
  return openBreak.minutes;
}

/** A stamp that asks for what already is changes nothing: terminals repeat them after time-outs. */
export function stamp(venue: Venue, staffId: string, action: StampAction, at = new Date().toISOString()): StampAnswer {
  const change = applyStamp(venue, staffId, action, at);
  if (!change) return { action, at, noop: true };
  venue.books.stamps.push({ staffId, action, at });
  return { action, at, ...change };
}

/**
 * Undefined means that nothing changed, an empty object that something did but there is no figure
 * to report. stamp tells the two apart by truthiness.
 */
function applyStamp(venue: Venue, staffId: string, action: StampAction, at: string): Partial<StampAnswer> | undefined {
  const entry = openEntryOf(venue, staffId);
  if (!entry) {
    if (action === 'out') return undefined;
    if (action !== 'in') throw new Refusal(409, 'HR_TIME_NOT_CLOCKED_IN', 'Du bist nicht eingestempelt.');
    venue.books.timeEntries.push({ id: newId('time'), staffId, clockIn: at, breakMinutes: 0, breaks: [] });
    return {};
  }

  const openBreak = openBreakOf(entry);
  switch (action) {
    case 'in':
      return undefined;
    case 'break-start':
      if (openBreak) return undefined;
      entry.breaks.push({ startedAt: at });
      return {};
    case 'break-end':
      return openBreak && { breakMinutes: endBreak(entry, at) };
    case 'out':
      // A break still running ends with the shift. In at 09:00, 30 minutes of breaks taken,
      // another begun at 16:45, out at 17:00: breakMinutes becomes 45 and the net time 480 - 45 =
      // 435.
      endBreak(entry, at);
      entry.clockOut = at;
      return { netMinutes: netMinutesOf(entry) };
  }
}
