// The way in, the frame and the checkout. The other modules ask axe in their own tests.

import { TABLES } from '../demo/venue-server/seed/floorPlans';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { ACCOUNTS, DAILY_NOTES, HOTEL_STAFF, STAYS, VENUES, VOUCHERS } from '../demo/venue-server/seed/world';
import { expectAccessible } from './support/axe';
import { openCheckout } from './support/checkout';
import { expect, test } from './support/hosts';
import { PHONE } from './support/layout';
import { buttonIn, checkVoucher, SplitBill } from './support/otherPayments';
import { pinPad, tapBeside } from './support/tableService';
import type { Terminal } from './support/terminal';
import { textsOf } from './support/texts';

const texts = textsOf('de');

// A short menu: axe measures the contrast of every tile, three times over.
test.use({ reducedMotion: 'reduce', venueOptions: { productCount: 12 } });
// Triples the timeout of the tests in this file, as each of them scans several screens.
test.slow();

/**
 * Leaves two tables occupied and shows the first, with two booked dishes and a third that is only
 * tapped. Tests rely on both kinds: a void needs a booked dish, and the tapped one stays unbooked
 * as long as no dialog is confirmed.
 */
async function atTable(terminal: Terminal, venueId: string = VENUES.restaurant.id) {
  const venue = terminal.venue.at({ id: venueId });
  venue.openOrder({ table: TABLES[1], items: [PRODUCTS.obatzda, PRODUCTS.feldsalat] });
  venue.openOrder({ table: TABLES[2], items: [PRODUCTS.bruschetta] });
  const checkout = await openCheckout(terminal, { venueId });
  await checkout.goToTable(TABLES[1]);
  await checkout.tap(PRODUCTS.bruschetta);
  return checkout;
}

test('the way in', async ({ page, terminal, venue }) => {
  const { termLogin, termPinLogin, termHotelArea } = texts;
  // The note must belong to the venue chosen below, and be there before the sign-in that ends the
  // test, because that is where its dialog is expected.
  venue.at(VENUES.mixed).addNote(DAILY_NOTES.urgent);
  await terminal.open({ enrolled: false });
  await page.getByLabel(termLogin.email).fill(ACCOUNTS.twoVenues.email);
  // Labels match by substring unless `exact` is set, so a longer label containing the same word
  // would match as well.
  await page.getByLabel(termLogin.password, { exact: true }).fill(ACCOUNTS.twoVenues.password);
  // Scan only once the on-screen keyboard is there, otherwise axe would pass a page without it.
  await expect(page.locator('[data-osk-root]')).toBeVisible();
  await expectAccessible(page, 'the enrolment with the keyboard');
  // The focus is still in the password field after `fill`, so Enter submits the form.
  await page.keyboard.press('Enter');
  await expect(page.getByText(VENUES.mixed.name)).toBeVisible();
  await expectAccessible(page, 'the choice of the venue');
  // A click may come too early to have an effect, so click and check are repeated together. The
  // short timeout ends a failed try after a second instead of using up the normal waiting time.
  await expect(async () => {
    await page.getByText(VENUES.mixed.name).click();
    await expect(page.getByText(termPinLogin.chooseArea)).toBeVisible({ timeout: 1000 });
  }).toPass();
  await expectAccessible(page, 'the choice of the area');

  // A wrong PIN on purpose, so that the scan covers the error text. The next PIN is entered
  // without naming an area, since the hotel area stays chosen.
  await terminal.enterPin('0000', 'areaHotel');
  await expect(page.getByText(termPinLogin.wrongPin)).toBeVisible();
  await expectAccessible(page, 'the PIN login');
  await terminal.enterPin(HOTEL_STAFF.reception.pin);
  await expect(page.getByText(termHotelArea.notAvailable)).toBeVisible();
  await expectAccessible(page, 'the hotel area');
  await page.getByRole('button', { name: termHotelArea.backToLogin }).click();
  await terminal.signIn();
  await expect(page.getByRole('dialog')).toBeVisible();
  await expectAccessible(page, 'a daily note');
});

test('the frame', async ({ page, terminal, venue, desktop }) => {
  await desktop.install();
  const checkout = await openCheckout(terminal);
  await checkout.tap(PRODUCTS.obatzda);
  // With the order request dropped, the sale cannot reach the server and is kept waiting. That is
  // what gives the sync chip something to list.
  venue.faults.drop('orders.create');
  await checkout.startPayment('card');
  await expect(checkout.payment).toBeHidden();
  await page.locator('.pos-sync-chip').click();
  await expectAccessible(page, 'the waiting sales');
  await page.keyboard.press('Escape');

  await page.getByRole('button', { name: texts.suite.overview, exact: true }).click();
  await expectAccessible(page, 'the launcher');
  await terminal.openSettings();
  await expectAccessible(page, 'the settings');
});

test('the checkout, wide and on a phone', async ({ page, terminal }) => {
  const checkout = await atTable(terminal);
  await expectAccessible(page, 'the checkout');
  await checkout.tap(PRODUCTS.rumpsteak);
  await expectAccessible(page, 'the modifiers');
  // Closes the dialog without choosing, so no steak is added to the bill.
  await tapBeside(page);
  await page.getByRole('button', { name: texts.termHalfHalf.button }).click();
  await checkout.tap(PRODUCTS.obatzda);
  await expectAccessible(page, 'half and half');
  await tapBeside(page);

  // Resizing the open page keeps the bill as it is, so the sheet is scanned with its lines in it.
  await page.setViewportSize(PHONE);
  await expectAccessible(page, 'the bill as a sheet');
  await page.getByTestId('kasse-panel-collapse').click();
  await expectAccessible(page, 'the bon bar');
});

test('the dialogs of an order', async ({ page, terminal }) => {
  const checkout = await atTable(terminal);
  await page.getByTestId('kasse-table-actions').click();
  await expectAccessible(page, 'the actions menu');
  await tapBeside(page);
  // `as const` keeps the literal names, which serve both as the action to open and as the label of
  // the scan. `cancelOrder` is left out because it continues to a second step, the manager's PIN,
  // and comes last.
  const actions = [
    'transferStaff',
    'moveTable',
    'mergeTables',
    'splitTable',
    'guestCount',
    'lineNote',
    'discount',
  ] as const;
  for (const action of actions) {
    await checkout.action(action);
    await expectAccessible(page, action);
    // Dismissing instead of confirming leaves the order unchanged, so the next action finds the
    // same bill and nothing covers its menu.
    await tapBeside(page);
  }
  await buttonIn(checkout.bookedItems.first(), checkout.texts.cancelItem).click();
  await expectAccessible(page, 'the reason for a void');
  await tapBeside(page);
  await checkout.tab().click();
  await expectAccessible(page, 'the change of table');
  await tapBeside(page);

  await checkout.action('cancelOrder');
  await page.getByRole('dialog').getByRole('textbox').fill('Gast ist gegangen');
  await expectAccessible(page, 'cancelling');
  // Confirms by position: a button added after it in this dialog would be pressed instead.
  await page.getByRole('dialog').getByRole('button').last().click();
  await expect(pinPad(page)).toBeVisible();
  await expectAccessible(page, "the manager's PIN");
});

test('the ways to pay', async ({ page, terminal }) => {
  const checkout = await atTable(terminal, VENUES.mixed.id);
  const { payment } = checkout;
  // What has to be visible before a method is scanned. Locators are looked up only when used, so
  // they can be built before the payment is open.
  const shows = {
    cash: buttonIn(payment, checkout.texts.exact),
    room: payment.getByText(STAYS.room2.guestName),
    qr: payment.locator('.qr-code'),
  };
  for (const method of ['cash', 'room', 'qr'] as const) {
    await checkout.preparePayment(method);
    await expect(shows[method]).toBeVisible();
    await expectAccessible(page, `paying by ${method}`);
    // The next `preparePayment` has to start from a closed payment.
    await checkout.cancelPayment();
  }
  await checkVoucher(checkout, VOUCHERS.small.code);
  await expectAccessible(page, 'the voucher');
  await page.keyboard.press('Escape');
  // Escape may have closed only the voucher or the payment as well. `isVisible` answers at once
  // without waiting, so this cancels only what is still open.
  if (await checkout.payment.isVisible()) await checkout.cancelPayment();

  const split = new SplitBill(page);
  for (const tab of ['splitTabItems', 'splitTabEven', 'splitTabFree'] as const) {
    await split.open(tab);
    await expectAccessible(page, tab);
  }
  await split.close();
  await checkout.startPayment('card');
  await expect(checkout.receipt).toBeVisible();
  await expectAccessible(page, 'the receipt');
});
