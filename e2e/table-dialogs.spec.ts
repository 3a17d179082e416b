/*
 * Checks how the dialogs around a table's order close, fail and fit on a screen. The tests start
 * from `openTable`, which leaves the terminal at table 1 with two booked items and one unbooked
 * line. Three of them walk through `DIALOGS` on a single page, so each round has to close its
 * dialog and leave the table as it was, or the next opener has nothing to start from. The others
 * hold, drop or refuse single requests through `venue.faults` and check what the dialogs show
 * then.
 */
import { TABLES } from '../demo/venue-server/seed/floorPlans';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { STAFF } from '../demo/venue-server/seed/world';
import { type Checkout, openCheckout } from './support/checkout';
import { expect, test } from './support/hosts';
import { expectNothingCutOff, PHONE } from './support/layout';
import { approve, tapBeside, tapButton, tick } from './support/tableService';
import type { OpenOptions, Terminal } from './support/terminal';
import { textsOf } from './support/texts';

/**
 * The keys turn up in the assertion messages, and the Escape test picks out 'transfer' by its key.
 */
const DIALOGS: Record<string, (checkout: Checkout) => Promise<void>> = {
  actions: ({ page }) => page.getByTestId('kasse-table-actions').click(),
  transfer: (checkout) => checkout.action('transferStaff'),
  move: (checkout) => checkout.action('moveTable'),
  merge: (checkout) => checkout.action('mergeTables'),
  split: (checkout) => checkout.action('splitTable'),
  cancel: (checkout) => checkout.action('cancelOrder'),
  guests: (checkout) => checkout.action('guestCount'),
  discount: (checkout) => checkout.action('discount'),
  reason: ({ bookedItems, texts }) => tapButton(bookedItems.first(), texts.cancelItem),
  // Going to the counter brings up a dialog just because a line is still unbooked; with an empty
  // cart there would be nothing to ask.
  switch: (checkout) => checkout.tab().click(),
};

/**
 * Matches whatever dialog is open. Playwright refuses a locator with two matches here, so the
 * visibility checks also fail if dialogs pile up.
 */
const modalOf = ({ page }: Checkout) => page.getByRole('dialog');

/** At table 1, with its order and a line not yet booked: every dialog can be opened from here. */
async function openTable(terminal: Terminal, options?: OpenOptions): Promise<Checkout> {
  const { page, venue } = terminal;
  venue.openOrder({ table: TABLES[1], items: [PRODUCTS.kirschtorte, { ...PRODUCTS.maultaschen, quantity: 12 }] });
  // The second order is what table 1 can be merged with, and where its items can move.
  venue.openOrder({ table: TABLES[2], items: [PRODUCTS.espresso] });
  const checkout = await openCheckout(terminal, options);
  await checkout.tab(TABLES[1]).click();
  await checkout.tap(PRODUCTS.obatzda);
  if (await checkout.panel.isHidden()) await page.getByTestId('kasse-bon-fab').click();
  // Counts the two items of the seeded order. The tapped line is not among them; it stands in
  // `checkout.lines`.
  await expect(checkout.bookedItems).toHaveCount(2);
  return checkout;
}

test('a tap beside closes every dialog, Escape all but the transfer', async ({ page, terminal }) => {
  const checkout = await openTable(terminal);
  const modal = modalOf(checkout);

  for (const [name, open] of Object.entries(DIALOGS)) {
    await open(checkout);
    await expect(modal, name).toBeVisible();
    await page.keyboard.press('Escape');
    // With `visible: false` this asserts the opposite, that the dialog is gone. The transfer
    // dialog survives Escape and is therefore not opened again before the tap beside.
    await expect(modal, name).toBeVisible({ visible: name === 'transfer' });
    if (name !== 'transfer') await open(checkout);
    await tapBeside(page);
    await expect(modal, name).toBeHidden();
  }
  // None of the taps and key presses reached the page behind the dialogs: the table is the same
  // and the unbooked line is still there.
  await expect(checkout.title).toHaveText('T1');
  await expect(checkout.lines).toHaveCount(1);
});

test('the back button closes every dialog, then leaves the table with the lines', async ({ terminal, phone }) => {
  await phone.install();
  const checkout = await openTable(terminal);

  for (const [name, open] of Object.entries(DIALOGS)) {
    await open(checkout);
    await expect(modalOf(checkout), name).toBeVisible();
    await phone.pressBack();
    await expect(modalOf(checkout), name).toBeHidden();
    await expect(checkout.title, name).toHaveText('T1');
  }
  // With no dialog left to close, the same button now leads to the counter, and the unbooked line
  // comes along.
  await phone.pressBack();
  await expect(checkout.title).toHaveText('Theke');
  await expect(checkout.lines).toHaveCount(1);
});

test('nothing closes an operation while it runs, and its ticks outlast a lost connection', async ({
  page,
  terminal,
  phone,
  venue,
}) => {
  await phone.install();
  const checkout = await openTable(terminal);
  const dialog = page.getByRole('dialog', { name: 'Bestell-Aktionen' });
  await checkout.action('mergeTables');
  await tick(dialog, 'Tisch T2');

  // Keeps the merge unanswered, so that Escape, the tap beside and the back button all meet a
  // running operation.
  const held = venue.faults.hold('operations.merge');
  await tapButton(dialog, 'Zusammenlegen');
  await held.reached;
  await page.keyboard.press('Escape');
  await tapBeside(page);
  await phone.pressBack();
  await expect(dialog.getByRole('button', { name: 'Buche …' })).toBeDisabled();

  held.release();
  // Set after the release, so it hits the second request. The held one is answered with the demand
  // for a manager's PIN, which opens the pad for `approve`; the request that carries the PIN is
  // then lost.
  venue.faults.drop('operations.merge');
  await approve(page);
  await expect(dialog.getByRole('alert')).toContainText('Aktion fehlgeschlagen');
  await expect(dialog.getByLabel('Tisch T2')).toBeChecked();
  await phone.pressBack();
  await expect(dialog).toBeHidden();
});

test('a refused cancellation of an item closes its dialog and says why', async ({ page, terminal, venue }) => {
  const checkout = await openTable(terminal);
  const dialog = page.getByRole('dialog', { name: 'Position stornieren' });
  venue.faults.status('orders.removeItem', 403, { message: 'Schon serviert.' });
  await tapButton(checkout.bookedItems.first(), 'Position stornieren');
  // Typed without choosing a field, so it also relies on the dialog putting the focus into its
  // text box.
  await page.keyboard.type('Kalt');
  await tapButton(dialog, 'Position stornieren');

  await expect(checkout.message).toHaveText('Schon serviert.');
  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(checkout.bookedItems).toHaveCount(2);
});

test('a cancellation of an item without an answer closes no other dialog, and speaks of no payment', async ({
  page,
  terminal,
  venue,
}) => {
  const checkout = await openTable(terminal);
  const dialog = page.getByRole('dialog', { name: 'Position stornieren' });
  const removal = venue.faults.hold('orders.removeItem');
  venue.faults.drop('orders.removeItem');
  await tapButton(checkout.bookedItems.first(), 'Position stornieren');
  await page.keyboard.type('Kalt');
  await tapButton(dialog, 'Position stornieren');
  await removal.reached;
  await tapBeside(page);
  await expect(dialog).toBeHidden();
  await page.getByTestId('kasse-table-actions').click();
  // The answer arrives while the actions menu is open in place of the dialog that sent the
  // request. The item count shows that it has been handled, and the menu has to be there still.
  removal.release();
  await expect(checkout.bookedItems).toHaveCount(1);
  await expect(page.getByTestId('kasse-action-fireToKitchen')).toBeVisible();
  await page.keyboard.press('Escape');

  await tapButton(checkout.bookedItems.first(), 'Position stornieren');
  await page.keyboard.type('Kalt');
  await tapButton(dialog, 'Position stornieren');
  // The general text for a lost connection, compared with the catalogue in full, so that any words
  // about a payment would fail here.
  await expect(checkout.message).toHaveText(textsOf('de').errors.ConnectException);
});

test('the desktop shell remembers the staff for when the server does not list it', async ({
  page,
  terminal,
  desktop,
  venue,
}) => {
  await desktop.install();
  const checkout = await openTable(terminal);
  // Starts after the sign-in and lasts, so repeated attempts to fetch the list fail as well.
  venue.faults.drop('auth.listStaff', { lasting: true });
  await checkout.action('transferStaff');
  await expect(page.getByTestId('transfer-offline-hint')).toBeVisible();
  await expect(page.getByTestId(`transfer-staff-${STAFF.cashier.id}`)).toBeVisible();
  // Ben already serves this order, so he is not offered as its next waiter.
  await expect(page.getByTestId(`transfer-staff-${STAFF.otherWaiter.id}`)).toBeHidden();
});

test.describe('on a phone', () => {
  test.use({ viewport: PHONE });

  // Greek stands for the languages with long words.
  for (const locale of ['de', 'el', 'ar'] as const) {
    test(`every dialog can be read in full and used (${locale})`, async ({ page, terminal, venue }) => {
      const checkout = await openTable(terminal, { locale });
      for (const [name, open] of Object.entries(DIALOGS)) {
        await test.step(name, async () => {
          await open(checkout);
          await expect(modalOf(checkout)).toBeVisible();
          await expectNothingCutOff(page);
          await tapBeside(page);
        });
      }

      const { termOps, termShell } = textsOf(locale);
      const dialog = page.getByRole('dialog', { name: termOps.title });
      await checkout.action('splitTable');
      // Leads from the split form back to the choice of operations within the same dialog, where
      // the next button is found by its description.
      await tapButton(dialog, termOps.back);
      await expectNothingCutOff(page);
      await dialog.getByRole('button', { name: termOps.actionMoveDesc }).click();
      await dialog.getByRole('checkbox').first().check();
      // `check` needs exactly one match: table 2 holds the one other open order, so there is a
      // single target.
      await dialog.getByRole('radio').check();
      await expectNothingCutOff(page);
      await tapButton(dialog, termOps.moveSubmit);
      await expect(page.getByLabel(termShell.pinEntry)).toBeVisible();
      await expectNothingCutOff(page);
      await page.keyboard.type(STAFF.manager.pin);
      await expect(dialog).toBeHidden();
      // One of the two items at table 1 has moved to table 2, which had one: 2 and 1 become 1 and
      // 2. The unbooked line is not in the books.
      expect(venue.books.orders.map(({ items }) => items.length)).toEqual([1, 2]);
    });
  }
});
