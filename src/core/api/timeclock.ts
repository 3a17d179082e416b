/*
 * Lets staff clock in and out, take breaks, correct their times and view the team. Each call is a
 * POST, even one that only reads, and carries the PIN in its body. `session` delivers the entries,
 * and the `id` of an entry is what `correction` needs.
 */
import { post, whenGiven } from './calls';

export type ClockDirection = 'in' | 'out';

/**
 * Includes both clock directions, so a `ClockDirection` fits wherever an action is expected, but
 * not the other way round.
 */
export type StampAction = ClockDirection | 'break-start' | 'break-end';

export interface ToggleAnswer {
  staffName: string;
  at: string;
  noop?: boolean;
}

export interface StampAnswer {
  action: StampAction;
  at: string;
  noop?: boolean;
  netMinutes?: number;
  breakMinutes?: number;
}

export interface OpenTimeSession {
  clockIn: string;
  /**
   * The start of the running break, or null while there is none. Its minutes are not in
   * `breakMinutes`, so a display of the total has to add them.
   */
  breakOpenSince: string | null;
  /** Without the running break. */
  breakMinutes: number;
}

export interface TimeBreak {
  startedAt: string;
  endedAt: string | null;
  minutes?: number;
}

export interface CorrectionInfo {
  prevClockIn: string;
  prevClockOut: string | null;
  at: string;
  reason: string;
}

export interface TimeEntry {
  id: string;
  clockIn: string;
  /**
   * Null while the entry is still running; a correction can bring it back to that state.
   */
  clockOut: string | null;
  /** Null leaves the counting to the terminal. */
  netMinutes: number | null;
  breakMinutes: number;
  breaks: TimeBreak[];
  corrected: boolean;
  canCorrect: boolean;
  lastCorrection?: CorrectionInfo;
}

export interface TimeClockSession {
  staff: { name: string };
  open: OpenTimeSession | null;
  day: { entries: TimeEntry[]; totalMinutes: number };
  week: { totalMinutes: number };
  canManageTeam: boolean;
}

export interface TeamEntry {
  id: string;
  staffName: string;
  clockIn: string;
  clockOut: string | null;
  onBreak: boolean;
  netMinutes: number | null;
  corrected: boolean;
}

export interface TeamOverview {
  entries: TeamEntry[];
  presentCount: number;
}

/** The reason, and only what changes. */
export interface CorrectionPatch {
  reason: string;
  clockIn?: string;
  /** Null lets the entry run again. */
  clockOut?: string | null;
  breakMinutes?: number;
}

/** No token: the staff member's PIN authenticates every call. */
export const timeclock = {
  // Without a `direction` the request does not say whether it means in or out and leaves that to
  // the server. `stamp`, in contrast, always names its action.
  toggle: (venueId: string, pin: string, at?: string, direction?: ClockDirection) =>
    post<ToggleAnswer>('/hr/time/clock-toggle-pin', {
      venueId,
      pin,
      at: whenGiven(at),
      direction: whenGiven(direction),
    }),
  session: (venueId: string, pin: string) => post<TimeClockSession>('/hr/time/terminal/session', { venueId, pin }),
  stamp: (venueId: string, pin: string, action: StampAction, at?: string) =>
    post<StampAnswer>('/hr/time/terminal/stamp', { venueId, pin, action, at: whenGiven(at) }),
  // The correction is spread, so its fields lie beside the PIN and not in an object of their own.
  // A `clockOut` of null must survive as null: it reopens the entry, while an omitted one leaves
  // the end as it is.
  correction: (venueId: string, pin: string, entryId: string, correction: CorrectionPatch, managerPin?: string) =>
    post('/hr/time/terminal/correction', { venueId, pin, entryId, ...correction, managerPin: whenGiven(managerPin) }),
  team: (venueId: string, pin: string) => post<TeamOverview>('/hr/time/terminal/team', { venueId, pin }),
};
