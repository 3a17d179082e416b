// The bill changes while it is being paid: by colleagues, cancelled dishes, vouchers and discounts.

import { TABLES } from '../demo/venue-server/seed/floorPlans';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { VOUCHERS } from '../demo/venue-server/seed/world';
import { type Checkout, openCheckout } from './support/checkout';
import { expect, test } from './support/hosts';
import { buttonIn, enterVoucher } from './support/otherPayments';
import { afterSomePolls, productsOn, statuses, tapButton } from './support/tableService';

/**
 * The sums in these tests rest on the menu's prices: Pils 3,80 €, Wurstsalat 12,50 € and Schnitzel
 * 22,50 €. Changing one of them means working out the expected amounts again.
 */
const { pils, brezel, wurstsalat, schnitzel, rumpsteak } = PRODUCTS;

/**
 * Holds the amount about to be paid and, for a part, what stays open afterwards. `toHaveText` with
 * a string compares the whole text, so an expectation without "Danach offen" also proves that
 * nothing would remain.
 */
const head = ({ payment }: Checkout) => payment.locator('header');

/**
 * Cancels one booked dish with a reason. `hasText` has to single out one row: a name does when the
 * dish is there once, otherwise something like its price. The button in the row and the one that
 * confirms share a label, so the second is looked up inside the dialog. Waiting for the dialog to
 * close keeps the next step from running into it.
 */
async function cancelDish(checkout: Checkout, hasText: string): Promise<void> {
  const dialog = checkout.page.getByRole('dialog');
  await tapButton(checkout.bookedItems.filter({ hasText }), checkout.texts.cancelItem);
  await dialog.getByRole('textbox').fill('Falsch gebucht');
  await tapButton(dialog, checkout.texts.cancelItem);
  await expect(dialog).toBeHidden();
}

test('the card machine keeps its amount when colleagues book or cash meanwhile', async ({ page, terminal, venue }) => {
  const order = venue.openOrder({ table: TABLES[2], items: [wurstsalat, schnitzel], status: 'SERVED' });
  // The clock goes in before the page is opened, so that the page's polling timers run on it.
  await page.clock.install();
  const checkout = await openCheckout(terminal);
  await checkout.goToTable(TABLES[2]);
  await checkout.preparePayment('card');
  await expect(head(checkout)).toHaveText('Bezahlen35,00 €');
  // A colleague takes 10,00 € of 35,00 €. The open amount follows to 25,00 €, while the payment
  // already prepared keeps its 35,00 €.
  venue.payOrder(order, { amountCents: 1000 });
  await afterSomePolls(page, () => checkout.expectDue(25));
  await expect(head(checkout)).toHaveText('Bezahlen35,00 €');

  // Too much by now: it is refused, and gives way only to a tap on the tile.
  await checkout.confirmButton.click();
  await expect(checkout.message).toContainText('übersteigt den offenen Rest');
  await expect(head(checkout)).toHaveText('Bezahlen35,00 €');
  await buttonIn(checkout.payment, checkout.texts.method.card).click();
  await expect(head(checkout)).toHaveText('Bezahlen25,00 €');

  // Changes the order in the server's books directly, as a colleague's booking would. The copy of
  // the salad needs an id of its own to count as another item, and raises the open amount from
  // 25,00 € to 37,50 €.
  order.items.push(...order.items.slice(0, 1).map((salad) => ({ ...salad, id: 'second-salad' })));
  await afterSomePolls(page, () => checkout.expectDue(37.5));
  await expect(head(checkout)).toHaveText('Bezahlen25,00 €Danach offen: 12,50 €');
  await checkout.confirmButton.click();
  await expect(checkout.receipt).toContainText('Noch offen: 12,50 €');
  // The refused 35,00 € left no payment behind: only the colleague's 10,00 € and the accepted
  // 25,00 € are booked.
  expect(venue.books.payments.map(({ amountCents }) => amountCents)).toEqual([1000, 2500]);
});

test('a guest at the card machine is not forgotten when a colleague takes the whole bill', async ({
  page,
  terminal,
  venue,
}) => {
  const order = venue.openOrder({ table: TABLES[2], items: [schnitzel], status: 'SERVED' });
  await page.clock.install();
  const checkout = await openCheckout(terminal);
  await checkout.goToTable(TABLES[2]);
  await checkout.preparePayment('card');
  // Without an amount the whole bill is paid, here 22,50 €.
  venue.payOrder(order);
  await afterSomePolls(page, () => checkout.expectDue(0));
  await checkout.confirmButton.click();
  await expect(checkout.message).toHaveText('Die Bestellung ist bereits bezahlt.');
  // Nothing is left to pay at the table, so leaving the payment leads back to the counter.
  await checkout.cancelPayment();
  await expect(checkout.title).toHaveText(checkout.texts.counter);
});

test('what a colleague takes does not become a tip', async ({ page, terminal, venue }) => {
  const order = venue.openOrder({ table: TABLES[2], items: [wurstsalat, schnitzel], status: 'SERVED' });
  await page.clock.install();
  const checkout = await openCheckout(terminal);
  await checkout.goToTable(TABLES[2]);
  await checkout.preparePayment();
  await tapButton(checkout.payment, checkout.texts.tipModeTotal);
  // 40,00 € in total on a bill of 35,00 € means a tip of 5,00 €. If the total were kept after the
  // colleague's 10,00 €, the tip would grow to 15,00 €, so the amount falls back to the open 25,00
  // €.
  await checkout.payment.getByLabel(checkout.texts.tipTotalInput).fill('40');
  await expect(head(checkout)).toHaveText('Bezahlen40,00 €');
  venue.payOrder(order, { amountCents: 1000 });
  await afterSomePolls(page, () => checkout.expectDue(25));
  await expect(head(checkout)).toHaveText('Bezahlen25,00 €');
});

test('dishes rung up since a guest paid by phone can still be paid by card', async ({ page, terminal, venue }) => {
  const order = venue.openOrder({ table: TABLES[2], items: [schnitzel], status: 'SERVED' });
  await page.clock.install();
  const checkout = await openCheckout(terminal);
  await checkout.goToTable(TABLES[2]);
  // Tapped but not yet booked, so the colleague's payment below covers only the Schnitzel and
  // leaves 12,50 € open.
  await checkout.tap(wurstsalat);
  await checkout.preparePayment('card');
  venue.payOrder(order);
  await afterSomePolls(page, () => checkout.expectDue(12.5));
  await checkout.confirmButton.click();
  await expect(checkout.message).toContainText('übersteigt den offenen Rest');

  await buttonIn(checkout.payment, checkout.texts.method.card).click();
  await expect(checkout.message).toBeHidden();
  await expect(head(checkout)).toHaveText('Bezahlen12,50 €');
  await checkout.confirmButton.click();
  await expect(checkout.receipt).toBeVisible();
  // The first order was already paid, so the salad ends up in an order of its own, with its own
  // payment.
  expect(venue.books.orders.map(productsOn)).toEqual([[schnitzel.id], [wurstsalat.id]]);
  expect(venue.books.payments.map(({ amountCents }) => amountCents)).toEqual([2250, 1250]);
});

test('a voucher takes the whole bill, and once redeemed ends the part that was typed before', async ({
  terminal,
  venue,
}) => {
  venue.openOrder({ table: TABLES[2], items: [schnitzel], status: 'SERVED' });
  const checkout = await openCheckout(terminal);
  await checkout.goToTable(TABLES[2]);
  // A typed part of 10,00 € from 22,50 €. It applies to cash, is set aside while the voucher is
  // chosen, and returns as long as no voucher has been redeemed.
  await checkout.preparePayment('cash', { part: '10' });
  await expect(head(checkout)).toHaveText('Bezahlen10,00 €Danach offen: 12,50 €');
  await buttonIn(checkout.payment, checkout.texts.method.voucher).click();
  await expect(head(checkout)).toHaveText('Bezahlen22,50 €');
  const { dialog } = await enterVoucher(checkout, VOUCHERS.invalid.code);
  await expect(dialog.getByRole('alert')).toBeVisible();
  await buttonIn(dialog, checkout.texts.cancel).click();
  await buttonIn(checkout.payment, checkout.texts.method.cash).click();
  await expect(head(checkout)).toHaveText('Bezahlen10,00 €Danach offen: 12,50 €');

  await buttonIn(checkout.payment, checkout.texts.method.voucher).click();
  await (await enterVoucher(checkout, VOUCHERS.small.code)).redeemButton.click();
  // The voucher covers 5,00 € of 22,50 €. From here the typed 10,00 € is gone, and changing to
  // card offers the whole rest.
  await expect(head(checkout)).toHaveText('Bezahlen17,50 €');
  await buttonIn(checkout.payment, checkout.texts.method.card).click();
  await expect(head(checkout)).toHaveText('Bezahlen17,50 €');
});

test('a counter sale that is given away whole ends without a payment, and is cooked', async ({
  terminal,
  venue,
  desktop,
}) => {
  await desktop.install();
  const checkout = await openCheckout(terminal);
  await checkout.tap(schnitzel);
  await checkout.grantPercent('100');
  await checkout.expectDue(0);
  await checkout.pay('card');
  await expect(checkout.bookedItems).toHaveCount(0);
  // The kitchen hears of the order on its own time, so its status is polled instead of read once.
  await expect.poll(() => statuses(venue.books.orders[0])).toEqual(['SENT_TO_KDS']);
  // An amount of zero must not reach the server as a payment, although the sale was finished
  // through the card method.
  expect(venue.requestsTo('payment.manual')).toEqual([]);
  expect(await desktop.receipts()).toMatchObject([{ total: 0, discount: { amountEuro: 22.5 } }]);
});

test('says what the guests get back when a dish is cancelled on a partly paid bill', async ({ terminal, venue }) => {
  const order = venue.openOrder({ table: TABLES[2], items: [pils, schnitzel], status: 'SERVED' });
  const checkout = await openCheckout(terminal);
  await checkout.goToTable(TABLES[2]);
  venue.payOrder(order, { amountCents: 1000 });
  await cancelDish(checkout, schnitzel.name);
  // 10,00 € were paid and only the Pils for 3,80 € is left, so 6,20 € go back.
  await expect(checkout.message).toHaveText('Rückgeld: 6,20 €');
  await expect(checkout.title).toHaveText(checkout.texts.counter);
});

test('the receipt names the discount of the dishes that are left', async ({ page, terminal, venue, desktop }) => {
  // Gives the test a second occupied table to change to and back from.
  venue.openOrder({ table: TABLES[3], items: [pils], status: 'SERVED' });
  await desktop.install();
  const checkout = await openCheckout(terminal);
  const dialog = page.getByRole('dialog');
  await checkout.handOver(TABLES[2]);
  // The side dish changes the price, so the two steaks can be told apart by it when one is
  // cancelled.
  for (const side of ['Gemischter Salat', 'Ohne Beilage']) {
    await checkout.tap(rumpsteak);
    await dialog.getByRole('radio', { name: 'Medium' }).click();
    await dialog.getByRole('radio', { name: side }).click();
    await dialog.getByRole('button', { name: 'In Warenkorb' }).click();
  }
  await checkout.tap(schnitzel);
  // The discount covers the three dishes on the bill at this moment. The Schnitzel tapped after it
  // stays at its full price.
  await checkout.grantPercent('10');
  await checkout.action('fireToKitchen');
  await expect(checkout.bookedItems).toHaveCount(3);
  await checkout.tap(schnitzel);
  await checkout.action('fireToKitchen');
  await expect(checkout.bookedItems).toHaveCount(4);
  // The dearer steak, 30,40 € less 3,04 €.
  await cancelDish(checkout, '27,36');
  // Leaving the table and coming back checks that the reopened bill still carries the discount.
  await checkout.goToTable(TABLES[3]);
  await checkout.goToTable(TABLES[2]);
  // The steak left costs 26,40 € less 2,64 €, the first Schnitzel 22,50 € less 2,25 €, the second
  // its full 22,50 €: together 66,51 €. The discount on the receipt is 2,64 € plus 2,25 €, without
  // the 3,04 € of the cancelled steak.
  await checkout.expectDue(66.51);
  await checkout.pay('card');
  expect(await desktop.receipts()).toMatchObject([{ total: 66.51, discount: { amountEuro: 4.89 } }]);
});

test('a partly paid counter order keeps a tab through the next sale, an unpaid one is let go', async ({
  terminal,
  venue,
}) => {
  const checkout = await openCheckout(terminal);
  await checkout.tap(wurstsalat);
  await checkout.pay('cash', { part: '5' });
  await checkout.tab().click();
  await expect(checkout.bookedItems).toHaveCount(0);
  const [partlyPaid] = venue.books.orders;
  await expect(checkout.tab(partlyPaid)).toContainText('7,50');

  // Refuses the payment but not the order, which leaves a booked order with nothing paid on it.
  // The fault is used up by this one request, as the card payment at the end goes through.
  venue.faults.status('payment.manual', 409, { message: 'Abgelehnt' });
  await checkout.tap(brezel);
  await checkout.startPayment('card');
  await expect(checkout.message).toHaveText('Abgelehnt');
  await checkout.cancelPayment();
  await checkout.tab().click();
  await expect(checkout.bookedItems).toHaveCount(0);
  await expect(checkout.tab(venue.books.orders[1])).toBeHidden();

  // The tab brings back the rest of the first sale, 12,50 € less the 5,00 € already paid.
  await checkout.tab(partlyPaid).click();
  await checkout.expectDue(7.5);
  await checkout.pay('card');
  await expect(checkout.tab(partlyPaid)).toBeHidden();
});

test('the change of a sale without a server stays on the screen', async ({ terminal, venue, desktop }) => {
  await desktop.install();
  const checkout = await openCheckout(terminal);
  venue.faults.drop('orders.create');
  await checkout.tap(wurstsalat);
  await checkout.preparePayment();
  // 20,00 € given for 12,50 € makes 7,50 € change, which must be told even though the order never
  // reached the server.
  await buttonIn(checkout.payment, '20,00 €').click();
  await checkout.confirmButton.click();
  await expect(checkout.message).toContainText('Rückgeld: 7,50 €');
});
