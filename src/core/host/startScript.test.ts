/*
 * Runs the inline start script of the real `index.html` at various addresses and checks which
 * globals it leaves for the terminal. The script is cut out of the page, given its build settings
 * and executed in a separate context with a made-up `window`.
 */
import { runInNewContext } from 'node:vm';
import { expect, it } from 'vitest';
import page from '../../../index.html?raw';

const SETTINGS: Record<string, string> = {
  VITE_DEFAULT_API_URL: 'https://api.cloud.example',
  VITE_LOCAL_PROXY_DOMAIN: 'venue.example',
};

/**
 * Takes the script right after `#root`, fills its `%VITE_…%` marks from `SETTINGS`, and returns
 * just the globals starting with two underscores, so `location` and `Capacitor` drop out of the
 * comparison.
 */
function globalsSetAt(address: string, hostGlobals = {}) {
  const inline = new DOMParser().parseFromString(page, 'text/html').querySelector('#root + script')?.textContent ?? '';
  const script = inline.replace(/%(VITE_\w+)%/g, (_, name) => SETTINGS[name] ?? '');
  const window = { location: new URL(address), ...hostGlobals };
  runInNewContext(script, { window, URL, URLSearchParams });
  return Object.fromEntries(Object.entries(window).filter(([name]) => name.startsWith('__')));
}

const connected = (__API_URL: string, __SYNC_URL: string) => ({ __API_URL, __SYNC_URL, __BROWSER_MODE: true });
const cloud = connected('https://api.cloud.example', 'wss://api.cloud.example/sync');
const proxy = connected('https://api.venue.example', 'wss://api.venue.example/sync');

// `othervenue.example` ends like the proxy domain but is no subdomain, so it sets nothing. Under
// that domain port 3009 makes no difference; elsewhere it leads to port 4000 for the API and 4009
// for sync on the same host, keeping the page's scheme.
it.each([
  ['https://till.example/', {}],
  ['https://till.example/?venue=', {}],
  ['https://till.example:8080/?venue=v%201', { __VENUE_ID: 'v 1' }],
  ['https://othervenue.example/', {}],
  ['capacitor://localhost/?venue=v1', { __VENUE_ID: 'v1', ...cloud }],
  ['https://pos.venue.example/', proxy],
  ['http://pos.venue.example:3009/', proxy],
  ['http://till:3009/?venue=v1', { __VENUE_ID: 'v1', ...connected('http://till:4000', 'http://till:4009/sync') }],
  ['https://till:3009/', connected('https://till:4000', 'https://till:4009/sync')],
])('tells the terminal at %s where its server is', (address, globals) => {
  expect(globalsSetAt(address)).toEqual(globals);
});

// By its address alone this page would get the proxy's servers.
it('takes the mobile shell before anything the address says', () => {
  expect(globalsSetAt('http://pos.venue.example:3009/', { Capacitor: {} })).toEqual(cloud);
});

it('leaves what the desktop shell has injected', () => {
  const injected = { __API_URL: 'http://10.0.0.5:4000' };
  expect(globalsSetAt('file:///opt/terminal/index.html', injected)).toEqual(injected);
});
