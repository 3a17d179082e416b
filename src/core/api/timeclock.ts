import { post, whenGiven } from './calls';

export type ClockDirection = 'in' | 'out';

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

interface TimeCorrection {
  reason: string;
  clockIn?: string;
  /** Null lets the entry run again. */
  clockOut?: string | null;
  breakMinutes?: number;
}

/** No token: the staff member's PIN authenticates every call. */
export const timeclock = {
  toggle: (venueId: string, pin: string, at?: string, direction?: ClockDirection) =>
    post<ToggleAnswer>('/hr/time/clock-toggle-pin', {
      venueId,
      pin,
      at: whenGiven(at),
      direction: whenGiven(direction),
    }),
  session: (venueId: string, pin: string) => post('/hr/time/terminal/session', { venueId, pin }),
  stamp: (venueId: string, pin: string, action: StampAction, at?: string) =>
    post<StampAnswer>('/hr/time/terminal/stamp', { venueId, pin, action, at: whenGiven(at) }),
  correction: (venueId: string, pin: string, entryId: string, correction: TimeCorrection, managerPin?: string) =>
    post('/hr/time/terminal/correction', { venueId, pin, entryId, ...correction, managerPin: whenGiven(managerPin) }),
  team: (venueId: string, pin: string) => post('/hr/time/terminal/team', { venueId, pin }),
};
