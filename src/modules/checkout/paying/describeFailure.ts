import { ApiError } from '../../../core/api/errors';
import { messageOf } from '../../../core/values';

/** The failure in its own words, after the server's code where there is one. */
export const describeFailure = (failure: unknown): string =>
  failure instanceof ApiError ? `${failure.code}: ${failure.message}` : messageOf(failure);
