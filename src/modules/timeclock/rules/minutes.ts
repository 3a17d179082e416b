// Minutes are whole and never negative. `now` is milliseconds since the epoch.

import type { OpenTimeSession, TimeClockSession, TimeEntry } from '../../../core/api/timeclock';
import { sum } from '../../../core/money/cents';
import { elapsedMinutes } from '../../../core/time';

/** An instant that cannot be read gives 0. */
export const minutesSince = (instant: string, now: number): number => elapsedMinutes(instant, now) ?? 0;

export const openBreakMinutes = ({ breakMinutes, breakOpenSince }: OpenTimeSession, now: number): number =>
  breakMinutes + (breakOpenSince ? minutesSince(breakOpenSince, now) : 0);

export const openNetMinutes = (open: OpenTimeSession, now: number): number =>
  Math.max(0, minutesSince(open.clockIn, now) - openBreakMinutes(open, now));

/** The server's figure, else counted here: a finished entry up to its end, a running one up to now. */
export function entryNetMinutes(entry: TimeEntry, now: number): number {
  const { clockIn, clockOut, netMinutes, breaks } = entry;
  if (netMinutes !== null) return Math.max(0, netMinutes);
  const endedMinutes = sum(breaks.filter(({ endedAt }) => endedAt).map(({ minutes }) => minutes ?? 0));
  const breakMinutes = Math.max(entry.breakMinutes, endedMinutes);
  const breakOpenSince = breaks.find(({ endedAt }) => !endedAt)?.startedAt ?? null;
  return openNetMinutes({ clockIn, breakMinutes, breakOpenSince }, clockOut ? Date.parse(clockOut) : now);
}

export const sumNetMinutes = (entries: readonly TimeEntry[], now: number): number =>
  sum(entries.map((entry) => entryNetMinutes(entry, now)));

/** The week grows by as much as today has grown since the server answered. */
export function liveSums({ day, week }: Pick<TimeClockSession, 'day' | 'week'>, now: number) {
  const dayMinutes = sumNetMinutes(day.entries, now);
  return { dayMinutes, weekMinutes: week.totalMinutes + Math.max(0, dayMinutes - day.totalMinutes) };
}

export function splitHoursMinutes(minutes: number): { hours: number; minutes: number } {
  const whole = Math.max(0, Math.floor(minutes));
  return { hours: Math.floor(whole / 60), minutes: whole % 60 };
}

/** With a point in every language: 465 gives "7.75". */
export const decimalHours = (minutes: number): string => (Math.max(0, minutes) / 60).toFixed(2);

/** 465 gives "7:45". */
export function formatHoursMinutes(value: unknown): string {
  if (typeof value !== 'number') return '0,00';
  const { hours, minutes } = splitHoursMinutes(value);
  return `${hours}:${String(minutes).padStart(2, '0')}`;
}
