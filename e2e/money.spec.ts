// The network fails at the worst moments. Afterwards the venue's books must agree with what the cashier was told.

import { TABLES } from '../demo/venue-server/seed/floorPlans';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { STAFF, STAYS, VENUES } from '../demo/venue-server/seed/world';
import type { RunningVenue } from '../demo/venue-server/startVenue';
import { type Checkout, openCheckout } from './support/checkout';
import { expect, test } from './support/hosts';

const { pils, brezel, espresso } = PRODUCTS;
/**
 * Tests move the page's clock by this much to make the terminal read its order again, so it must
 * not be shorter than the terminal's own interval.
 */
const ORDER_POLL_MS = 6000;

/**
 * Whole cents, without the tip: a pils at 3.80 is 380.
 */
const paidCents = (venue: RunningVenue) => venue.books.payments.map((payment) => payment.amountCents);

/**
 * Lists what waits in the kitchen, in booking order across all orders. Items that are served,
 * cancelled or not yet fired are left out, which is why some tests open their order as SERVED.
 */
const kitchen = (venue: RunningVenue) =>
  venue.books.orders.flatMap((order) =>
    order.items.filter((item) => item.status === 'SENT_TO_KDS').map(({ name }) => name),
  );

const expectNoAnswer = (checkout: Checkout) => expect(checkout.message).toHaveText(checkout.texts.paymentRetry);

test.beforeEach(({ desktop }) => desktop.install());

test.describe('a payment without an answer', () => {
  // "before" loses a request that was never recorded, "after" loses only the answer. The terminal
  // cannot tell them apart, so all cases must end with the same books.
  for (const [fault, when] of [
    ['drop', 'before'],
    ['drop', 'after'],
    ['unreadable', 'after'],
  ] as const) {
    test(`is repeated as it was sent and ends normally: ${fault} ${when} it was recorded`, async ({
      page,
      terminal,
      venue,
      desktop,
    }) => {
      await page.clock.install();
      const checkout = await openCheckout(terminal);
      venue.faults[fault]('payment.manual', { when });
      await checkout.tap(pils);
      await checkout.startPayment('cash', { tip: '1' });
      await expectNoAnswer(checkout);

      // Two polls go by, and the dialog still has to show 3.80 plus 1.00 tip. Method and tip stay
      // locked, because a changed request would no longer be a repetition of the first.
      await page.clock.fastForward(2 * ORDER_POLL_MS);
      await expect(checkout.payment).toContainText('4,80 €');
      await expect(checkout.payment.getByRole('button', { name: checkout.texts.method.card })).toBeDisabled();
      await expect(checkout.payment.getByLabel(checkout.texts.tipInput)).toBeDisabled();
      await checkout.confirmButton.click();
      await checkout.closeReceipt();

      const [first, second] = venue.requestsTo('payment.manual');
      // The same body includes the same request key. With the payment already recorded, the
      // repetition must not add a second one.
      expect(second?.body).toEqual(first?.body);
      expect(venue.books.payments).toMatchObject([{ amountCents: 380, tipCents: 100 }]);
      expect(kitchen(venue)).toEqual([pils.name]);
      expect(await desktop.drawerOpenings()).toHaveLength(1);
      expect(await desktop.receipts()).toMatchObject([{ total: 3.8, tse: {} }]);
      expect(await desktop.outboxRows()).toEqual([]);
    });
  }

  test('is settled before the next one, even with new lines and a silent split status', async ({ terminal, venue }) => {
    const checkout = await openCheckout(terminal);
    venue.faults.drop('payment.manual', { when: 'after' });
    await checkout.tap(pils);
    await checkout.startPayment('card', { part: '2' });
    await expectNoAnswer(checkout);
    await checkout.cancelPayment();
    // The part of 2.00 was recorded though its answer was lost, which leaves 1.80 of 3.80.
    await checkout.expectDue(1.8);

    await checkout.tap(brezel);
    const silence = venue.faults.status('payment.splitStatus', 500, { lasting: true });
    await checkout.page.getByTestId('kasse-split').click();
    await checkout.confirmButton.click();
    // Confirming settles the earlier part first: 1.80 is what remains of the pils alone, without
    // the brezel added since.
    await expect(checkout.receipt).toContainText('Noch offen: 1,80 €');
    await checkout.closeReceipt();
    // The open 1.80 and the new brezel at 2.00.
    await checkout.expectDue(3.8);
    // Nothing is cooked while part of the order is unpaid.
    expect(kitchen(venue)).toEqual([]);

    silence.release();
    await checkout.pay('card');
    expect(paidCents(venue)).toEqual([200, 380]);
    expect(kitchen(venue)).toEqual([pils.name, brezel.name]);
  });

  test('that had arrived is cooked at once, and ended only by its repetition', async ({ terminal, venue, desktop }) => {
    const checkout = await openCheckout(terminal);
    venue.faults.drop('payment.manual', { when: 'after' });
    await checkout.tap(pils);
    await checkout.startPayment();
    await expectNoAnswer(checkout);
    await checkout.cancelPayment();

    // The payment was complete, so the pils goes to the kitchen without waiting for the cashier to
    // repeat anything.
    await expect.poll(() => kitchen(venue)).toEqual([pils.name]);
    await checkout.expectDue(0);
    // Nothing is due any more, yet the message stays: the receipt and the end of the sale come
    // only with the repetition below.
    await expectNoAnswer(checkout);
    await checkout.repeatPayment();
    await checkout.closeReceipt();
    await expect(checkout.bookedItems).toHaveCount(0);
    expect(await desktop.drawerOpenings()).toHaveLength(1);
  });

  test('is cooked after a reload in mid-sale', async ({ page, terminal, venue }) => {
    const checkout = await openCheckout(terminal);
    const answer = venue.faults.noAnswer('payment.manual', { when: 'after' });
    await checkout.tap(pils);
    await checkout.startPayment();
    // Reloading earlier could stop the request before the server had it, and there would be no
    // payment to find.
    await answer.reached;
    await page.reload();
    await terminal.signIn();

    await expect.poll(() => kitchen(venue)).toEqual([pils.name]);
    await checkout.expectDue(0);
    expect(paidCents(venue)).toEqual([380]);
    // The stored order has to be cleared too, or the next start would take up a sale that is
    // already finished. Polled, as this may come after the kitchen is told.
    await expect.poll(() => page.evaluate(() => Object.keys(localStorage).join())).not.toContain('pos.checkout.order');
  });
});

test('a refused payment frees the dialog; repeated unchanged it keeps its key, changed it gets another', async ({
  terminal,
  venue,
}) => {
  const checkout = await openCheckout(terminal);
  // The two refusals are used up one after the other, so the third attempt gets a normal answer.
  venue.faults.status('payment.manual', 409, { message: 'Erste Störung' });
  venue.faults.status('payment.manual', 409, { message: 'Zweite Störung' });
  await checkout.tap(pils);
  await checkout.startPayment();
  await expect(checkout.message).toHaveText('Erste Störung');
  await checkout.confirmButton.click();
  await expect(checkout.message).toHaveText('Zweite Störung');
  await checkout.payment.getByRole('button', { name: checkout.texts.method.card }).click();
  await checkout.confirmButton.click();
  await checkout.closeReceipt();

  // The first two attempts are identical and share a key. The third pays by card instead of cash
  // and needs its own.
  const [first, second, third] = venue.requestsTo('payment.manual').map(({ body }) => body.requestKey);
  expect(second).toBe(first);
  expect(third).not.toBe(first);
  expect(venue.books.orders).toHaveLength(1);
  expect(venue.books.payments).toMatchObject([{ amountCents: 380, method: 'EXTERNAL_TERMINAL' }]);
});

test('two quick taps on Confirm sell once', async ({ terminal, venue }) => {
  const checkout = await openCheckout(terminal);
  await checkout.tap(pils);
  await checkout.preparePayment('card', { part: '1' });
  // Both clicks happen in one script run, before the page gets a chance to redraw. Two clicks made
  // through the locator would leave time for the button to be disabled.
  await checkout.confirmButton.evaluate((button: HTMLElement) => {
    button.click();
    button.click();
  });
  await checkout.closeReceipt();

  expect(venue.books.orders).toHaveLength(1);
  // A second 1.00 would still have fitted into the 3.80 due, so the amount alone would not have
  // stopped it.
  expect(paidCents(venue)).toEqual([100]);
});

test.describe('a slow server', () => {
  // The two cases lie on either side of the terminal's limit of 10 seconds.
  for (const [seconds, timesOut] of [
    [9, false],
    [11, true],
  ] as const) {
    test(`by ${seconds} seconds is paid once`, async ({ page, terminal, venue }) => {
      await page.clock.install();
      const checkout = await openCheckout(terminal);
      const slow = venue.faults.hold('payment.manual');
      await checkout.tap(pils);
      await checkout.preparePayment();
      // The page has its own clock, so its time is read there. The extra second keeps the target
      // ahead of a clock that is still running.
      await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 1000);
      await checkout.confirmButton.click();
      // Time moves on only after the request has reached the server, so the delay is spent waiting
      // for an answer.
      await slow.reached;
      await page.clock.runFor(seconds * 1000);
      slow.release();
      await page.clock.resume();

      if (timesOut) {
        await expect(checkout.message).toHaveText('Zeitüberschreitung: Server antwortet nicht (10s)');
        await checkout.confirmButton.click();
      }
      await checkout.closeReceipt();
      expect(paidCents(venue)).toEqual([380]);
      expect(kitchen(venue)).toEqual([pils.name]);
    });
  }

  test('that books after the terminal gave up gets no second booking', async ({ page, terminal, venue }) => {
    // The first pils is already served, so the order exists and the second one has to be added to
    // it before the payment.
    const order = venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
    await page.clock.install();
    const checkout = await openCheckout(terminal);
    await checkout.goToTable(TABLES[2]);
    const slow = venue.faults.hold('orders.addItems');
    await checkout.tap(pils);
    await checkout.startPayment('card');
    await slow.reached;
    await page.clock.runFor(10_000);
    await expect(checkout.message).toContainText('Zeitüberschreitung');
    // The second attempt starts while the first booking is still held, so the server gets to
    // finish the first only after the terminal has given up on it.
    await checkout.confirmButton.click();
    slow.release();
    await page.clock.runFor(2000);
    await checkout.closeReceipt();

    // Two items, not three: the late booking counts as the one that was asked for, and 2 × 3.80
    // makes 7.60.
    expect(order.items).toHaveLength(2);
    expect(paidCents(venue)).toEqual([760]);
  });
});

test.describe('a booking without an answer', () => {
  for (const when of ['before', 'after'] as const) {
    test(`beside a counter order is made once and never queued: dropped ${when}`, async ({
      terminal,
      venue,
      desktop,
    }) => {
      const checkout = await openCheckout(terminal);
      await checkout.tap(pils);
      // Paying 1.00 of 3.80 leaves a counter order open, so the next pils is added to it instead
      // of starting a new one.
      await checkout.pay('card', { part: '1' });
      venue.faults.drop('orders.addItems', { when });
      await checkout.tap(pils);
      await checkout.startPayment('card');
      await expectNoAnswer(checkout);
      await checkout.confirmButton.click();
      await checkout.closeReceipt();

      expect(kitchen(venue)).toEqual([pils.name, pils.name]);
      // Two pils make 7.60, less the 1.00 already paid.
      expect(paidCents(venue)).toEqual([100, 660]);
      expect(await desktop.outboxRows()).toEqual([]);
    });

    test(`at a free table opens one order: dropped ${when}`, async ({ terminal, venue }) => {
      const checkout = await openCheckout(terminal);
      await checkout.handOver(TABLES[11]);
      venue.faults.drop('orders.create', { when });
      await checkout.tap(pils);
      await checkout.startPayment('card');
      await expectNoAnswer(checkout);
      await checkout.confirmButton.click();
      await checkout.closeReceipt();

      // The pattern also fixes the lengths: one order with one item, whether or not the first
      // request was recorded.
      expect(venue.books.orders).toMatchObject([
        { tableId: TABLES[11].id, status: 'PAID', items: [{ name: pils.name }] },
      ]);
      await expect(checkout.title).toHaveText(checkout.texts.counter);
    });
  }

  test('is told from an earlier one that could never be read back', async ({ terminal, venue }) => {
    const checkout = await openCheckout(terminal);
    // The details cannot be read for as long as this lasts, so the terminal never sees its first
    // booking confirmed.
    const unreadable = venue.faults.status('orders.details', 500, { lasting: true });
    await checkout.tap(pils);
    await checkout.pay('card', { part: '1' });
    venue.faults.drop('orders.addItems');
    await checkout.tap(pils);
    await checkout.startPayment('card');
    await expectNoAnswer(checkout);
    unreadable.release();
    await checkout.confirmButton.click();
    await checkout.closeReceipt();

    // Both bookings are a pils, so the product alone does not tell them apart. Taking the first
    // for the second would leave one here.
    expect(kitchen(venue)).toEqual([pils.name, pils.name]);
    expect(paidCents(venue)).toEqual([100, 660]);
  });

  test('for the kitchen is taken as booked and can be sent again', async ({ terminal, venue }) => {
    venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
    const checkout = await openCheckout(terminal);
    await checkout.goToTable(TABLES[2]);
    venue.faults.drop('orders.addItems', { when: 'after' });
    await checkout.tap(brezel);
    await checkout.action('fireToKitchen');

    await expect(checkout.bookedItems).toHaveCount(2);
    // The served pils at 3.80 and the brezel at 2.00: the lost answer is resolved in favour of the
    // booking.
    await checkout.expectDue(5.8);
    await checkout.resendButton.click();
    await expect(checkout.resendButton).toBeHidden();
    // The served pils is not listed, and sending again must not double the brezel.
    expect(kitchen(venue)).toEqual([brezel.name]);
  });
});

test('an item can be cancelled before its booking has been read back', async ({ page, terminal, venue }) => {
  const order = venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
  const checkout = await openCheckout(terminal);
  await checkout.goToTable(TABLES[2]);
  const reading = venue.faults.hold('orders.details');
  await checkout.tap(pils);
  await checkout.action('fireToKitchen');
  await reading.reached;
  // Both pils are counted as due while the order is still waiting to be read back.
  await checkout.expectDue(7.6);

  await checkout.bookedItems.last().getByRole('button').click();
  await page.getByLabel(checkout.texts.cancelReasonPrompt).fill('Vertippt');
  await page.getByRole('dialog').getByRole('button', { name: checkout.texts.cancelItem }).click();
  await checkout.expectDue(3.8);
  // It has to be the new item that is cancelled, not the served one of the same product.
  expect(order.items).toMatchObject([{ status: 'SERVED' }, { status: 'CANCELLED' }]);
});

test.describe('a new counter sale', () => {
  test('without a connection is queued whole, or not at all', async ({ terminal, venue, desktop }) => {
    const checkout = await openCheckout(terminal);
    venue.stop();
    await checkout.takeAway();
    await checkout.tap(pils, brezel);
    await checkout.startPayment('cash', { part: '2' });
    // The outbox takes whole sales, so a part of 2.00 is turned down before anything is stored.
    await expect(checkout.message).toHaveText(checkout.texts.offlineNoPartial);
    await checkout.cancelPayment();

    await desktop.fail('enqueue', 'Platte voll');
    await checkout.startPayment();
    await expect(checkout.message).toHaveText('Offline-Speichern fehlgeschlagen: Platte voll');
    // The drawer must stay shut until the sale is stored, or cash would change hands without a
    // record.
    expect(await desktop.drawerOpenings()).toEqual([]);
    await desktop.mend('enqueue');
    await checkout.confirmButton.click();

    await expect(checkout.payment).toBeHidden();
    await expect(checkout.message).toHaveText(checkout.texts.queuedPaid);
    await expect(checkout.lines).toHaveCount(0);
    // The payload is JSON text. It carries the whole sale, including payment and kitchen order,
    // for the server to book later.
    expect((await desktop.outboxRows()).map((row) => JSON.parse(row.payload))).toMatchObject([
      {
        type: 'TAKEAWAY',
        items: [{ productId: pils.id }, { productId: brezel.id }],
        fireToKds: true,
        payment: { method: 'CASH', amount: 5.8, staffId: STAFF.waiter.id },
      },
    ]);
    expect(await desktop.drawerOpenings()).toHaveLength(1);
    const [receipt] = await desktop.receipts();
    expect(receipt).toMatchObject({ total: 5.8, taxBreakdown: [{ tax: 0.61 }, { tax: 0.13 }] });
    // Order numbers come from the server, which has not seen this sale yet.
    expect(receipt?.orderNumber).toBeUndefined();
  });

  test('whose booking arrived unanswered is queued once; the order left behind is neither paid nor cooked', async ({
    terminal,
    venue,
    desktop,
  }) => {
    const checkout = await openCheckout(terminal);
    venue.faults.drop('orders.create', { when: 'after' });
    await checkout.tap(pils);
    await checkout.startPayment();

    // The server has the order, but the terminal got no answer and queues the sale. The order left
    // there has to stay unpaid and uncooked, or the queued sale would count twice.
    await expect(checkout.message).toHaveText(checkout.texts.queuedPaid);
    expect(await desktop.outboxRows()).toHaveLength(1);
    expect(paidCents(venue)).toEqual([]);
    expect(kitchen(venue)).toEqual([]);
  });

  test('with a discount is queued as paid in full, under the id of its first try', async ({
    page,
    terminal,
    venue,
    desktop,
  }) => {
    const checkout = await openCheckout(terminal);
    await checkout.tap(pils, brezel);
    await checkout.grantPercent('10');
    venue.stop();
    // An outbox that stores the sale and reports a failure all the same.
    await page.evaluate(`{
      const { enqueue } = velmora.outbox;
      velmora.outbox.enqueue = async (sale) => {
        velmora.outbox.enqueue = enqueue;
        await enqueue(sale);
        throw new Error('Keine Antwort');
      };
    }`);
    await checkout.startPayment();
    await expect(checkout.message).toHaveText('Offline-Speichern fehlgeschlagen: Keine Antwort');
    // Queues the sale a second time, now with the real outbox. One row is expected, so the
    // repetition must be recognised as the sale already stored.
    await checkout.confirmButton.click();

    await expect(checkout.message).toHaveText(checkout.texts.queuedPaid);
    // 10 percent off 5.80 leaves 5.22, and that is recorded as paid.
    expect((await desktop.outboxRows()).map((row) => JSON.parse(row.payload))).toMatchObject([
      { discount: { type: 'PERCENT', percent: 10 }, payment: { amount: 5.22 } },
    ]);
  });

  test('is not queued after an answer, however bad', async ({ terminal, venue, desktop }) => {
    const checkout = await openCheckout(terminal);
    // An unreadable answer and a 503 both show that the server was reached. Unlike a lost
    // connection, neither may lead to queueing.
    venue.faults.unreadable('orders.create');
    venue.faults.status('orders.create', 503, { message: 'Wartung' });
    await checkout.tap(pils);
    await checkout.startPayment();
    await expectNoAnswer(checkout);
    await checkout.confirmButton.click();
    await expect(checkout.message).toHaveText('Wartung');

    // The pils stays in the sale, so the cashier can try again.
    await expect(checkout.lines).toHaveCount(1);
    expect(await desktop.outboxRows()).toEqual([]);
  });

  test('cannot be charged to a room without a connection', async ({ terminal, venue, desktop }) => {
    const checkout = await openCheckout(terminal, { venueId: VENUES.mixed.id });
    await checkout.tap(pils);
    await checkout.preparePayment('room');
    await checkout.payment.getByRole('button', { name: STAYS.room2.guestName }).click();
    await checkout.payment.getByRole('textbox').last().fill(STAYS.room2.guestName);
    venue.stop();
    await checkout.confirmButton.click();

    await expectNoAnswer(checkout);
    // A room charge does not go into the outbox, unlike the cash sales above.
    expect(await desktop.outboxRows()).toEqual([]);
  });
});

test.describe('a second terminal', () => {
  test('that pays first leaves this one with a refusal, not with a second payment', async ({
    terminal,
    secondTerminal,
    venue,
    desktop,
  }) => {
    venue.openOrder({ table: TABLES[2], items: [pils] });
    const [checkout, colleague] = await Promise.all([openCheckout(terminal), openCheckout(secondTerminal)]);
    await Promise.all([checkout.goToTable(TABLES[2]), colleague.goToTable(TABLES[2])]);
    // Our payment is held at the server while the colleague's goes through, so it is judged
    // against an order already paid.
    const ours = venue.faults.hold('payment.manual');
    await checkout.startPayment();
    await ours.reached;
    await colleague.pay('card');
    ours.release();

    await expect(checkout.title).toHaveText(checkout.texts.counter);
    await expect(checkout.payment).toBeHidden();
    await expect(checkout.message).toBeVisible();
    await expect(checkout.message).not.toHaveText(checkout.texts.paid);
    expect(venue.books.payments).toMatchObject([{ amountCents: 380, method: 'EXTERNAL_TERMINAL' }]);
    // Our payment was in cash and was refused, so the drawer has no reason to open.
    expect(await desktop.drawerOpenings()).toEqual([]);
  });

  test('that pays a part makes our part the last', async ({ terminal, venue, desktop }) => {
    const order = venue.openOrder({ table: TABLES[2], items: [pils] });
    const checkout = await openCheckout(terminal);
    await checkout.goToTable(TABLES[2]);
    await checkout.preparePayment('card', { part: '2' });
    // 1.80 is paid elsewhere after our part of 2.00 was prepared. Together they make 3.80, so our
    // part completes the order though it was entered as a partial one.
    venue.payOrder(order, { amountCents: 180 });
    await checkout.confirmButton.click();
    await checkout.closeReceipt();

    await expect(checkout.title).toHaveText(checkout.texts.counter);
    expect(kitchen(venue)).toEqual([pils.name]);
    expect(await desktop.receipts()).toHaveLength(1);
  });

  // An order paid elsewhere still has to be cooked, a cancelled one must not be.
  for (const [end, cooked] of [
    ['payOrder', [pils.name]],
    ['cancelOrder', []],
  ] as const) {
    test(`ends the sale here with ${end}; lines not yet booked stay at their table`, async ({
      page,
      terminal,
      venue,
    }) => {
      const order = venue.openOrder({ table: TABLES[2], items: [pils] });
      await page.clock.install();
      const checkout = await openCheckout(terminal);
      await checkout.goToTable(TABLES[2]);
      await checkout.tap(espresso);
      venue[end](order);
      await page.clock.fastForward(ORDER_POLL_MS);

      await expect(checkout.bookedItems).toHaveCount(0);
      await expect(checkout.title).toHaveText(TABLES[2].name);
      // Only the espresso at 2.50 is left; the pils went with the order that ended.
      await checkout.expectDue(2.5);
      await expect.poll(() => kitchen(venue)).toEqual(cooked);
      await expect(checkout.resendButton).toBeHidden();

      await checkout.action('fireToKitchen');
      await expect.poll(() => kitchen(venue)).toEqual([...cooked, espresso.name]);
      // The old order is closed, so the espresso opens a second one at the same table.
      expect(venue.books.orders[1]?.tableId).toBe(TABLES[2].id);
    });
  }

  test('that cancels the only item does not end the order', async ({ page, terminal, venue }) => {
    const order = venue.openOrder({ table: TABLES[2], items: [pils] });
    await page.clock.install();
    const checkout = await openCheckout(terminal);
    await checkout.goToTable(TABLES[2]);
    venue.cancelItem(order, order.items[0]?.id ?? '');
    await page.clock.fastForward(ORDER_POLL_MS);
    await expect(checkout.bookedItems).toHaveCount(0);

    await checkout.tap(espresso);
    await checkout.pay('card');
    // Still the one order with its old id: empty is not the same as closed, and the espresso was
    // added to it.
    expect(venue.books.orders).toMatchObject([{ id: order.id, status: 'PAID' }]);
  });
});

test('every sale that missed the kitchen is remembered, through a success and a reload', async ({
  page,
  terminal,
  venue,
}) => {
  const checkout = await openCheckout(terminal);
  // The first sale loses its kitchen call, the second gets an error, and the third goes through.
  // Its success must not wipe out the memory of the other two.
  venue.faults.drop('orders.fire');
  venue.faults.status('orders.fire', 500);
  for (const product of [pils, brezel, espresso]) {
    await checkout.tap(product);
    await checkout.pay('card');
  }
  expect(kitchen(venue)).toEqual([espresso.name]);
  await page.reload();
  await terminal.signIn();

  // One more lost call makes the first attempt to send again fail, and the button has to stay for
  // another.
  venue.faults.drop('orders.fire');
  await checkout.resendButton.click();
  await expect(checkout.message).toHaveText(checkout.texts.fireFailed);
  await checkout.resendButton.click();
  await expect(checkout.message).toHaveText(checkout.texts.paid);
  await expect(checkout.resendButton).toBeHidden();
  // Listed by order, not by time of sending. Each dish appears once, so the repeated attempts
  // doubled nothing.
  expect(kitchen(venue)).toEqual([pils.name, brezel.name, espresso.name]);
});
