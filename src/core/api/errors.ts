import { isRecord, messageOf } from '../values';

/** The codes that the terminal tells apart; the server has more. */
export type ServerErrorCode =
  | 'TIMEOUT'
  | 'HTTP_ERROR'
  | 'AUTH_INVALID_PIN'
  | 'AUTH_PIN_INVALID'
  | 'INVALID_HOTEL_PIN'
  | 'HR_TIME_PIN_THROTTLED'
  | 'HR_TIME_CORRECTION_FORBIDDEN'
  | 'HR_TIME_TEAM_FORBIDDEN'
  | 'GUEST_TABLE_NOT_AVAILABLE';

/** An answer outside 200 to 299, or no answer in time (`status` 0). */
export class ApiError extends Error {
  readonly code: ServerErrorCode | (string & {});
  readonly status: number;

  constructor(code: string, message: string, status: number) {
    super(message);
    this.code = code;
    this.status = status;
  }
}

// Callers get the transport's own failure. By type it cannot be told from a body that broke off or from a bug,
// and the difference decides whether a sale is queued: so it is remembered here.
const transportFailures = new WeakSet<object>();

export function markTransportFailure(failure: unknown): void {
  if (isRecord(failure)) transportFailures.add(failure);
}

/** The connection failed before any answer came. Not a time-out, not an answer that could not be read. */
export const isTransportFailure = (failure: unknown): boolean => isRecord(failure) && transportFailures.has(failure);

/** An answer has come, with a status outside 200 to 299. */
export const isErrorAnswer = (failure: unknown): failure is ApiError =>
  failure instanceof ApiError && failure.status > 0;

/** The request has certainly had no effect. A gateway's 5xx says as little about that as no answer does. */
export const isRefusal = (failure: unknown): failure is ApiError => isErrorAnswer(failure) && failure.status < 500;

/** Too late or too often: no verdict on the request, which may be made again later. */
export const wasTurnedAway = (failure: unknown): boolean =>
  isErrorAnswer(failure) && (failure.status === 408 || failure.status === 429);

/** The server is unreachable: worth trying again later. */
export function isNetworkError(failure: unknown): boolean {
  if (isTransportFailure(failure)) return true;
  if (failure instanceof ApiError) return failure.code === 'TIMEOUT' || failure.status === 0 || failure.status >= 500;
  return isRecord(failure) && /failed to fetch|networkerror|load failed/i.test(messageOf(failure));
}
