import { expect, it, vi } from 'vitest';
import { wipeAnalyticsStorage } from './analyticsStorage';

it.each([
  ['a.b.c', ['', '; domain=a.b.c', '; domain=.b.c', '; domain=.a.b.c']],
  ['b.c', ['', '; domain=b.c', '; domain=.b.c']],
  ['localhost', ['', '; domain=localhost']],
  ['', ['']],
])('on the host %j expires the cookies of the client for every domain they may have', (hostname, domains) => {
  vi.stubGlobal('location', { hostname });
  vi.spyOn(document, 'cookie', 'get').mockReturnValue('graph_x=1; ph_key=2');
  const write = vi.spyOn(document, 'cookie', 'set');
  wipeAnalyticsStorage();
  expect(write.mock.calls.flat()).toEqual(
    domains.map((domain) => `ph_key=; path=/; expires=Thu, 01 Jan 1970 00:00:00 GMT${domain}`),
  );
});

it('removes the keys of the client, and no others, from both storages', () => {
  for (const storage of [localStorage, sessionStorage]) {
    for (const key of ['ph_a', 'ph_b', 'pos.venueId']) storage.setItem(key, '1');
  }
  wipeAnalyticsStorage();
  expect([Object.keys(localStorage), Object.keys(sessionStorage)]).toEqual([['pos.venueId'], ['pos.venueId']]);
});
