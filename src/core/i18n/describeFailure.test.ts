/*
 * Checks which failures may speak for themselves on the screen and which are replaced by the
 * general text about the connection. Dutch is used so that a translated text cannot be confused
 * with the German fallback.
 */
import { createTranslator } from 'use-intl';
import { expect, it, vi } from 'vitest';
import { ApiError } from '../api/errors';
import { MESSAGE_CATALOGUES } from './catalogues';
import { describeFailure, describeFailureWithCode, ScreenError } from './describeFailure';

const dutch = await MESSAGE_CATALOGUES.nl.load();
const t = createTranslator({ locale: 'nl', messages: { pos: dutch.default }, namespace: 'pos' });
const NO_SERVER = dutch.default.errors.ConnectException;

// The first three rows keep their own message, and a code is put in front for `ApiError` alone.
// The others are replaced, even undefined.
it.each([
  [new ApiError('TABLE_LOCKED', 'Tafel bezet', 409), 'Tafel bezet', 'TABLE_LOCKED: Tafel bezet'],
  [new ApiError('TIMEOUT', 'Te laat', 0), 'Te laat', 'TIMEOUT: Te laat'],
  [new ScreenError('Eerst betalen'), 'Eerst betalen', 'Eerst betalen'],
  [new TypeError('Failed to fetch'), NO_SERVER, NO_SERVER],
  [new SyntaxError(`Unexpected token '<'`), NO_SERVER, NO_SERVER],
  [undefined, NO_SERVER, NO_SERVER],
])('says of %o "%s", and "%s" with the code', (failure, text, textWithCode) => {
  // Silences the log and records it, so the test can see whether the original failure was passed
  // on.
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(describeFailure(failure, t)).toBe(text);
  // What the screen does not say can still be found out.
  expect(log.mock.calls.flat().includes(failure)).toBe(text === NO_SERVER);
  expect(describeFailureWithCode(failure, t)).toBe(textWithCode);
});
