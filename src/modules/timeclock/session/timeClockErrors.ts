import { ApiError } from '../../../core/api/errors';

export type TimeClockErrorKind = 'wrongPin' | 'throttled' | 'forbidden' | 'raw' | 'load';

export interface TimeClockFailure {
  kind: TimeClockErrorKind;
  /** The server's own words, with `raw` only. */
  message?: string;
}

export function classifyTimeClockError(failure: unknown): TimeClockFailure {
  if (!(failure instanceof ApiError)) return { kind: 'load' };
  const { code, status, message } = failure;
  if (code === 'AUTH_INVALID_PIN' || code === 'AUTH_PIN_INVALID') return { kind: 'wrongPin' };
  if (code === 'HR_TIME_PIN_THROTTLED' || status === 429) return { kind: 'throttled' };
  if (code === 'HR_TIME_CORRECTION_FORBIDDEN' || code === 'HR_TIME_TEAM_FORBIDDEN' || status === 403) {
    return { kind: 'forbidden' };
  }
  return status >= 400 && status < 500 && message.trim() ? { kind: 'raw', message } : { kind: 'load' };
}
