// An answer of another shape is a failed reading: it must neither crash the screen nor pass for a day without work.

import { apiClient } from '../../../core/api/client';
import type { TeamOverview, TimeClockSession, TimeEntry } from '../../../core/api/timeclock';
import { isRecord } from '../../../core/values';

/** Stands in for an access token: every call of the time clock carries it. */
export interface Credentials {
  venueId: string;
  pin: string;
}

const hasClockIn = (record: unknown) => isRecord(record) && typeof record.clockIn === 'string';

const withDefaults = (entry: TimeEntry): TimeEntry => ({
  ...entry,
  netMinutes: entry.netMinutes ?? null,
  breakMinutes: entry.breakMinutes ?? 0,
  breaks: Array.isArray(entry.breaks) ? entry.breaks.filter(isRecord) : [],
});

export async function readSession({ venueId, pin }: Credentials): Promise<TimeClockSession> {
  const { staff, open, day, week, canManageTeam } = await apiClient.timeclock.session(venueId, pin);
  const isReadable =
    typeof staff.name === 'string' &&
    (!open || hasClockIn(open)) &&
    day.entries.every(hasClockIn) &&
    [day.totalMinutes, week.totalMinutes].every(Number.isFinite);
  if (!isReadable) throw new TypeError('The answer is no time-clock session.');
  return {
    staff,
    open: open ? { ...open, breakMinutes: open.breakMinutes ?? 0 } : null,
    day: { ...day, entries: day.entries.map(withDefaults) },
    week,
    canManageTeam: canManageTeam === true,
  };
}

export async function readTeam({ venueId, pin }: Credentials): Promise<TeamOverview> {
  const { entries, presentCount } = await apiClient.timeclock.team(venueId, pin);
  const isReadable =
    entries.every((entry) => hasClockIn(entry) && !isRecord(entry.staffName)) && Number.isFinite(presentCount);
  if (!isReadable) throw new TypeError('The answer is no team overview.');
  return { entries, presentCount };
}
