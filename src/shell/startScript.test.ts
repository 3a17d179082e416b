import { expect, it } from 'vitest';
import page from '../../index.html?raw';

const CLOUD = 'https://api.cloud.example';

function runStartScript(address: string, globals: object): object {
  const script = /<script>([^<]*)<\/script>/.exec(page)?.[1] ?? '';
  const window = { location: new URL(address), ...globals };
  new Function(
    'window',
    script.replace('%VITE_DEFAULT_API_URL%', CLOUD).replace('%VITE_LOCAL_PROXY_DOMAIN%', 'venue.example'),
  )(window);
  return Object.fromEntries(Object.entries(window).filter(([name]) => name.startsWith('__')));
}

const connected = (api: string, sync: string) => ({ __API_URL: api, __SYNC_URL: sync, __BROWSER_MODE: true });
const inCloud = connected(CLOUD, 'wss://api.cloud.example/sync');

it.each([
  ['https://till.example/?venue=', {}, {}],
  ['https://till.example/?venue=v1', {}, { __VENUE_ID: 'v1' }],
  ['http://10.0.0.5:3009/', {}, connected('http://10.0.0.5:4000', 'http://10.0.0.5:4009/sync')],
  ['http://pos.venue.example:3009/', {}, connected('https://api.venue.example', 'wss://api.venue.example/sync')],
  ['http://localhost:3009/?venue=v1', { Capacitor: {} }, { __VENUE_ID: 'v1', ...inCloud }],
  ['capacitor://localhost/', {}, inCloud],
])('tells a page at %s (host: %j) where its server is', (address, globals, expected) => {
  expect(runStartScript(address, globals)).toEqual(expected);
});
