/*
 * Checks how the addresses of the API, pay and sync servers are cleaned, derived, stored and
 * looked up, and when a sync endpoint named by the server is adopted. The first two tables run the
 * pure functions; the rest goes through storage and the page globals, so the order of the set and
 * clear calls inside a test matters. Requests are answered by a stub, which also records what was
 * asked for.
 */
import { describe, expect, it, vi } from 'vitest';
import { breakStorage } from '../../testing/breakStorage';
import { stubFetch } from '../../testing/stubFetch';
import { buildSettings } from '../buildSettings';
import {
  autoConfigureSyncUrl,
  clearPayUrl,
  clearSyncUrl,
  derivePayUrl,
  hasSyncUrl,
  isSyncUrlManual,
  normalizeHttpUrl,
  normalizeWsUrl,
  resolveApiUrl,
  resolvePayUrl,
  resolveSyncUrl,
  setApiUrl,
  setPayUrl,
  setSyncUrl,
} from './endpoints';

it.each([
  [' 192.168.1.50:4000// ', 'https://192.168.1.50:4000', 'ws://192.168.1.50:4000'],
  ['HTTP://till/sync', 'HTTP://till/sync', 'ws://till/sync'],
  ['https://till', 'https://till', 'wss://till'],
  [' / ', '', ''],
])('normalises %j', (text, http, ws) => {
  expect([normalizeHttpUrl(text), normalizeWsUrl(text), normalizeWsUrl(ws)]).toEqual([http, ws, ws]);
});

// Path and port are treated differently: a local API loses both and gets port 3006, while a host
// starting with `api.` keeps its port. Just the first `api.` is swapped, so `api.api.example`
// gives `pay.api.example`; `myapi.example` does not start with the label and gives nothing.
it.each([
  ['http://localhost:4000/v1', 'http://localhost:3006'],
  ['https://127.0.0.1', 'https://127.0.0.1:3006'],
  ['https://api.api.example:4000/v1', 'https://pay.api.example:4000'],
  ['https://myapi.example', undefined],
  ['https://10.0.0.5', undefined],
  ['no address', undefined],
])('derives the pay base of %s', (api, pay) => {
  expect(derivePayUrl(api)).toBe(pay);
});

describe('the addresses in force', () => {
  const inForce = () => [resolveApiUrl(), resolvePayUrl(), resolveSyncUrl()];

  it('are the stored ones, else those of the host, else the default and what follows from it', () => {
    expect(resolveApiUrl()).toBe(buildSettings.defaultApiUrl);

    // As text this URL object ends in a slash, which must be gone before `/sync` is appended.
    vi.stubGlobal('__API_URL', new URL('http://api.host.example'));
    expect(inForce()).toEqual(['http://api.host.example', 'http://pay.host.example', 'ws://api.host.example/sync']);

    vi.stubGlobal('__PAY_URL', 'guests.host.example');
    setApiUrl('till:4000/');
    setPayUrl('guests.example');
    setSyncUrl('till:9000/sync');
    expect(inForce()).toEqual(['https://till:4000', 'https://guests.example', 'ws://till:9000/sync']);

    // A blank entry is stored as empty text and read as no entry, so the host's address counts
    // again.
    setApiUrl(' ');
    clearPayUrl();
    clearSyncUrl();
    expect(inForce()).toEqual(['http://api.host.example', 'https://guests.host.example', 'ws://api.host.example/sync']);
  });

  it('ignore the host when storage cannot be read', () => {
    vi.stubGlobal('__API_URL', 'http://till');
    breakStorage();
    expect([resolveApiUrl(), hasSyncUrl()]).toEqual([buildSettings.defaultApiUrl, false]);
  });
});

describe('the sync endpoint that the server names', () => {
  it('is taken over once it has answered the probe', async () => {
    const requests = stubFetch(() => new Response());
    expect(await autoConfigureSyncUrl('sync.example/')).toBe(true);
    expect(requests.map(({ url }) => url)).toEqual(['https://sync.example/socket.io/?EIO=4&transport=polling']);
    expect([resolveSyncUrl(), isSyncUrlManual()]).toEqual(['wss://sync.example/sync', false]);
  });

  it.each([
    ['refuses', () => new Response(null, { status: 404 })],
    ['cannot be reached', () => Promise.reject(new TypeError('Failed to fetch'))],
    ['is silent for three seconds', () => new Promise<Response>(() => {})],
  ])('is passed over when it %s', async (_, answer) => {
    // The fake clock reaches the probe's limit of 3000 ms without a real wait.
    vi.useFakeTimers();
    stubFetch(answer);
    const isStored = autoConfigureSyncUrl('sync.example');
    await vi.advanceTimersByTimeAsync(3000);
    expect([await isStored, hasSyncUrl()]).toEqual([false, false]);
  });

  it('never replaces an address set by hand, not even one set during the probe', async () => {
    const requests = stubFetch(() => new Response());
    // The call runs up to its request before it first yields, so the address set on the next line
    // lands in the middle of the probe. The later call finds that address and gives up before
    // asking, hence a single request.
    const duringProbe = autoConfigureSyncUrl('sync.example');
    setSyncUrl('mine/sync');
    expect([await duringProbe, await autoConfigureSyncUrl('sync.example')]).toEqual([false, false]);
    expect(requests).toHaveLength(1);
    expect([resolveSyncUrl(), isSyncUrlManual()]).toEqual(['ws://mine/sync', true]);
  });
});
