import type { StampAction, StampAnswer } from '../../../src/core/api/timeclock';
import { sum } from '../../../src/core/money/cents';
import type { Venue } from '../state';
import { Refusal } from './refusal';

const openEntryOf = (venue: Venue, staffId: string) =>
  venue.books.timeEntries.find((entry) => entry.staffId === staffId && !entry.clockOut);

const minutesBetween = (from: string, to: string) =>
  Math.max(0, Math.floor((Date.parse(to) - Date.parse(from)) / 60_000));

export const isOnShift = (venue: Venue, staffId: string): boolean => openEntryOf(venue, staffId) !== undefined;

/** A stamp that asks for what already is changes nothing: terminals repeat them after time-outs. */
export function stamp(venue: Venue, staffId: string, action: StampAction, at = new Date().toISOString()): StampAnswer {
  const change = applyStamp(venue, staffId, action, at);
  if (!change) return { action, at, noop: true };
  venue.books.stamps.push({ staffId, action, at });
  return { action, at, ...change };
}

function applyStamp(venue: Venue, staffId: string, action: StampAction, at: string): Partial<StampAnswer> | undefined {
  const entry = openEntryOf(venue, staffId);
  if (!entry) {
    if (action === 'out') return undefined;
    if (action !== 'in') throw new Refusal(409, 'HR_TIME_NOT_CLOCKED_IN', 'Du bist nicht eingestempelt.');
    venue.books.timeEntries.push({ staffId, clockIn: at, breaks: [] });
    return {};
  }

  const openBreak = entry.breaks.find(({ endedAt }) => !endedAt);
  switch (action) {
    case 'in':
      return undefined;
    case 'break-start':
      if (openBreak) return undefined;
      entry.breaks.push({ startedAt: at });
      return {};
    case 'break-end':
      if (!openBreak) return undefined;
      openBreak.endedAt = at;
      return { breakMinutes: minutesBetween(openBreak.startedAt, at) };
    case 'out': {
      if (openBreak) openBreak.endedAt = at;
      entry.clockOut = at;
      const breakMinutes = sum(entry.breaks.map(({ startedAt, endedAt = at }) => minutesBetween(startedAt, endedAt)));
      return { netMinutes: Math.max(0, minutesBetween(entry.clockIn, at) - breakMinutes) };
    }
  }
}
