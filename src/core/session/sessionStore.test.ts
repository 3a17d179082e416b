import { describe, expect, it, vi } from 'vitest';
import { breakStorage } from '../../testing/breakStorage';
import { stubFetch } from '../../testing/stubFetch';
import type { PendingOrder } from './sessionState';
// Compiled here, so that a busy machine does not spend the first test's time on it.
import './sessionStore';

vi.mock('../host/host', { spy: true });

const STORAGE_KEY = 'velmora-pos-state';

const pending = (clientGeneratedId: string, retries = 0): PendingOrder => ({
  clientGeneratedId,
  status: 'queued',
  retries,
  createdAt: 1,
});
const device = {
  venueId: 'v1',
  organization: { id: 'o1' },
  modules: ['restaurant-core'],
  pendingOrders: [pending('a')],
};
const operator = {
  accessToken: 'token',
  refreshToken: 'refresh',
  user: { id: 'u1', email: '', name: 'Anna' },
  role: 'WAITER',
  area: 'restaurant' as const,
};
const lastOperator = { id: 'u1', role: 'WAITER' };
const defaults = { pendingOrders: [], partySizes: {}, syncStatus: 'connecting' };

/** The store as a start of the terminal creates it. */
async function start() {
  vi.resetModules();
  const { useSessionStore, ...listening } = await import('./sessionStore');
  const fields = () => JSON.parse(JSON.stringify(useSessionStore.getState()));
  return { ...useSessionStore.getState(), fields, ...listening };
}

async function startSignedIn() {
  const session = await start();
  session.setAuth({ ...device, ...operator });
  session.setPartySize('table', 5);
  return session;
}

describe('a restart', () => {
  it('finds the device enrolled and nobody signed in', async () => {
    await startSignedIn();
    expect(JSON.parse(localStorage.getItem(STORAGE_KEY) ?? '')).toEqual({
      state: { ...device, lastOperator },
      version: 1,
    });
    expect((await start()).fields()).toEqual({ ...defaults, ...device, lastOperator });
  });

  it.each([
    [
      'an older record with a token',
      { state: { ...device, accessToken: 't', user: {}, role: 'OWNER' }, version: 0 },
      device,
    ],
    ['a current record with a token', { state: { ...device, ...operator, area: undefined }, version: 1 }, device],
    ['damaged fields', { state: { venueId: 7, modules: 'all', pendingOrders: [null] }, version: 1 }, {}],
    ['a record without state', [], {}],
  ])('copes with %s', async (_, record, loaded) => {
    localStorage.setItem(STORAGE_KEY, JSON.stringify(record));
    expect((await start()).fields()).toEqual({ ...defaults, ...loaded });
  });
});

it('changes only the fields given, and the last operator only for a user with a role', async () => {
  const session = await startSignedIn();
  session.setAuth({ venueId: undefined, user: { id: 'u2', email: '', name: 'Ben' } });
  expect(session.fields()).toMatchObject({ accessToken: 'token', user: { id: 'u2' }, lastOperator });
  expect(session.fields()).not.toHaveProperty('venueId');
  expect([session.hasModule('restaurant-core'), session.hasModule('hotel-core')]).toEqual([true, false]);
});

it('seats at least one guest and lists each pending order once, the newest last', async () => {
  const session = await startSignedIn();
  session.setPartySize('table', -3);
  session.setPartySize('t2', 4);
  session.movePartySize('t2', 'order');
  session.movePartySize('t2', 'elsewhere');
  expect(['table', 'order', 't2', 'elsewhere'].map((seatId) => session.partySize(seatId))).toEqual([1, 4, 2, 2]);
  for (const order of [pending('b'), pending('c'), pending('a', 1)]) session.upsertPendingOrder(order);
  session.removePendingOrder('c');
  expect(session.fields()).toMatchObject({ pendingOrders: [pending('b'), pending('a', 1)] });
});

describe('signing out', () => {
  it('the operator leaves the device as it is, and no PIN or analytics trace behind', async () => {
    stubFetch(() => Response.json({}));
    const session = await startSignedIn();
    const autoClock = await import('../offline/autoClock');
    autoClock.startAutoClockIn('v1', '1234', 'Anna');
    await vi.waitUntil(autoClock.getAutoClockEvent);
    expect(autoClock.getAutoClockCredentials()).toEqual({ venueId: 'v1', pin: '1234', staffName: 'Anna' });
    localStorage.setItem('velmora-cookie-consent', '{"policyVersion":1,"analytics":false}');
    localStorage.setItem('ph_key', 'u1');
    const onLogout = vi.fn();
    session.onOperatorLogout(onLogout);

    session.logoutOperator();
    expect(session.fields()).toEqual({ ...defaults, ...device, lastOperator, partySizes: { table: 5 } });
    expect([autoClock.getAutoClockCredentials(), localStorage.getItem('ph_key')]).toEqual([null, null]);
    expect(onLogout).toHaveBeenCalledOnce();
  });

  it('the device forgets the venue but not where the server is', async () => {
    const kept = ['pos.apiUrl', 'pos.payUrl', 'pos.deviceId', 'pos.timeclock.outbox'];
    for (const key of [...kept, 'pos.venueId', 'pos.orgName', 'pos.syncUrl', 'pos.syncUrl.manual'])
      localStorage.setItem(key, '1');
    const session = await startSignedIn();
    session.logoutDevice();
    expect(session.fields()).toEqual({ ...defaults, partySizes: { table: 5 } });
    expect(Object.keys(localStorage)).toEqual([...kept, STORAGE_KEY]);
  });

  it('runs to its end without storage', async () => {
    breakStorage();
    const session = await startSignedIn();
    session.logoutDevice();
    expect(session.fields()).toEqual({ ...defaults, partySizes: { table: 5 } });
  });

  it.each([
    // the venue that is stored by the time this window hears of it, whether the page starts anew for it
    [null, false],
    ['v2', true],
  ])(
    'the device in another window changes nothing that is stored, with %s there by now',
    async (venueId, isReloaded) => {
      const session = await startSignedIn();
      const { reloadPage } = await import('../host/host');
      vi.mocked(reloadPage).mockReturnValue();
      const listeners = [vi.fn(), vi.fn()] as const;
      session.onOperatorLogout(listeners[0]);
      session.onDeviceLogout(listeners[1]);
      session.followOtherWindows();

      localStorage.clear();
      localStorage.setItem(STORAGE_KEY, 'as the other window left it');
      if (venueId) localStorage.setItem('pos.venueId', venueId);
      const stored = { ...localStorage };
      window.dispatchEvent(new StorageEvent('storage', { key: 'pos.venueId', oldValue: 'v1', newValue: null }));

      expect({ ...localStorage }).toEqual(stored);
      expect(vi.mocked(reloadPage).mock.calls.length > 0).toBe(isReloaded);
      for (const onLogout of listeners) expect(onLogout).toHaveBeenCalledTimes(isReloaded ? 0 : 1);
    },
  );
});
