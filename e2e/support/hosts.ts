/*
 * The terminal inside the desktop shell or on a phone. A host is installed before the page is opened:
 *
 *   test('…', async ({ terminal, desktop }) => {
 *     await desktop.install();
 *     await terminal.open();
 *     await desktop.fail('print', 'Out of paper');
 *     …
 *     await expect.poll(desktop.receipts).toMatchObject([{ total: 3.8 }]);
 *   });
 *
 * All but `install` needs the open page; what must fail from the start goes into its option `faults`. What a host has
 * recorded and which faults are on survives a reload.
 */

import type { Page } from '@playwright/test';
import type { DesktopStep } from '../../demo/hosts/desktop/desktopFaults';
import type { DesktopControls, DesktopOptions } from '../../demo/hosts/desktop/desktopHost';
import { desktopHostScript, phoneHostScript } from '../../demo/hosts/hostScript';
import type { PhoneStep } from '../../demo/hosts/phone/phoneFaults';
import type { PhoneControls, PhoneOptions } from '../../demo/hosts/phone/phoneHost';
import { test as base, expect } from './fixtures';

declare const demoDesktop: DesktopControls;
declare const demoPhone: PhoneControls;

const desktopOn = (page: Page) => ({
  /** Unless the options say otherwise: version 1.0.0, and the updater finds 1.1.0. */
  async install(options: DesktopOptions = {}) {
    await page.addInitScript(await desktopHostScript(options));
  },
  /** The step answers "not ok" where it can; with `rejects` it fails outright. */
  fail: (step: DesktopStep, message: string, { rejects = false } = {}) =>
    page.evaluate(([step, fault]) => demoDesktop.setFault(step, fault), [step, { message, rejects }] as const),
  mend: (step: DesktopStep) => page.evaluate((step) => demoDesktop.setFault(step), step),
  receipts: () => page.evaluate(() => demoDesktop.receipts()),
  /** For each opening, the printer that it was asked of. */
  drawerOpenings: () => page.evaluate(() => demoDesktop.drawerOpenings()),
  printerTests: () => page.evaluate(() => demoDesktop.printerTests()),
  outboxRows: () => page.evaluate(() => demoDesktop.outboxRows()),
});

const phoneOn = (page: Page, apiUrl: string) => ({
  /** Unless the options say otherwise: Android, version 1.0.0, paired with the test's venue. */
  async install(options: PhoneOptions = {}) {
    await page.addInitScript(await phoneHostScript({ apiUrl, ...options }));
  },
  fail: (step: PhoneStep, message: string) =>
    page.evaluate(([step, fault]) => demoPhone.setFault(step, fault), [step, { message }] as const),
  mend: (step: PhoneStep) => page.evaluate((step) => demoPhone.setFault(step), step),
  /** Waits until the terminal listens: it subscribes a moment after its start. */
  async pressBack() {
    await expect.poll(() => page.evaluate(() => demoPhone.pressBack()), 'the back button is listened to').toBe(true);
  },
  hasExited: () => page.evaluate(() => demoPhone.hasExited()),
  /** What the in-app browser has opened. */
  openedUrls: () => page.evaluate(() => demoPhone.openedUrls()),
  /** The bytes of a SQLite database, as they lie on the phone. */
  databaseFile: async (name: string) =>
    Buffer.from(await page.evaluate((name) => demoPhone.databaseFile(name), name), 'latin1'),
});

export type Desktop = ReturnType<typeof desktopOn>;

export type Phone = ReturnType<typeof phoneOn>;

export const test = base.extend<{ desktop: Desktop; phone: Phone }>({
  desktop: ({ page }, use) => use(desktopOn(page)),
  phone: ({ page, venue }, use) => use(phoneOn(page, venue.url)),
});

export { expect };
