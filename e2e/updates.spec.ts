import type { Page } from '@playwright/test';
import { expect, test } from './support/hosts';
import { expectNothingCutOff, PHONE } from './support/layout';
import type { Terminal } from './support/terminal';

const MANIFEST = {
  version: '2.1.0',
  min: '2.0.0',
  apkUrl: 'https://download.suite.example/releases/2.1.0/pos-terminal-2.1.0-universal.apk',
  winUrl: 'https://download.suite.example/releases/2.1.0/pos-terminal-2.1.0-setup.exe',
};

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

async function checkForUpdates(terminal: Terminal) {
  await terminal.signIn();
  const settings = await terminal.openSettings();
  await press(terminal.page, 'Auf Updates prüfen');
  return settings;
}

test('the desktop updates itself, after a failure at each step', async ({ page, terminal, desktop }) => {
  await page.clock.install();
  await desktop.install({ faults: { updateCheck: { message: 'updateCheck' } } });
  await terminal.open();
  const settings = await checkForUpdates(terminal);

  async function expectFailureAndTryAgain(step: Parameters<typeof desktop.mend>[0], next?: typeof step) {
    await expect(settings.getByRole('alert')).toHaveText(step);
    await desktop.mend(step);
    if (next) await desktop.fail(next, next);
    await settings.getByText('Schließen').click();
    await press(page, 'Auf Updates prüfen');
  }

  await expectFailureAndTryAgain('updateCheck', 'updateDownload');
  await expectFailureAndTryAgain('updateDownload', 'updateTransfer');
  await expectFailureAndTryAgain('updateTransfer', 'updateInstall');
  await press(page, 'Neu starten & installieren');
  // The last download stands still until the test lets its time pass.
  await page.clock.pauseAt(Date.now() + 60_000);
  await expectFailureAndTryAgain('updateInstall');

  await expect(settings).toContainText('Update verfügbar: Version 1.1.0');
  await page.clock.runFor(150);
  await expect(settings.getByRole('status')).toHaveText('Update wird heruntergeladen… 20 %');
  await page.clock.resume();
  await expect(settings).toContainText('Update 1.1.0 heruntergeladen');
  await Promise.all([page.waitForEvent('load'), press(page, 'Neu starten & installieren')]);

  await checkForUpdates(terminal);
  await expect(settings).toContainText('App ist aktuell');
  await expect(settings.getByText('1.1.0', { exact: true })).toBeVisible();
});

test('a mandatory update replaces the suite, until a version that is new enough starts', async ({
  page,
  terminal,
  venue,
  desktop,
}) => {
  venue.setManifest(MANIFEST);
  const manifest = venue.faults.hold('updates.manifest');
  await page.setViewportSize(PHONE);
  await desktop.install();
  await terminal.open();
  await terminal.signIn();
  manifest.release();

  const block = page.getByRole('alertdialog', { name: 'Pflicht-Update erforderlich' });
  await expect(block).toContainText('Diese Version (1.0.0) liegt unter der Mindestversion. Bitte auf Version 2.1.0');
  await expect(block).toContainText(MANIFEST.winUrl);
  await expect(page.locator('#root').getByRole('button')).toHaveCount(0);
  await expectNothingCutOff(page);

  await page.addInitScript(() => Object.assign(window, { __POS_VERSION: '2.0.0' }));
  await Promise.all([page.waitForResponse(/pos-version\.json/), page.reload()]);
  await terminal.signIn();
});

test('a plain page is never locked, and cannot install', async ({ page, terminal, venue }) => {
  venue.setManifest(MANIFEST);
  await terminal.open();
  const settings = await checkForUpdates(terminal);
  await expect(settings.getByRole('button', { name: 'Später' })).toBeVisible();
  await press(page, 'Installieren');
  await expect(settings.getByRole('alert')).toHaveText('Auto-Update nur unter Android verfügbar.');
});

test('the phone checks only when asked, and opens the package in its browser', async ({
  page,
  terminal,
  venue,
  phone,
}) => {
  venue.setManifest(MANIFEST);
  await phone.install({ version: '1.9.9' });
  await terminal.open();
  const settings = await checkForUpdates(terminal);
  await expect(settings.getByRole('alert')).toContainText('Pflicht-Update');
  expect(venue.requestsTo('updates.manifest')).toHaveLength(1);

  await press(page, 'Installieren');
  await expect(settings).toContainText('Öffnet Download…');
  await expect.poll(phone.openedUrls).toEqual([MANIFEST.apkUrl]);
});

test('a phone that has put its own plug-ins on the page keeps them, and its name', async ({
  page,
  terminal,
  venue,
}) => {
  const calls: string[] = [];
  await page.exposeFunction('note', (call: string) => calls.push(call));
  await page.addInitScript(`Capacitor = {
    getPlatform: () => 'android',
    isNativePlatform: () => true,
    Plugins: {
      App: {
        getInfo: async () => ({ version: '1.9.9' }),
        addListener: (event, listener) => ((window[event] = listener), { remove() {} }),
        exitApp: () => note('exit'),
      },
      Browser: { open: ({ url }) => note(url) },
      CapacitorSQLite: { createConnection() {}, open: ({ database }) => note(database), execute() {} },
    },
  }`);
  venue.setManifest(MANIFEST);
  await terminal.open({ storage: { 'pos.apiUrl': venue.url } });
  await expect.poll(() => calls).toEqual(['velmora-pos']);

  await expect(await checkForUpdates(terminal)).toContainText('1.9.9');
  await press(page, 'Installieren');
  await expect.poll(() => calls).toContain(MANIFEST.apkUrl);
  // Out of the settings, the module and the app, faster than the page is drawn.
  await page.evaluate('backButton(); backButton(); backButton()');
  await expect.poll(() => calls).toEqual(['velmora-pos', MANIFEST.apkUrl, 'exit']);
});

test('a phone outside browser mode is blocked, and opens only a package behind https', async ({
  page,
  terminal,
  venue,
  phone,
}) => {
  venue.setManifest({ ...MANIFEST, apkUrl: 'http://download.suite.example/pos.apk' });
  await page.addInitScript(() => Object.defineProperty(window, '__BROWSER_MODE', { set() {} }));
  await phone.install();
  await terminal.open();
  await press(page, 'Installieren');
  await expect(page.getByRole('alert')).toHaveText('Installation fehlgeschlagen: APK URL is not https');

  venue.setManifest(MANIFEST);
  await page.reload();
  await press(page, 'Installieren');
  await expect.poll(phone.openedUrls).toEqual([MANIFEST.apkUrl]);
  await expect(page.getByRole('button', { name: 'Installieren' })).toBeEnabled();
});
