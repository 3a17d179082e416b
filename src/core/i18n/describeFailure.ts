import { ApiError } from '../api/errors';
import { formatErrorMessage } from './formatErrorMessage';
import type { Translator } from './translator';

/** Its message was written for the screen, in the language of the screen. */
export class ScreenError extends Error {}

/**
 * What a screen says of a failed request. All but the server's own words, a time-out and a `ScreenError` would be the
 * browser's English.
 */
export function describeFailure(failure: unknown, t: Translator): string {
  if (failure instanceof ApiError || failure instanceof ScreenError) return formatErrorMessage(failure, t);
  console.error('[server] No answer that could be used.', failure);
  return t('errors.ConnectException');
}

/** The same after the server's code, where there is one. */
export const describeFailureWithCode = (failure: unknown, t: Translator): string =>
  (failure instanceof ApiError ? `${failure.code}: ` : '') + describeFailure(failure, t);
