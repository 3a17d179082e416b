// What the time clock shows: a person's day and week, and the team of the day.

import type { TeamOverview, TimeClockSession, TimeEntry as TimeEntryAnswer } from '../../../src/core/api/timeclock';
import { sum } from '../../../src/core/money/cents';
import type { TimeEntry, Venue } from '../state';
import { isManager, type Operator } from './access';
import { berlinDay, berlinWeek } from './berlinDays';
import { byId, Refusal } from './refusal';
import { netMinutesOf, openBreakOf, openEntryOf } from './timeClock';

const WRONG_PINS_UNTIL_THROTTLED = 5;
const THROTTLE_MS = 30_000;

/**
 * During the pause `identify` is not even called, so a right PIN is refused as well. The pause
 * belongs to the venue, not to a person.
 */
export function throttlingGuesses(venue: Venue, identify: () => Operator): Operator {
  if (Date.now() < (venue.clockThrottledUntil ?? 0)) {
    throw new Refusal(429, 'HR_TIME_PIN_THROTTLED', 'Zu viele Fehlversuche.');
  }
  try {
    return identify();
  } finally {
    // Runs whether `identify` returned or threw, and its result or error still gets through.
    // wrongPins is only read here; while it stays at five or more, every further attempt that
    // reaches `identify` starts a new 30 seconds.
    if (venue.wrongPins >= WRONG_PINS_UNTIL_THROTTLED) venue.clockThrottledUntil = Date.now() + THROTTLE_MS;
  }
}

/** An entry belongs to the day on which it ends, so that a night shift can still be seen and corrected after it. */
function entriesOfThis(period: (instant: number) => number, venue: Venue): TimeEntry[] {
  // `period` turns an instant into a number that can be compared. Running entries belong to every
  // period, however long ago they began. An entry is not split: one from 22:00 to 02:00 counts
  // with its whole net time where it ends.
  const current = period(Date.now());
  // filter gives a new array, so the sorting leaves the order of the book alone.
  return venue.books.timeEntries
    .filter(({ clockOut }) => !clockOut || period(Date.parse(clockOut)) >= current)
    .sort((a, b) => Date.parse(a.clockIn) - Date.parse(b.clockIn));
}

/**
 * A running entry has no net time here, while the totals of sessionOf count it up to now. The
 * total of the day may therefore be more than the sum of the entries shown.
 */
const entryAnswer = (entry: TimeEntry): TimeEntryAnswer => ({
  id: entry.id,
  clockIn: entry.clockIn,
  clockOut: entry.clockOut ?? null,
  netMinutes: entry.clockOut ? netMinutesOf(entry) : null,
  breakMinutes: entry.breakMinutes,
  breaks: entry.breaks.map((taken) => ({ ...taken, endedAt: taken.endedAt ?? null })),
  corrected: entry.lastCorrection !== undefined,
  canCorrect: true,
  lastCorrection: entry.lastCorrection,
});

export function sessionOf({ venue, staff }: Operator): TimeClockSession {
  const isOwn = ({ staffId }: TimeEntry) => staffId === staff.id;
  const today = entriesOfThis(berlinDay, venue).filter(isOwn);
  // Taken from the book and not from today's list, with the same lookup that stamping uses.
  const open = openEntryOf(venue, staff.id);
  return {
    staff: { name: staff.name },
    open: open
      ? { clockIn: open.clockIn, breakOpenSince: openBreakOf(open)?.startedAt ?? null, breakMinutes: open.breakMinutes }
      : null,
    day: { entries: today.map(entryAnswer), totalMinutes: sum(today.map(netMinutesOf)) },
    week: { totalMinutes: sum(entriesOfThis(berlinWeek, venue).filter(isOwn).map(netMinutesOf)) },
    canManageTeam: isManager(staff),
  };
}

export function teamOverviewFor({ venue, staff }: Operator): TeamOverview {
  if (!isManager(staff)) throw new Refusal(403, 'HR_TIME_TEAM_FORBIDDEN', 'Nur für Inhaber und Manager.');
  const today = entriesOfThis(berlinDay, venue);
  // Every entry needs its person in venue.staff: a single unknown staffId makes byId throw, and
  // the whole overview fails. Someone on a break still counts as present.
  return {
    entries: today.map((entry) => ({
      id: entry.id,
      staffName: byId(venue.staff, entry.staffId, 'Mitarbeiter').name,
      clockIn: entry.clockIn,
      clockOut: entry.clockOut ?? null,
      onBreak: openBreakOf(entry) !== undefined,
      netMinutes: netMinutesOf(entry),
      corrected: entry.lastCorrection !== undefined,
    })),
    presentCount: today.filter(({ clockOut }) => !clockOut).length,
  };
}
