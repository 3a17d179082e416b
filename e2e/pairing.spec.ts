/*
 * Checks how a device gets its server addresses: by scanning a code, by pasting one, from the
 * desktop shell or by typing. Addresses take effect after a reload, so the tests reopen the server
 * form and read what is in force. For scanning, a replacement detector and a wrapped camera are
 * placed in the page before the app starts. Both report through the page's `camera` object, which
 * the tests use to hold up codes and to see whether the camera is still running.
 */
import type { Page } from '@playwright/test';
import { ACCOUNTS } from '../demo/venue-server/seed/world';
import { test as base, expect } from './support/hosts';
import { expectNothingCutOff, PHONE } from './support/layout';

const test = base.extend({
  // Chromium gets an artificial camera and grants access to it without asking. Arguments that were
  // already set are kept.
  launchOptions: ({ launchOptions }, use) =>
    use({
      ...launchOptions,
      args: [...(launchOptions.args ?? []), '--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
    }),
});

/** A new device knows no server but the cloud. */
const NEW_DEVICE = { enrolled: false, globals: { __API_URL: undefined, __PAY_URL: undefined } };
/**
 * Searched for in the stored text below, so it must not occur there for another reason.
 */
const TOKEN = 'token-of-the-hub';

declare const camera: { tracks: MediaStreamTrack[]; codesInView: string[]; detections: number };

/** Chromium on Linux has no QR detector. This one needs a live picture, and finds in it what the test holds up. */
const supplyDetector = (page: Page) =>
  page.addInitScript(() => {
    class BarcodeDetector {
      async detect(video: HTMLVideoElement) {
        // A caller that scans before the video delivers a picture gets an error, and such attempts
        // are not counted as detections.
        if (video.videoWidth === 0) throw new Error('No picture yet');
        camera.detections += 1;
        // Codes stay in view once held up, so a later pairing code is found next to an unrelated
        // one.
        return camera.codesInView.map((rawValue) => ({ rawValue }));
      }
    }
    Object.assign(window, { BarcodeDetector, camera: { tracks: [], codesInView: [], detections: 0 } });

    const getUserMedia = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
    navigator.mediaDevices.getUserMedia = async (wish) => {
      // The stream is real. Its tracks are noted on the way so that their state can be read later.
      const stream = await getUserMedia(wish);
      camera.tracks.push(...stream.getTracks());
      return stream;
    };
    // The page's memory is lost in a reload, but `sessionStorage` outlives it. This records
    // whether the camera was off at the moment of leaving.
    addEventListener('beforeunload', () => {
      sessionStorage.tracksAtReload = camera.tracks.map((track) => track.readyState).join();
    });
  });

const holdUp = (page: Page, code: string) => page.evaluate((code) => camera.codesInView.push(code), code);
const trackStates = (page: Page) => page.evaluate(() => camera.tracks.map((track) => track.readyState));
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).click();

async function signInAsOwner(page: Page) {
  await page.getByLabel('E-Mail').fill(ACCOUNTS.oneVenue.email);
  await page.getByLabel('Passwort', { exact: true }).fill(ACCOUNTS.oneVenue.password);
  await press(page, 'Anmelden');
}

async function expectAddressesInForce(page: Page, apiUrl: string, syncUrl: string) {
  // The click waits for the button with the new host, and so for the reload to be through. The
  // form stays open afterwards.
  await press(page, `Server: ${new URL(apiUrl).host} · ändern`);
  await expect(page.getByLabel('Server-Adresse')).toHaveValue(apiUrl);
  await expect(page.getByLabel('Sync-Adresse')).toHaveValue(syncUrl);
}

test('a phone is paired by scanning, with the camera off before the reload', async ({
  page,
  terminal,
  venue,
  phone,
}) => {
  await phone.install({ apiUrl: undefined });
  await supplyDetector(page);
  await terminal.open(NEW_DEVICE);
  await press(page, '📷 Kasse koppeln');
  await holdUp(page, 'https://menu.example/today');
  await press(page, 'QR scannen');
  // Several rounds with an unrelated code must neither end the scan nor stop the camera.
  await expect.poll(() => page.evaluate(() => camera.detections)).toBeGreaterThan(2);
  expect(await trackStates(page)).toEqual(['live']);

  await holdUp(page, JSON.stringify({ apiUrl: venue.url, syncUrl: 'https://hub.example/sync' }));
  // An `https` sync address is turned into `wss`.
  await expectAddressesInForce(page, venue.url, 'wss://hub.example/sync');
  expect(await page.evaluate(() => sessionStorage.tracksAtReload)).toBe('ended');

  await signInAsOwner(page);
  await terminal.signIn();
});

test('the camera goes off with a cancelled scan and with the enrolment', async ({ page, terminal }) => {
  await supplyDetector(page);
  await terminal.open({ enrolled: false });
  await press(page, '📷 Kasse koppeln');
  await press(page, 'QR scannen');
  await press(page, 'Scan abbrechen');
  // Read at once, without polling: the camera has to be off as soon as the scan is cancelled.
  expect(await trackStates(page)).toEqual(['ended']);

  await press(page, 'QR scannen');
  await expect.poll(() => trackStates(page)).toEqual(['ended', 'live']);
  // Signing in while the scan is still running must release the camera too.
  await signInAsOwner(page);
  await expect.poll(() => trackStates(page)).toEqual(['ended', 'ended']);
});

const CODES = {
  JSON: (apiUrl: string) => JSON.stringify({ apiUrl, syncUrl: 'hub:9000/sync', pairingToken: TOKEN, venueId: 'v9' }),
  link: (api: string) => `vm-pair://pair?${new URLSearchParams({ api, sync: 'hub:9000/sync', token: TOKEN })}`,
};

for (const [form, codeFor] of Object.entries(CODES)) {
  test(`without a detector a pasted ${form} pairs, and its token lies sealed`, async ({ page, terminal, venue }) => {
    await page.setViewportSize(PHONE);
    // Removed before the app starts, so the result is the same on platforms whose browser has a
    // detector.
    await page.addInitScript(() => Reflect.deleteProperty(window, 'BarcodeDetector'));
    await terminal.open(NEW_DEVICE);
    await press(page, '📷 Kasse koppeln');
    await press(page, 'QR scannen');
    await expect(page.getByRole('alert')).toHaveText('QR-Scan auf diesem Gerät nicht verfügbar — Code einfügen.');
    await expectNothingCutOff(page);

    await page.getByLabel('… oder Kopplungs-Code einfügen').fill(codeFor(venue.url));
    await press(page, 'Koppeln');
    await expectAddressesInForce(page, venue.url, 'ws://hub:9000/sync');
    await expectNothingCutOff(page);

    const stored = JSON.stringify(await page.context().storageState({ indexedDB: true }));
    // The entry's name proves that the token was kept, and the next check that it cannot be read
    // there.
    expect(stored).toContain('pos.pairingToken');
    expect(stored).not.toContain(TOKEN);
  });
}

test('the desktop shows the code that its shell supplies', async ({ page, terminal, desktop }) => {
  await desktop.install({ globals: { __PAIRING: '{"apiUrl":"http://192.168.1.10:4900"}' } });
  await terminal.open({ enrolled: false });

  const image = page.getByRole('img', { name: 'Pairing-QR' });
  // A picture that failed to load has a natural width of 0.
  await expect(image).not.toHaveJSProperty('naturalWidth', 0);
  expect(await image.boundingBox()).toMatchObject({ width: 220, height: 220 });
  await expect(page.getByText('192.168.1.10:4900', { exact: true })).toBeVisible();
  await expect(page.getByText('Kasse koppeln')).toBeHidden();
});

test('a server address typed by hand is in force after the reload', async ({ page, terminal, venue }) => {
  await terminal.open(NEW_DEVICE);
  await press(page, /^Server: /);
  // The trailing slash is typed on purpose. The address in force must come out without it.
  await page.getByLabel('Server-Adresse').fill(`${venue.url}/`);
  await page.getByLabel('Pay-Adresse').clear();
  await press(page, 'Speichern');

  await expectAddressesInForce(page, venue.url, '');
  // An emptied pay address is derived from the host of the server address, with port 3006.
  await expect(page.getByLabel('Pay-Adresse')).toHaveValue(`http://${new URL(venue.url).hostname}:3006`);
  await signInAsOwner(page);
  await terminal.signIn();
});
