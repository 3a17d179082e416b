/*
 * Checks the order in which a failure is put into words: the catalogue's text for its code, then
 * its own message, then a general sentence, with the trace number after it if there is one.
 */
import { createTranslator } from 'use-intl';
import { expect, it } from 'vitest';
import { ApiError } from '../api/errors';
import { MESSAGE_CATALOGUES } from './catalogues';
import { formatErrorMessage } from './formatErrorMessage';

const dutch = await MESSAGE_CATALOGUES.nl.load();
const t = createTranslator({ locale: 'nl', messages: { pos: dutch.default }, namespace: 'pos' });
/**
 * Expected in German even with the Dutch translator, because this last resort is not taken from a
 * catalogue.
 */
const GENERAL = 'Ein unerwarteter Fehler ist aufgetreten.';

// `constructor` and `ConnectException.length` must not be looked up as keys. A blank or non-text
// message counts as none, yet a usable one keeps its surrounding blanks.
it.each([
  [
    new ApiError('ConnectException', 'Own', 502),
    'Geen verbinding met de server. Controleer het netwerk of het serveradres.',
  ],
  [new ApiError('TIMEOUT', ' Own ', 0), ' Own '],
  [new ApiError('constructor', 'Own', 400), 'Own'],
  [new ApiError('ConnectException.length', 'Own', 400), 'Own'],
  [new ApiError('HTTP_ERROR', '  ', 500), GENERAL],
  [{ message: 'Own', traceId: 'T1' }, 'Own (Trace: T1)'],
  [{ message: 7, traceId: '' }, GENERAL],
  [undefined, GENERAL],
])('puts %o into words', (failure, text) => {
  expect(formatErrorMessage(failure, t)).toBe(text);
});

it('shows the message of the failure where there is no translator', () => {
  expect(formatErrorMessage(new ApiError('ConnectException', 'Own', 502))).toBe('Own');
});
