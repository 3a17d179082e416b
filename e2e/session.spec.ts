// What a reload, the two sign-outs and the crash screen leave on the device.

import type { Page } from '@playwright/test';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { ACCOUNTS, STAFF, VENUES } from '../demo/venue-server/seed/world';
import { Checkout } from './support/checkout';
import { expect, test } from './support/fixtures';
import { storageOf } from './support/storage';
import { Terminal } from './support/terminal';

const { id: venueId, organization, modules } = VENUES.restaurant;

/**
 * Both sign-outs and the cache reset of the crash screen must leave these keys as they are.
 */
const OF_THE_DEVICE = {
  'pos.deviceId': 'device-1',
  'pos.payUrl': 'https://pay.lindenhof.example',
  'pos-terminal-theme': 'light',
};

/**
 * These go when the device is signed out, but the crash screen's cache reset keeps them.
 */
const OF_THE_VENUE = {
  'pos.venueId': venueId,
  'pos.orgName': organization.name,
  'pos.syncUrl': 'ws://192.168.1.9/sync',
  'pos.syncUrl.manual': '1',
};

const pinLogin = (page: Page) => page.getByRole('heading', { name: 'Anmelden mit PIN' });
const enrolment = (page: Page) => page.getByText('Gerät einrichten');

test.beforeEach(({ terminal }) => terminal.open({ storage: { ...OF_THE_DEVICE, ...OF_THE_VENUE } }));

test('reload and sign-out forget the operator, the device sign-out the venue', async ({ page, terminal }) => {
  const lastOperator = { id: STAFF.waiter.id, role: STAFF.waiter.role };
  // Compared with toEqual, so an extra key fails as well. Of the operator, just the id and role
  // may be stored, so a token or name on the device would break the test.
  const enrolled = {
    ...OF_THE_DEVICE,
    ...OF_THE_VENUE,
    'velmora-pos-state': { state: { organization, venueId, modules, pendingOrders: [], lastOperator }, version: 1 },
  };

  await terminal.signIn();
  expect(await storageOf(page)).toEqual(enrolled);
  await page.reload();
  // Signing in again succeeds only if the reload has brought back the PIN screen.
  await terminal.signIn();
  await terminal.signOut();
  await expect(pinLogin(page)).toBeVisible();

  const signOutDevice = page.getByRole('button', { name: 'Organisation / Gerät abmelden' });
  // The second click of the pair lands on the same spot, where the confirmation may already have
  // opened. It must neither confirm nor dismiss the question.
  await signOutDevice.dblclick({ position: { x: 20, y: 20 } });
  await expect(page.getByText(`${organization.name} wirklich von diesem Gerät abmelden?`)).toBeVisible();
  await page.getByRole('button', { name: 'Abbrechen' }).click();
  expect(await storageOf(page)).toEqual(enrolled);

  await signOutDevice.click();
  await page.getByRole('button', { name: 'Ja, abmelden' }).click();
  await expect(enrolment(page)).toBeVisible();
  expect(await storageOf(page)).toEqual({
    ...OF_THE_DEVICE,
    'velmora-pos-state': { state: { pendingOrders: [] }, version: 1 },
  });
});

test('the windows of a browser are signed out, and enrolled anew, together', async ({ page, venue }) => {
  // Pages of one browser context share local storage, so this stands for a second window on the
  // same device.
  const other = new Terminal(await page.context().newPage(), venue);
  await other.open();
  await other.signIn();
  const checkout = new Checkout(other.page);
  await checkout.tap(PRODUCTS.pils);

  await page.reload();
  await expect(pinLogin(page)).toBeVisible();
  // The line rung up in the other window shows that a reload here does not sign that one out.
  await expect(checkout.lines).toHaveCount(1);

  await page.getByRole('button', { name: 'Organisation / Gerät abmelden' }).click();
  await page.getByRole('button', { name: 'Ja, abmelden' }).click();
  await expect(enrolment(other.page)).toBeVisible();
  expect(await storageOf(other.page)).toEqual({
    ...OF_THE_DEVICE,
    'velmora-pos-state': { state: { pendingOrders: [] }, version: 1 },
  });

  await page.getByLabel('E-Mail').fill(ACCOUNTS.oneVenue.email);
  await page.getByLabel('Passwort', { exact: true }).fill(ACCOUNTS.oneVenue.password);
  await page.keyboard.press('Enter');
  await expect(pinLogin(page)).toBeVisible();
  await expect(pinLogin(other.page)).toBeVisible();
  // A partial match: it checks that the venue id is back both under its own key and in the stored
  // state.
  expect(await storageOf(page)).toMatchObject({ 'pos.venueId': venueId, 'velmora-pos-state': { state: { venueId } } });
});

test('the crash screen reloads, with or without the stored session', async ({ page, terminal, venue }) => {
  const logged: string[] = [];
  page.on('console', (line) => line.text().includes('TypeError') && logged.push(line.text()));

  async function crash() {
    // A number where the page expects text: the answer counts as a successful login, then a string
    // method called on 42 throws the TypeError looked for below.
    const staffWithoutText = { id: 'staff-1', name: 42, venueId };
    venue.faults.status('auth.loginPin', 200, {
      body: { accessToken: 'token', staff: staffWithoutText, organization, role: 'WAITER' },
    });
    await terminal.enterPin(STAFF.waiter.pin);
    // Given a list, toHaveText wants exactly these headings in this order, so no heading of the
    // ordinary screen may remain.
    await expect(page.getByRole('heading')).toHaveText(['⚠ POS-Frontend ist abgestürzt', 'Error', 'Component-Stack']);
  }

  await crash();
  expect(await page.locator('pre').first().textContent()).toMatch(/is not a function\n\nTypeError.*\n\s+at /);
  // One entry in all, so the error is logged once and by the boundary.
  expect(logged).toEqual([expect.stringMatching(/^\[ErrorBoundary\]/)]);
  await page.getByRole('button', { name: '↻ Nur Reload' }).click();
  await expect(pinLogin(page)).toBeVisible();

  await crash();
  await page.getByRole('button', { name: '🗑️ Cache leeren + Reload' }).click();
  await expect(enrolment(page)).toBeVisible();
  // The stored state is gone while pos.venueId is still there. The venue keys alone therefore do
  // not count as an enrolment.
  expect(await storageOf(page)).toEqual({ ...OF_THE_DEVICE, ...OF_THE_VENUE });
});
