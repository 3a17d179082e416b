import type { OpenTimeSession, StampAction, StampAnswer, TeamEntry } from '../../../core/api/timeclock';
import { openBreakMinutes } from './minutes';

export type ClockState = 'out' | 'in' | 'break';

export type StampBlockReason = 'notIn' | 'alreadyIn' | 'onBreak' | 'noBreak';

export const STAMP_ACTIONS: readonly StampAction[] = ['in', 'break-start', 'break-end', 'out'];

const BLOCK_REASONS: Record<ClockState, Partial<Record<StampAction, StampBlockReason>>> = {
  out: { 'break-start': 'notIn', 'break-end': 'notIn', out: 'notIn' },
  in: { in: 'alreadyIn', 'break-end': 'noBreak' },
  break: { in: 'alreadyIn', 'break-start': 'onBreak' },
};

export const STATE_AFTER: Record<StampAction, ClockState> = {
  in: 'in',
  'break-start': 'break',
  'break-end': 'in',
  out: 'out',
};

export function clockStateOf(open: OpenTimeSession | null | undefined): ClockState {
  if (!open) return 'out';
  return open.breakOpenSince ? 'break' : 'in';
}

/** What a booked stamp makes of the open session, until the record has been read anew. */
export function openAfter({ action, at, noop }: StampAnswer, open: OpenTimeSession | null): OpenTimeSession | null {
  if (action === 'out') return null;
  // It was so before, and only the record can tell since when.
  if (noop) return open;
  if (action === 'in') return { clockIn: at, breakOpenSince: null, breakMinutes: 0 };
  if (action === 'break-start') return open && { ...open, breakOpenSince: at };
  return open && { ...open, breakOpenSince: null, breakMinutes: openBreakMinutes(open, Date.parse(at)) };
}

export function teamStateOf({ clockOut, onBreak }: TeamEntry): ClockState {
  if (clockOut) return 'out';
  return onBreak ? 'break' : 'in';
}

/** Nothing when the stamp is allowed. */
export const stampBlockReason = (action: StampAction, state: ClockState): StampBlockReason | undefined =>
  BLOCK_REASONS[state][action];
