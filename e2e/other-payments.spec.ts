/*
 * Drives the terminal in a browser through split bills, vouchers, the QR code and room charges,
 * then compares the screen with the books of the demo venue server. A test rings up lines or
 * starts from an order already on a table, pays through a dialog, and reads the recorded payments
 * and the state of the order. Many tests use `venue.faults` to lose a request, lose an answer or
 * hold a call, because a payment whose outcome is unknown must still end up in the books once,
 * however often the waiter taps. A fault has to be set before the click that it is meant to hit.
 */
import { TABLES } from '../demo/venue-server/seed/floorPlans';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { STAFF, STAYS, VENUES, VOUCHERS } from '../demo/venue-server/seed/world';
import type { Books } from '../demo/venue-server/state';
import { type Checkout, openCheckout } from './support/checkout';
import { expect, test } from './support/fixtures';
import { buttonIn, checkVoucher, SplitBill } from './support/otherPayments';
import type { Terminal } from './support/terminal';
import { textsOf } from './support/texts';

const { schnitzel, pils, risotto, sauerbraten, kaesespaetzle, maultaschen, brezel } = PRODUCTS;

/**
 * Amounts are whole cents. The pairs keep the order of the books, so `toEqual` on them fails for a
 * missing, a doubled or a reordered payment.
 */
const paymentsIn = ({ payments }: Books) => payments.map(({ method, amountCents }) => [method, amountCents]);

/** The books hold one order, paid, and the kitchen has each of these products once. */
const expectPaidAndCooked = (books: Books, ...products: { id: string }[]) =>
  expect
    .poll(() => books.orders)
    .toMatchObject([{ status: 'PAID', items: products.map(({ id }) => ({ productId: id, status: 'SENT_TO_KDS' })) }]);

/** A Schnitzel (22,50 €) on the books of table 2, not yet sent to the kitchen. */
async function atTable(terminal: Terminal): Promise<Checkout> {
  // The order is put on the server before the terminal opens, so the Schnitzel is an already
  // booked line, unlike lines that a test taps later.
  terminal.venue.openOrder({ table: TABLES[2], by: STAFF.waiter, items: [schnitzel] });
  const checkout = await openCheckout(terminal);
  await checkout.goToTable(TABLES[2]);
  return checkout;
}

test('a table of six pays in four ways, after a discount that a manager approves', async ({
  page,
  terminal,
  venue,
}) => {
  const dishes = [schnitzel, risotto, sauerbraten, kaesespaetzle, maultaschen, pils];
  const checkout = await openCheckout(terminal);
  const split = new SplitBill(page);
  await checkout.handOver(TABLES[8]);
  await checkout.tap(...dishes);
  await checkout.grantPercent('10');
  await checkout.expectDue(86.4);

  await split.open('splitTabItems');
  await split.select(schnitzel, pils);
  // Shares by items carry the discount: (22,50 + 3,80) × 0,9 = 23,67 €.
  await split.chargeButton(23.67).click();
  await split.select(risotto);
  // The method is chosen for this share. The one before it was charged without a choice and is
  // expected as cash.
  await buttonIn(split.dialog, '💳 Karte').click();
  await split.chargeButton(15.75).click();
  // 86,40 − 23,67 − 15,75 = 46,98 €.
  await split.expectOpen(46.98);
  await split.close();

  // The voucher takes 5,00 € off the 46,98 € and the payment dialog stays open for the rest.
  // Cancelling it keeps the voucher payment, and the remainder can be split again.
  await (await checkVoucher(checkout, VOUCHERS.small.code)).redeemButton.click();
  await expect(checkout.payment).toContainText('41,98 €');
  await checkout.cancelPayment();

  await split.open('splitTabEven');
  // An even split opens with two shares, so one tap makes three: 41,98 / 3 is 13,993…, charged as
  // 13,99 €.
  await buttonIn(split.dialog, '+').click();
  await split.chargeButton(13.99).click();
  await split.expectOpen(27.99);
  await split.chargeButton(13.99).click();
  // The odd cent stays on the bill for whoever pays last: 41,98 − 2 × 13,99 = 14,00 €.
  await split.expectOpen(14);
  await split.close();

  await checkout.expectDue(14);
  await checkout.pay('card');
  await expect(checkout.title).toHaveText(checkout.texts.counter);
  // The amounts add up to 8640 cents, the discounted total. This check does not poll, so the title
  // check before it has to wait for the last payment to finish.
  expect(paymentsIn(venue.books)).toEqual([
    ['CASH', 2367],
    ['EXTERNAL_TERMINAL', 1575],
    ['VOUCHER', 500],
    ['CASH', 1399],
    ['CASH', 1399],
    ['EXTERNAL_TERMINAL', 1400],
  ]);
  // Sending to the kitchen may finish after the payment, which is why the helper polls. Products
  // are compared in the order in which they were tapped.
  await expectPaidAndCooked(venue.books, ...dishes);
});

test.describe('a split bill', () => {
  test('of a counter sale is cooked once it is paid; equal shares of two openings are two payments', async ({
    page,
    terminal,
    venue,
  }) => {
    const checkout = await openCheckout(terminal);
    const split = new SplitBill(page);
    await checkout.tap(schnitzel);
    // The same amount is paid in two separate openings of the dialog: 22,50 − 7,50 = 15, then 7,50
    // €. The double click must count once within an opening, yet the second opening must not be
    // mistaken for a repeat of the first.
    for (const stillOpen of [15, 7.5]) {
      await split.open('splitTabFree');
      await split.dialog.getByRole('textbox').fill('7,50');
      await split.chargeButton(7.5).dblclick();
      await split.expectOpen(stillOpen);
      await split.close();
    }
    // A counter sale that is partly paid must not reach the kitchen yet.
    expect(venue.requestsTo('orders.fire')).toEqual([]);

    await split.open('splitTabFree');
    await split.dialog.getByRole('button', { name: 'Rest zahlen' }).click();
    await expect(split.dialog).toBeHidden();
    await expect(checkout.bookedItems).toHaveCount(0);
    expect(paymentsIn(venue.books)).toEqual(Array(3).fill(['CASH', 750]));
    // This has to come before the next sale, since the helper expects exactly one order in the
    // books.
    await expectPaidAndCooked(venue.books, schnitzel);
    // Any second sending has left the page by the time the next sale is through.
    await checkout.tap(pils);
    await checkout.pay('card');
    // One sending for each of the two sales. A third would mean that the split bill was cooked
    // twice.
    expect(venue.requestsTo('orders.fire')).toHaveLength(2);
  });

  test('by items ends right when answers are lost', async ({ page, terminal, venue }) => {
    const checkout = await atTable(terminal);
    const split = new SplitBill(page);
    await checkout.tap(pils);
    await split.open('splitTabItems');

    // The first attempt must leave the selection and the amount as they were, because the next
    // step charges 3,80 € without selecting the Pils again.
    venue.faults.drop('payment.splitByItems');
    await split.select(pils);
    await split.chargeButton(3.8).click();
    await expect(split.dialog.getByRole('alert')).toContainText('Teilzahlung fehlgeschlagen');

    // With `after`, the server records the payment and just its answer is lost. The dialog must
    // still arrive at 22,50 € open, without an alert and without a second payment.
    venue.faults.drop('payment.splitByItems', { when: 'after' });
    await split.chargeButton(3.8).dblclick();
    await split.expectOpen(22.5);
    await expect(split.dialog.getByRole('alert')).toBeHidden();

    // The same loss on the last share: the terminal has to find out that the bill is settled and
    // return to the counter by itself.
    venue.faults.drop('payment.splitByItems', { when: 'after' });
    await split.select(schnitzel);
    await split.chargeButton(22.5).click();
    await expect(checkout.title).toHaveText(checkout.texts.counter);
    expect(paymentsIn(venue.books)).toEqual([
      ['CASH', 380],
      ['CASH', 2250],
    ]);
    await expectPaidAndCooked(venue.books, schnitzel, pils);
  });

  for (const when of ['before', 'after'] as const) {
    test(`records each share once when the connection is lost ${when} the payment`, async ({
      page,
      terminal,
      venue,
    }) => {
      const checkout = await atTable(terminal);
      const split = new SplitBill(page);
      await split.open('splitTabEven');
      for (const _share of [1, 2]) {
        // Both rounds charge 11,25 €, half of 22,50 €, so a retry and the second guest's share
        // look alike by amount.
        venue.faults.drop('payment.manual', { when });
        await split.chargeButton(11.25).click();
        await expect(split.dialog.getByRole('alert')).toBeVisible();
        // While the outcome is unknown the kind of split is locked, so that the next tap repeats
        // this share and does not start a different one.
        await expect(buttonIn(split.dialog, 'Freier Betrag')).toBeDisabled();
        await split.chargeButton(11.25).click();
        // The button shows the same amount in both rounds. Without waiting for the processing
        // state to end, the next round could click while the retry is still running.
        await expect(split.dialog.getByRole('button', { name: 'Verarbeite…' })).toHaveCount(0);
      }
      await expect(checkout.title).toHaveText(checkout.texts.counter);
      expect(paymentsIn(venue.books)).toEqual(Array(2).fill(['CASH', 1125]));
      await expectPaidAndCooked(venue.books, schnitzel);
    });
  }

  test('closed on a share without an answer is settled in the payment dialog', async ({ page, terminal, venue }) => {
    const checkout = await atTable(terminal);
    const split = new SplitBill(page);
    await split.open('splitTabEven');
    venue.faults.drop('payment.manual', { when: 'after' });
    await split.chargeButton(11.25).click();
    await expect(split.dialog.getByRole('alert')).toBeVisible();
    await split.close();
    // The due counts the share already; without the server's word it must not be taken off a second time.
    await checkout.expectDue(11.25);
    // Set after the share was lost and made lasting, so that the terminal cannot ask how much of
    // the bill is paid and has to rely on what it remembers.
    venue.faults.status('payment.splitStatus', 503, { lasting: true });

    // With a share unresolved, the split button leads to the payment dialog, which shows that
    // share.
    await buttonIn(checkout.panel, checkout.texts.split).click();
    await expect(checkout.payment.locator('header')).toContainText('11,25 €');
    // Confirming settles the share already recorded. The receipt still names the other half as
    // open, and the books keep a single payment of 1125 cents.
    await checkout.confirmButton.click();
    await expect(checkout.receipt).toContainText('Noch offen: 11,25 €');
    expect(paymentsIn(venue.books)).toEqual([['CASH', 1125]]);
  });
});

test.describe('a voucher', () => {
  test('pays lines not yet booked too, once on a double tap, and the order is cooked', async ({ terminal, venue }) => {
    const checkout = await atTable(terminal);
    await checkout.tap(pils);
    const { dialog, redeemButton } = await checkVoucher(checkout, VOUCHERS.large.code);
    await expect(dialog).toContainText('Deckt die Rechnung komplett.');
    // Holding the call to the kitchen freezes the moment after the redemption. `reached` must be
    // awaited before looking at the dialog, or the check could pass before the taps had any
    // effect.
    const sending = venue.faults.hold('orders.fire');
    await redeemButton.dblclick();
    await sending.reached;
    // The dialog still shows the full 22,50 + 3,80 = 26,30 € while the order is being sent, not a
    // remainder of zero.
    await expect(checkout.payment.locator('header')).toContainText('26,30 €');
    sending.release();

    await expect(checkout.receipt).toContainText('26,30 €');
    await checkout.closeReceipt();
    await expect(checkout.title).toHaveText(checkout.texts.counter);
    expect(paymentsIn(venue.books)).toEqual([['VOUCHER', 2630]]);
    await expectPaidAndCooked(venue.books, schnitzel, pils);
  });

  test('whose answer is lost is redeemed once', async ({ terminal, venue }) => {
    const checkout = await atTable(terminal);
    const { dialog, codeField, redeemButton } = await checkVoucher(checkout, VOUCHERS.small.code);
    venue.faults.drop('payment.manual', { when: 'after' });
    await redeemButton.click();
    await expect(dialog.getByRole('alert')).toBeVisible();
    // The code is locked after a lost answer, so the retry concerns the same voucher.
    await expect(codeField).toBeDisabled();

    await redeemButton.click();
    await expect(dialog).toBeHidden();
    // 22,50 − 5,00 = 17,50 €. A second redemption would show 12,50 €.
    await expect(checkout.payment.locator('header')).toContainText('17,50 €');
    expect(paymentsIn(venue.books)).toEqual([['VOUCHER', 500]]);
  });

  test('cancelled without an answer is settled in the payment dialog', async ({ terminal, venue }) => {
    const checkout = await atTable(terminal);
    const { dialog, redeemButton } = await checkVoucher(checkout, VOUCHERS.large.code);
    venue.faults.drop('payment.manual', { when: 'after' });
    await redeemButton.click();
    await expect(dialog.getByRole('alert')).toBeVisible();
    await buttonIn(dialog, checkout.texts.cancel).click();

    // Closing the voucher dialog does not forget the open attempt: another method stays blocked
    // until confirming has settled it.
    await expect(buttonIn(checkout.payment, 'Bar')).toBeDisabled();
    await checkout.confirmButton.click();
    await checkout.closeReceipt();
    // The bill of 2250 cents has left the voucher once, although the redemption was sent,
    // cancelled and then confirmed.
    expect(venue.books.vouchers).toContainEqual({ ...VOUCHERS.large, balanceCents: 7750 });
    await expectPaidAndCooked(venue.books, schnitzel);
  });

  test('and the payment dialog below it close on one Escape', async ({ page, terminal }) => {
    await checkVoucher(await atTable(terminal), VOUCHERS.small.code);
    await page.keyboard.press('Escape');
    await expect(page.getByRole('dialog')).toHaveCount(0);
  });
});

test.describe('the QR code', () => {
  test('is paid on the pay page while the terminal watches, with the lines just rung up', async ({
    page,
    context,
    terminal,
    venue,
  }) => {
    // The clock is installed before the terminal opens, so that its timers can be moved forward
    // below without a real wait.
    await page.clock.install();
    const checkout = await atTable(terminal);
    await checkout.tap(pils);
    await checkout.preparePayment('qr');
    await expect(checkout.payment.getByAltText(checkout.texts.qrAlt)).toBeVisible();
    await expect(checkout.confirmButton).toBeDisabled();
    // The Pils was just tapped and is the last item. It has to be booked and sent before the guest
    // pays, because the pay page asks for what the server knows: 26,30 €.
    await expect.poll(() => venue.books.orders[0]?.items.at(-1)?.status).toBe('SENT_TO_KDS');

    const guest = await context.newPage();
    await guest.goto(venue.payLink(TABLES[2]));
    await guest.getByRole('button', { name: '26,30 € bezahlen' }).click();
    await expect(guest.getByRole('status')).toBeVisible();

    // Only the panel's own watch can learn of the payment now.
    venue.faults.status('payment.splitStatus', 503, { lasting: true });
    await page.clock.fastForward(5000);
    await expect(checkout.payment).toBeHidden();
    await expect(checkout.title).toHaveText(checkout.texts.counter);
    expect(paymentsIn(venue.books)).toEqual([['ONLINE', 2630]]);
    await expectPaidAndCooked(venue.books, schnitzel, pils);
  });

  test('waits for a booking that failed, and books once when chosen again', async ({ terminal, venue }) => {
    const checkout = await atTable(terminal);
    // A locator is looked up at the time of use, so it can be defined before the dialog exists.
    const code = checkout.payment.getByAltText(checkout.texts.qrAlt);
    await checkout.tap(pils);
    venue.faults.drop('orders.addItems');
    await checkout.preparePayment('qr');
    await expect(checkout.payment.getByRole('alert')).toHaveText(textsOf('de').errors.ConnectException);
    // No invitation to scan may appear while the Pils is not booked, or the guest would be shown a
    // bill without it.
    await expect(checkout.payment).not.toContainText(checkout.texts.qrHint);

    await buttonIn(checkout.payment, 'QR').dblclick();
    await expect(code).toBeVisible();
    // The array must match in length too: Schnitzel and Pils, with no second Pils from the double
    // click.
    await expect.poll(() => venue.books.orders[0]?.items).toMatchObject(Array(2).fill({ status: 'SENT_TO_KDS' }));
  });
});

test('a room charge is refused for a wrong name, corrected, and recorded once', async ({ page, terminal, venue }) => {
  const { books } = venue.at(VENUES.mixed);
  books.notes = [];
  const checkout = await openCheckout(terminal, { venueId: VENUES.mixed.id });
  const { payment, confirmButton } = checkout;
  const stays = payment.getByRole('listitem');
  const name = payment.getByLabel('Gastname zur Bestätigung');
  await checkout.tap(brezel);
  await checkout.preparePayment('room');
  // Rooms are sorted by number, not as text, which would put 101 before 12 and 12 before 2. Names
  // that are not numbers come last.
  await expect(stays).toHaveText([/^Zimmer 2 /, /^Zimmer 12 /, /^Zimmer 101 /, /^Zimmer B2 /, /^Zimmer \? /]);

  await page.getByPlaceholder('Suche Zimmer oder Gastname…').fill('1');
  await stays.getByText('Amélie Dubois').click();
  await buttonIn(payment, 'ändern').click();
  // The filter survives going back to the list: with "1" typed, two of the five stays remain.
  await expect(stays).toHaveCount(2);
  await stays.getByText('Jonas Schneider').click();
  await expect(payment).toContainText('Zimmer 12 · Jonas Schneider');
  await expect(confirmButton).toBeDisabled();

  // This surname belongs to the guest picked first, not to the one now selected, so the server
  // must refuse it and record nothing.
  await name.fill('Dubois');
  await confirmButton.click();
  await expect(payment.getByRole('alert')).toHaveText('Der Gastname passt nicht zu diesem Zimmer.');
  expect(books.payments).toEqual([]);

  venue.faults.drop('payment.manual', { when: 'after' });
  await name.fill('Schneider');
  await confirmButton.click();
  // The charge is recorded but unanswered, so the name is locked. The double click that follows
  // must settle that charge and add no other.
  await expect(name).toBeDisabled();
  await confirmButton.dblclick();
  await checkout.closeReceipt();
  expect(books.payments).toMatchObject([
    { method: 'ROOM_CHARGE', amountCents: 200, hotelReservationId: STAYS.room12.id },
  ]);
  await expectPaidAndCooked(books, brezel);
});
