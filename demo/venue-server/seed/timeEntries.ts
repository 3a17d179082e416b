import { addTimeEntry } from '../actions';
import { berlinDay } from '../rules/berlinDays';
import type { TimeEntry, Venue } from '../state';
import { STAFF } from './world';

const MINUTE_MS = 60_000;
const DAY_MINUTES = 1440;

/** Times are whole minutes before now. */
interface Shift extends Pick<TimeEntry, 'isApproved' | 'lastCorrection'> {
  from: number;
  /** Default: still running. */
  to?: number;
  /** Taken in the middle of the shift. */
  breakMinutes?: number;
  onBreakSince?: number;
}

/** A venue in mid-service, at whatever hour it is started. */
export function seedTimeEntries(venue: Venue): void {
  const now = Math.floor(Date.now() / MINUTE_MS) * MINUTE_MS;
  const ago = (minutes: number) => new Date(now - minutes * MINUTE_MS).toISOString();
  /** Soon after midnight things move up, so that they still lie in today. */
  const today = (minutes: number): number =>
    berlinDay(now - minutes * MINUTE_MS) === berlinDay(now) ? minutes : today(minutes - 1);

  function add(staff: { id: string }, { from, to, breakMinutes = 0, onBreakSince, ...marks }: Shift): void {
    const middle = Math.round((from + (to ?? 0)) / 2);
    const breaks: TimeEntry['breaks'] = [];
    if (breakMinutes)
      breaks.push({ startedAt: ago(middle + breakMinutes), endedAt: ago(middle), minutes: breakMinutes });
    if (onBreakSince) breaks.push({ startedAt: ago(onBreakSince) });
    const times = { clockIn: ago(from), clockOut: to === undefined ? undefined : ago(to) };
    addTimeEntry(venue, staff, { ...times, breakMinutes, breaks, ...marks });
  }

  const { waiter, otherWaiter, cashier, teammate, cook, admin, manager } = STAFF;
  for (const [person, staff] of [waiter, otherWaiter, cashier, teammate, cook, admin, manager].entries()) {
    for (let daysAgo = 6; daysAgo > 0; daysAgo--) {
      const isDayOff = (daysAgo + person) % 4 === 0;
      const to = daysAgo * DAY_MINUTES + 70 + person * 7;
      if (!isDayOff) add(staff, { from: to + 420 + daysAgo * 11, to, breakMinutes: 30, isApproved: true });
    }
  }

  // A split shift, its first half approved already.
  add(waiter, { from: today(210) + 240, to: today(210), breakMinutes: 15, isApproved: true });
  add(waiter, { from: today(95) });

  const left = today(40);
  const reason = 'Ausstempeln vergessen';
  const lastCorrection = { prevClockIn: ago(left + 360), prevClockOut: null, at: ago(today(25)), reason };
  add(cashier, { from: left + 360, to: left, breakMinutes: 30, lastCorrection });

  add(otherWaiter, { from: 206, breakMinutes: 15 });
  add(teammate, { from: 148 });
  add(cook, { from: 275, onBreakSince: 12 });
  add(manager, { from: 322, breakMinutes: 30 });
  // Went home without clocking out.
  add(admin, { from: 14 * 60 + 20, breakMinutes: 30 });
}
