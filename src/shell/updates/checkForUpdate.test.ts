/*
 * Checks how versions are compared and what `checkForUpdate` makes of a manifest, from the fetched
 * answer to the finished result. The running version, the platform and the network are all stubbed
 * globals.
 */
import { expect, it, vi } from 'vitest';
import { checkForUpdate } from './checkForUpdate';
import { compareVersions } from './versions';

// Without a version from the mobile shell, the running version comes from `__POS_VERSION`, which
// the tests set.
vi.mock('../../core/host/mobile', () => ({ readMobileVersion: async () => undefined }));

// The result is the first difference that is not 0, not just a sign: 1 - 4 gives -3. In `v3. +2.1`
// the part `v3` is unreadable and counts as 0, ` +2` reads as 2, and the last 1 against 0 decides.
it.each([
  ['1.2', '1.2.0', 0],
  ['1.2.3.9', '1.2.3', 0],
  ['2.0.0-beta', '2.0.0', 0],
  ['1.10.0', '1.9.9', 1],
  ['1.9.9', '4.0.0', -3],
  ['v3. +2.1', '0.2.0', 1],
])('%s against %s is %s', (a, b, difference) => {
  expect(compareVersions(a, b)).toBe(difference);
});

const apkUrl = 'https://download.example/pos.apk';
const winUrl = 'https://download.example/pos.exe';
const newer = { updateAvailable: true, latest: '2.1.0', mandatory: false, apkUrl, downloadUrl: winUrl };

// The versions that are never locked all fail the test for a release: `1.0.0-beta` is below the
// minimum 2.0.0 but has a suffix, and `0.0` is a plain row of numbers but not above 0.0.0. A
// minimum of 3 locks 2.1.0 even though there is nothing newer to install.
it.each<{ when: string; current?: string; platform?: string; change?: object; result: object }>([
  { when: 'a newer version', current: '2.0.0', result: newer },
  { when: 'the same version', current: '2.1', result: { updateAvailable: false, latest: '2.1.0', mandatory: false } },
  { when: 'a version below the minimum', current: '1.9.9', result: { ...newer, mandatory: true } },
  ...[undefined, 'dev', '0.0.0-dev', 'v2.1.0', '1.0.0-beta', '0.0'].map((current) => ({
    when: `the version ${current} is never locked`,
    current,
    result: newer,
  })),
  { when: 'Android', current: '2.0.0', platform: 'android', result: { ...newer, downloadUrl: apkUrl } },
  { when: 'no installer', current: '2.0.0', change: { winUrl: null }, result: { ...newer, downloadUrl: apkUrl } },
  {
    when: 'a minimum above the newest version',
    current: '2.1.0',
    change: { min: '3' },
    result: { ...newer, updateAvailable: false, mandatory: true },
  },
])('reads the manifest: $when', async ({ current, platform, change, result }) => {
  vi.stubGlobal('__POS_VERSION', current);
  vi.stubGlobal('Capacitor', platform && { getPlatform: () => platform });
  vi.stubGlobal('fetch', async () => Response.json({ version: '2.1.0', min: '2.0.0', apkUrl, winUrl, ...change }));
  expect(await checkForUpdate()).toEqual(result);
});

it.each([
  ['no connection', () => Promise.reject(new TypeError('Failed to fetch'))],
  ['an error answer', async () => Response.json({ version: '9', min: '9' }, { status: 503 })],
  ['no JSON', async () => new Response('<html>')],
  ['null', async () => Response.json(null)],
  ['no version', async () => Response.json({ min: '9' })],
])('finds no update with %s', async (_, answer) => {
  vi.stubGlobal('__POS_VERSION', '1.0.0');
  vi.stubGlobal('fetch', answer);
  // The strict comparison also demands that `mandatory` is absent, not merely undefined. A
  // manifest without a version is dropped whole, so its minimum of 9 locks nothing.
  expect(await checkForUpdate()).toStrictEqual({ updateAvailable: false, latest: '1.0.0' });
});
