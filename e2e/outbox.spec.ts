/*
 * Checks that sales made without a connection are kept on the device, sealed, and stay visible in
 * the sync chip until they are sent or discarded. The same sale is followed on three hosts: the
 * phone with its SQLite file, the desktop with its own outbox, and a plain browser with web
 * storage. A test opens the checkout while the server is reachable, cuts the connection, sells an
 * espresso, and then looks at both the screen and the raw storage. Hosts and their faults have to
 * be installed before the checkout opens.
 */
import type { Page } from '@playwright/test';
import initSqlJs from 'sql.js';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { ACCOUNTS } from '../demo/venue-server/seed/world';
import type { SqliteOutbox } from '../src/core/offline/sqliteOutbox';
import type { PendingOrder } from '../src/core/session/sessionState';
import { type Checkout, openCheckout } from './support/checkout';
import { outwaitDoubleTap } from './support/doubleTap';
import { expect, type Phone, test } from './support/hosts';
import { expectNothingCutOff, PHONE } from './support/layout';
import { textsOf } from './support/texts';

/**
 * Exists in the page, not in the test process, so it can be used only inside `page.evaluate`.
 */
declare const velmora: { outbox: SqliteOutbox };

const { espresso } = PRODUCTS;
const texts = textsOf('de').termSyncStatus;

const chipOf = (page: Page) => page.locator('.pos-sync-chip');
const panelOf = (page: Page) => page.getByRole('dialog', { name: texts.detailAriaLabel });

/**
 * The caller must have cut the connection first, because this waits for the message that the paid
 * sale was queued.
 */
async function sellOffline(checkout: Checkout): Promise<void> {
  await checkout.tap(espresso);
  await checkout.startPayment();
  await expect(checkout.page.getByText(checkout.texts.queuedPaid)).toBeVisible();
}

async function rowsOnPhone(phone: Phone) {
  // Reads the database file itself, past the app, to see what really lies on the device.
  const database = new (await initSqlJs()).Database(await phone.databaseFile('velmora-pos'));
  // Without rows `exec` returns an empty array, hence the fallback.
  return database.exec('SELECT clientGeneratedId, status FROM pending_orders')[0]?.values ?? [];
}

/** All that the page has stored, as text. */
const storageOf = async (page: Page) => JSON.stringify(await page.context().storageState({ indexedDB: true }));

test('on the phone a sale lies sealed in SQLite and survives a restart', async ({ page, terminal, venue, phone }) => {
  const listSales = () => page.evaluate(() => velmora.outbox.list());
  await phone.install();
  const checkout = await openCheckout(terminal);
  venue.stop();
  await sellOffline(checkout);

  expect(await rowsOnPhone(phone)).toEqual([[expect.stringMatching(/^kasse_/), 'pending']]);
  // The product id is part of the sale, so finding it in the raw bytes would mean that the payload
  // was stored unsealed.
  expect((await phone.databaseFile('velmora-pos')).includes(espresso.id)).toBe(false);

  venue.restart();
  await page.reload();
  await terminal.signIn();
  await expect(chipOf(page)).toContainText('1 wartend');
  // Read through the app's outbox after the restart, the same row opens again as plain JSON.
  const [sale] = await listSales();
  expect(JSON.parse(sale?.payload ?? '')).toMatchObject({
    items: [{ productId: espresso.id, quantity: 1 }],
    payment: { method: 'CASH' },
  });

  // With the secrets gone the sale cannot be opened any more. It must still be listed, as failed
  // and without readable content, and not vanish. `void` keeps the request object from being
  // returned out of the page.
  await page.evaluate(() => void indexedDB.deleteDatabase('velmora-pos-secrets'));
  expect(await listSales()).toMatchObject([{ status: 'failed', payload: expect.not.stringContaining(espresso.id) }]);
});

test('a sale that the phone cannot store stays on the screen', async ({ page, terminal, venue, phone }) => {
  await phone.install({ faults: { writeDatabase: { message: 'The database is full' } } });
  const checkout = await openCheckout(terminal);
  venue.stop();
  await checkout.tap(espresso);
  await checkout.startPayment();
  // The reason is shown and the line stays in the cart, since the sale exists nowhere else at this
  // point.
  await expect(checkout.message).toContainText('The database is full');
  await expect(checkout.lines).toHaveCount(1);
  await expect(chipOf(page)).toHaveText(texts.labelConnecting);

  await phone.mend('writeDatabase');
  await checkout.confirmButton.click();
  await expect(chipOf(page)).toContainText('1 wartend');
  // The failed attempt has left nothing behind: the second confirmation makes the single row.
  expect(await rowsOnPhone(phone)).toHaveLength(1);
});

test('on a tablet a waiting sale leaves the tiles where they are', async ({ page, terminal, venue }) => {
  await page.setViewportSize({ width: 1024, height: 768 });
  const checkout = await openCheckout(terminal);
  const topOfGrid = async () => (await checkout.grid.boundingBox())?.y;
  const before = await topOfGrid();
  venue.stop();
  await sellOffline(checkout);
  // The chip must be up before the second measurement, as its appearance is what could push the
  // grid down.
  await expect(chipOf(page)).toContainText('1 wartend');
  expect(await topOfGrid()).toBe(before);
});

test('the chip lists, retries and discards what the outbox has given up', async ({
  page,
  terminal,
  venue,
  desktop,
}) => {
  await desktop.install({ faults: { sending: { message: 'Venue closed' } } });
  const checkout = await openCheckout(terminal);
  venue.stop();
  await sellOffline(checkout);
  await sellOffline(checkout);
  // Remembered to prove at the end that the retried sale is the one that survived.
  const [first] = await desktop.outboxRows();

  await chipOf(page).click();
  const lines = panelOf(page).getByRole('listitem');
  await expect(lines).toHaveText([/failed \(retry 5\) — Venue closed/, /failed/]);

  await lines.first().getByRole('button', { name: texts.retryAction }).click();
  // The retried sale is now listed second and waits again, while the other one is still failed.
  await expect(lines).toHaveText([/failed/, /queued$/]);

  await desktop.fail('discard', 'Locked');
  await outwaitDoubleTap(page);
  // A locator that matches two buttons would make the click fail, so this also shows that just the
  // failed line offers to discard.
  await lines.getByRole('button', { name: texts.discardAction }).click();
  await expect(panelOf(page).getByRole('alert')).toHaveText('Aktion fehlgeschlagen: Locked');
  await desktop.mend('discard');
  await lines.getByRole('button', { name: texts.discardAction }).click();
  await expect(chipOf(page)).toContainText('1 wartend');

  // After a reload the rows come from the store, so a discard that had merely cleared the screen
  // would be noticed.
  await page.reload();
  expect(await desktop.outboxRows()).toMatchObject([
    { clientGeneratedId: first?.clientGeneratedId, status: 'pending' },
  ]);
});

for (const cipher of ['platform', 'software']) {
  test(`a plain browser keeps the sale, sealed by the ${cipher} cipher`, async ({ page, context, terminal }) => {
    // What a page on plain http lacks.
    if (cipher === 'software') await page.addInitScript('delete Crypto.prototype.subtle');
    const checkout = await openCheckout(terminal);
    // The page's own server is gone too: nothing can be loaded any more.
    await context.setOffline(true);
    await sellOffline(checkout);

    await context.setOffline(false);
    await page.reload();
    await terminal.signIn();
    await expect(chipOf(page)).toContainText('1 wartend');
    const stored = await storageOf(page);
    // The sale has an entry of its own, and the prefix of its value names the cipher that sealed
    // it.
    expect(stored).toMatch(new RegExp(`pos\\.offlineSale\\.kasse_.*sealed:${cipher}:`));
    expect(stored).not.toContain(espresso.id);
  });
}

for (const device of ['a plain browser', 'the phone']) {
  test(`${device} lists a kept sale again, after a lost list and after a new enrolment`, async ({
    page,
    terminal,
    venue,
    phone,
  }) => {
    const { termPinLogin, termLogin } = textsOf('de');
    if (device === 'the phone') await phone.install();
    const checkout = await openCheckout(terminal);
    // Taken before the sale, so that writing it back makes the list forget the sale while the
    // sealed copy stays where it is.
    const stateWithoutSale = await page.evaluate(() => localStorage.getItem('velmora-pos-state') ?? '');
    venue.stop();
    await sellOffline(checkout);
    venue.restart();

    // What a second tab leaves behind, or a storage that was full.
    await page.evaluate((state) => localStorage.setItem('velmora-pos-state', state), stateWithoutSale);
    await page.reload();
    await page.getByRole('button', { name: termPinLogin.deviceLogout }).click();
    // The sale is already counted on the PIN page, before anyone signs in, so the waiter is told
    // of it before removing the device.
    await expect(page.locator('.pin-sign-out')).toContainText('1 wartend');
    await page.getByRole('button', { name: termPinLogin.deviceLogoutConfirmYes }).click();

    await page.getByLabel(termLogin.email).fill(ACCOUNTS.oneVenue.email);
    await page.getByLabel(termLogin.password, { exact: true }).fill(ACCOUNTS.oneVenue.password);
    await page.keyboard.press('Enter');
    await terminal.signIn();
    await expect(chipOf(page)).toContainText('1 wartend');
  });
}

for (const locale of ['de', 'ar'] as const) {
  test(`chip and panel fit a phone in ${locale}`, async ({ page, terminal, desktop }) => {
    const pendingOrders = Array.from({ length: 12 }, (_, index): PendingOrder => {
      // A long text without a space to break at, which would widen the panel if it did not wrap.
      const lastError = `https://api.suite.example/${'orders'.repeat(9)}`;
      return { clientGeneratedId: `kasse_${index}`, status: 'failed', retries: 5, lastError, createdAt: index };
    });
    await page.setViewportSize(PHONE);
    await desktop.install();
    await terminal.open({ locale });
    await page.evaluate((orders) => {
      // The state is edited after the first opening, because the stored record must exist by then,
      // and it takes effect with the reload.
      const record = JSON.parse(localStorage.getItem('velmora-pos-state') ?? '');
      record.state.pendingOrders = orders;
      localStorage.setItem('velmora-pos-state', JSON.stringify(record));
    }, pendingOrders);
    await page.reload();
    await terminal.signIn();

    await chipOf(page).click();
    // Twelve entries are more than a small screen holds, yet the dialog's last button must be
    // fully in view.
    await expect(page.getByRole('dialog').getByRole('button').last()).toBeInViewport({ ratio: 1 });
    await expectNothingCutOff(page);
  });
}
