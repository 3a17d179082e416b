/*
 * Rings up sales at the counter and compares what the checkout shows with what the demo server
 * booked and what the desktop printed or opened. `venue.books` holds the server's orders and
 * payments, `venue.requestsTo` the calls that led to them, and `desktop` the receipts, the cash
 * drawer and the sales waiting to be sent. The screen, order lines and receipts count in euros,
 * payments in cents. The later tests break off a sale half way, or let devices and server fail, to
 * check that the till can carry on.
 */
import { TABLES } from '../demo/venue-server/seed/floorPlans';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { STAFF, VENUES } from '../demo/venue-server/seed/world';
import { openCheckout } from './support/checkout';
import { expect, test } from './support/hosts';

const { pils, brezel, espresso } = PRODUCTS;

// Has to be in place before a test opens the checkout.
test.beforeEach(({ desktop }) => desktop.install());

test.describe('with a signature that takes its time', () => {
  // The receipt must wait for the late signature, which the check of `tse` below would otherwise
  // miss.
  test.use({ venueOptions: { signatureDelayMs: 500 } });

  test('a cash sale is booked, paid, cooked and printed with its signature', async ({ terminal, venue, desktop }) => {
    const checkout = await openCheckout(terminal);
    await checkout.takeAway();
    await checkout.tap(pils, pils, brezel);
    await checkout.expectDue(9.6);
    await checkout.pay('cash', { tip: '0,40' });

    // Two taps on the Pils become one line with quantity 2. `toEqual` also fails on a field that
    // was not expected, so this fixes the whole request.
    expect(venue.requestsTo('orders.create').map(({ body }) => body)).toEqual([
      {
        venueId: VENUES.restaurant.id,
        type: 'TAKEAWAY',
        consumptionType: 'TAKEAWAY',
        items: [
          { productId: pils.id, quantity: 2, unitPrice: 3.8, taxRate: 0.19, modifiers: [] },
          { productId: brezel.id, quantity: 1, unitPrice: 2, taxRate: 0.07, modifiers: [] },
        ],
      },
    ]);
    // The tip is kept apart: 9,60 € and 0,40 €, not one payment of 10,00 €.
    expect(venue.books.payments).toMatchObject([
      { amountCents: 960, tipCents: 40, method: 'CASH', staffId: STAFF.waiter.id },
    ]);
    // The key names the amount in cents, followed by digits and six random-looking characters, so
    // only its shape can be checked.
    expect(venue.books.payments[0]?.request?.key).toMatch(/^kasse-960-\d+-[0-9a-z]{6}$/);
    expect(venue.books.orders).toMatchObject([
      { status: 'PAID', items: [{ status: 'SENT_TO_KDS' }, { status: 'SENT_TO_KDS' }] },
    ]);
    expect(await desktop.drawerOpenings()).toHaveLength(1);
    expect(await desktop.receipts()).toMatchObject([
      {
        venue: VENUES.restaurant.name,
        orderNumber: venue.books.orders[0]?.orderNumber,
        items: [
          { name: pils.name, quantity: 2, unitPrice: 3.8 },
          { name: brezel.name, quantity: 1, unitPrice: 2 },
        ],
        total: 9.6,
        paymentMethod: 'Bar',
        tse: { signatureValue: expect.any(String) },
      },
    ]);
    await expect(checkout.panel).toContainText(checkout.texts.empty);
    await expect(checkout.message).toHaveCount(0);
  });
});

test('a sale in parts counts every item once, takes further lines and forgets a cancelled item', async ({
  page,
  terminal,
  venue,
  desktop,
}) => {
  const checkout = await openCheckout(terminal);
  await checkout.tap(pils, brezel, espresso);
  // 3,00 € of 3,80 + 2,00 + 2,50 = 8,30 € leaves 5,30 €. The first part books all three items, so
  // the lines still to be booked are gone.
  await checkout.startPayment('card', { part: '3' });
  await expect(checkout.receipt).toContainText('Noch offen: 5,30 €');
  await checkout.closeReceipt();

  await expect(checkout.lines).toHaveCount(0);
  await expect(checkout.bookedItems).toHaveCount(3);
  await checkout.expectDue(5.3);
  // Neither the kitchen nor the printer hears of the sale before it is paid in full.
  expect(venue.requestsTo('orders.fire')).toEqual([]);
  expect(await desktop.receipts()).toEqual([]);

  // The espresso was tapped last, so it is the third item of the order.
  const espressoId = venue.books.orders[0]?.items[2]?.id;
  await page.getByTestId(`kasse-booked-${espressoId}`).getByRole('button').click();
  await page.getByLabel(checkout.texts.cancelReasonPrompt).fill('Doch nicht');
  await page.getByRole('dialog').getByRole('button', { name: checkout.texts.cancelItem }).click();
  await expect(checkout.bookedItems).toHaveCount(2);
  await checkout.tap(pils);
  // 5,30 € less the espresso's 2,50 € plus another Pils at 3,80 €.
  await checkout.expectDue(6.6);
  await checkout.pay('card');

  expect(venue.requestsTo('orders.addItems')).toMatchObject([{ body: { type: 'TAKEAWAY' } }]);
  expect(venue.books.orders).toMatchObject([{ status: 'PAID' }]);
  expect(venue.books.payments).toMatchObject([{ amountCents: 300 }, { amountCents: 660 }]);
  expect(await desktop.drawerOpenings()).toEqual([]);
  // One receipt covers both payments, 3,00 € and 6,60 €. It lists the later Pils on a line of its
  // own and leaves out the cancelled espresso.
  expect(await desktop.receipts()).toMatchObject([
    { total: 9.6, items: [{ name: pils.name }, { name: brezel.name }, { name: pils.name }] },
  ]);
});

test('an open counter order waits through a table and the launcher, until a new sale', async ({
  page,
  terminal,
  venue,
}) => {
  venue.openOrder({ table: TABLES[2], items: [espresso] });
  const checkout = await openCheckout(terminal);
  await checkout.tap(pils);
  await checkout.pay('card', { part: '1' });

  await checkout.goToTable(TABLES[2]);
  await checkout.expectDue(2.5);
  await checkout.tab().click();
  // 3,80 € less the 1,00 € paid; the table's own 2,50 € does not mix with it.
  await checkout.expectDue(2.8);

  await page.getByRole('button', { name: 'Zurück' }).click();
  await expect(checkout.grid).toBeHidden();
  await page.locator('[data-module=kasse]').click();
  await checkout.expectDue(2.8);

  // The counter is already showing, so this tap starts a new sale instead of returning to the open
  // one.
  await checkout.tab().click();
  await checkout.expectDue(0);
});

test('a drawer and a printer that say nothing keep neither the kitchen nor the till', async ({
  page,
  terminal,
  venue,
  desktop,
}) => {
  await page.clock.install();
  const checkout = await openCheckout(terminal);
  // Promises that never settle stand for devices that do not answer. The code is passed as a
  // string because `velmora` exists only in the page.
  await page.evaluate('velmora.printReceipt = velmora.openCashDrawer = () => new Promise(() => {})');
  await checkout.tap(pils);
  await checkout.startPayment();
  // Checked before the clock is moved, so the kitchen cannot have waited for the drawer to time
  // out.
  await expect.poll(() => venue.books.orders[0]?.items).toMatchObject([{ status: 'SENT_TO_KDS' }]);
  await page.clock.fastForward(10_000);
  await expect(checkout.receipt.getByRole('alert')).toContainText(/Kassenschublade.* · Bon-Druck fehlgeschlagen/);
  await checkout.closeReceipt();
  await checkout.expectDue(0);

  // Without the server the sale has to land in the outbox, and the silent devices must not hold up
  // the closing of the payment either.
  venue.stop();
  await checkout.tap(pils);
  await checkout.startPayment();
  await expect.poll(async () => (await desktop.outboxRows()).length).toBe(1);
  await page.clock.fastForward(10_000);
  await expect(checkout.payment).toBeHidden();
});

test('a broken drawer, kitchen and printer are all told, and the payment stands', async ({
  terminal,
  venue,
  desktop,
}) => {
  const checkout = await openCheckout(terminal);
  await desktop.fail('drawer', 'Klemmt');
  await desktop.fail('print', 'Kein Papier');
  venue.faults.drop('orders.fire');
  await checkout.tap(pils);
  await checkout.startPayment();

  const alert = checkout.receipt.getByRole('alert');
  // What stays after a successful reprint: printing again settles neither the drawer nor the
  // kitchen.
  const lasting = `Kassenschublade konnte nicht geöffnet werden: Klemmt · ${checkout.texts.fireFailed}`;
  await expect(alert).toHaveText(`${lasting} · Bon-Druck fehlgeschlagen: Kein Papier`);
  await desktop.mend('print');
  await checkout.receipt.getByRole('button', { name: checkout.texts.receiptPrintAction }).click();
  await expect(alert).toHaveText(lasting);
  // Only the second attempt was recorded, so there is exactly one receipt for the order.
  expect(await desktop.receipts()).toMatchObject([{ total: 3.8, orderId: venue.books.orders[0]?.id }]);
  expect(venue.books.orders).toMatchObject([{ status: 'PAID' }]);
});
