import { render } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

const anna = { userId: 'u1', role: 'WAITER', orgId: 'o1', venueId: 'v1' };
const refuse = () => localStorage.setItem('velmora-cookie-consent', '{"policyVersion":1,"analytics":false}');

/** Starts the terminal's analytics on a client that only notes what it is asked; it is still loading afterwards. */
async function start(projectKey?: string) {
  const calls: unknown[][] = [];
  const note =
    (method: string) =>
    (...inputs: unknown[]) =>
      calls.push([method, ...inputs]);
  const client = {
    ...Object.fromEntries(
      ['identify', 'group', 'capture', 'reset', 'opt_out_capturing'].map((method) => [method, note(method)]),
    ),
    has_opted_out_capturing: () => calls.some(([method]) => method === 'opt_out_capturing'),
  };
  const initAnalyticsClient = vi.fn(() => client);
  vi.resetModules();
  vi.doMock('./analyticsClient', () => ({ initAnalyticsClient }));
  vi.stubGlobal('__ANALYTICS_KEY', projectKey);

  const analytics = await import('./analytics');
  const { AnalyticsRoot } = await import('./AnalyticsRoot');
  const mount = () => render(<AnalyticsRoot>Terminal</AnalyticsRoot>);
  return { ...analytics, calls, initAnalyticsClient, mount, screen: mount().container };
}

it('stays off without a key, and says so once', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const analytics = await start();
  analytics.identifyOperator(anna);
  analytics.resetAnalytics();
  await vi.dynamicImportSettled();
  expect(analytics.screen.textContent).toBe('Terminal');
  expect(analytics.initAnalyticsClient).not.toHaveBeenCalled();
  expect(warn).toHaveBeenCalledOnce();
});

it('starts the client once and hands it, in order, what was asked while it loaded', async () => {
  const analytics = await start('key');
  analytics.mount();
  analytics.identifyOperator(anna);
  analytics.posEvents.pinLogin({ venue_id: 'v1' });
  analytics.resetAnalytics();
  analytics.identifyOperator({ userId: 'u2', role: 'RECEPTION', orgId: '', venueId: '' });
  expect(analytics.calls).toEqual([]);

  await vi.dynamicImportSettled();
  expect(analytics.initAnalyticsClient).toHaveBeenCalledOnce();
  expect(analytics.calls).toEqual([
    ['identify', 'u1', { role: 'WAITER' }],
    ['group', 'organization', 'o1'],
    ['group', 'venue', 'v1'],
    ['capture', 'pin_login', { venue_id: 'v1' }],
    ['reset'],
    ['identify', 'u2', { role: 'RECEPTION' }],
    ['group', 'organization', ''],
  ]);
});

it('after a refusal identifies nobody, and at the sign-out opts out for good and wipes', async () => {
  const analytics = await start('key');
  await vi.dynamicImportSettled();
  refuse();
  localStorage.setItem('ph_key', 'u1');
  analytics.identifyOperator(anna);
  analytics.resetAnalytics();
  await vi.dynamicImportSettled();
  expect(analytics.calls).toEqual([['opt_out_capturing']]);
  expect(localStorage.getItem('ph_key')).toBeNull();

  localStorage.clear();
  expect(analytics.isAnalyticsRefused()).toBe(true);
});
