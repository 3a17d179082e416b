import { expect, it, vi } from 'vitest';
import { breakStorage } from '../../testing/breakStorage';
import { readCookieConsent } from './consent';

const KEY = 'velmora-cookie-consent';
const record = (analytics: unknown, policyVersion: unknown = 1) => JSON.stringify({ policyVersion, analytics });
const setCookies = (cookies: string) => vi.spyOn(document, 'cookie', 'get').mockReturnValue(cookies);

it.each([
  // in local storage, the cookie, what counts
  [record(false), encodeURIComponent(record(true)), false],
  [record(true, 2), encodeURIComponent(record(false)), false],
  ['{broken', '{"policyVersion":1,"analytics":true,"note":"100%=x"}', true],
  [record(false, '1'), '', undefined],
  [record('false'), '', undefined],
])('reads %s beside the cookie %j', (stored, cookie, analytics) => {
  localStorage.setItem(KEY, stored);
  setCookies(`old-${KEY}=1; ${KEY}=${cookie}; other=2`);
  expect(readCookieConsent()?.analytics).toBe(analytics);
});

it('finds no record where neither storage nor cookies can be read', () => {
  breakStorage();
  setCookies('').mockImplementation(() => {
    throw new DOMException('Sandboxed', 'SecurityError');
  });
  expect(readCookieConsent()).toBeNull();
});
