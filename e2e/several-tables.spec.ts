// One waiter goes between tables, counter and modules without waiting for the server. Nothing gets lost on the way.

import { TABLES } from '../demo/venue-server/seed/floorPlans';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { STAFF } from '../demo/venue-server/seed/world';
import type { Order } from '../demo/venue-server/state';
import { type Checkout, openCheckout } from './support/checkout';
import { expect, test } from './support/fixtures';
import { Floor } from './support/floor';
import { SplitBill } from './support/otherPayments';
import { chooseModule } from './support/rail';
import { afterSomePolls, productsOn, statuses, tapButton, tick } from './support/tableService';
import { Terminal } from './support/terminal';
import { textsOf } from './support/texts';

const { wurstsalat, pils, brezel, espresso } = PRODUCTS;
/**
 * The terminal runs in German here, so expected error messages are taken from the same texts.
 */
const { errors } = textsOf('de');

/** Splits the dishes off without naming a table. */
async function splitOff(checkout: Checkout, ...names: string[]) {
  // Needs an order the server already knows, as in the callers, which pay a part or open a table
  // with an order first. Waiting for the dialog to close means the new order can be read from the
  // books right after the call.
  await checkout.action('splitTable');
  const dialog = checkout.page.getByRole('dialog');
  await tick(dialog, ...names);
  await tapButton(dialog, 'Abtrennen');
  await expect(dialog).toBeHidden();
}

// Installed before the terminal is opened, so that its timers run on a clock the tests can push
// forward instead of waiting for polls and timeouts.
test.beforeEach(({ page }) => page.clock.install());

test('an order split off at the counter has a tab, also after a reload, is paid there and cooked', async ({
  page,
  terminal,
  venue,
}) => {
  const checkout = await openCheckout(terminal, { staff: STAFF.manager });
  await checkout.tap(wurstsalat, pils);
  // Paying a part puts the order on the server, which the split needs. Of 12,50 € and 3,80 €, 1 €
  // is paid; once the pils is split off, 12,50 − 1 = 11,50 € are due at the counter.
  await checkout.pay('card', { part: '1' });
  await splitOff(checkout, pils.name);
  const child = venue.books.orders[1] as Order;
  await expect(checkout.tab(child)).toContainText('3,80 €');

  await page.reload();
  await terminal.signIn(STAFF.manager);
  await checkout.expectDue(11.5);
  // The split-off order has no table, so its tab is the way back to it after the reload.
  await checkout.goToTable(child);
  await checkout.pay('card');
  await expect(checkout.tab(child)).toBeHidden();
  expect(statuses(child)).toEqual(['SENT_TO_KDS']);
});

test.describe('a dish that was booked and not sent is cooked when the guests pay by phone', () => {
  // The const assertion keeps each operation a literal type, which action() and the comparisons
  // below can be checked against.
  for (const [operation, submit] of [
    ['moveTable', 'Verschieben'],
    ['mergeTables', 'Zusammenlegen'],
    ['splitTable', 'Abtrennen'],
  ] as const) {
    test(`after ${operation}`, async ({ page, terminal, venue }) => {
      // The pils is SERVED from the start, so a PENDING status can only come from the dish rung up
      // later.
      const own = venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
      const other = venue.openOrder({ table: TABLES[3], items: [pils], status: 'SERVED' });
      const checkout = await openCheckout(terminal, { staff: STAFF.manager });
      const split = new SplitBill(page);
      await checkout.goToTable(TABLES[2]);
      await checkout.tap(wurstsalat);
      // Opening the split bill books the dish that was tapped, and closing it again sends nothing.
      // That yields a dish on the order that the kitchen does not know of.
      await split.open('splitTabItems');
      await split.close();
      // A merge is started from the table that receives: table 2 is drawn into table 3, so in all
      // three cases the dish leaves its first order.
      if (operation === 'mergeTables') await checkout.goToTable(TABLES[3]);

      await checkout.action(operation);
      const dialog = page.getByRole('dialog');
      // A merge takes the whole order and has no dishes to tick; a split names no target table.
      if (operation !== 'mergeTables') await tick(dialog, wurstsalat.name);
      if (operation !== 'splitTable') {
        await tick(dialog, `Tisch ${operation === 'moveTable' ? TABLES[3].name : TABLES[2].name}`);
      }
      await tapButton(dialog, submit);
      await expect(dialog).toBeHidden();
      // Leaves the checkout, so the dish has to be sent without its screen being open.
      await chooseModule(page, 'kds');

      // The two seeded orders come first in the books, so the one made by the split is at index 2.
      const heir = operation === 'splitTable' ? (venue.books.orders[2] as Order) : other;
      expect(productsOn(heir)).toContain(wurstsalat.id);
      // Pays on the server without the terminal, which learns of it only by polling.
      venue.payOrder(heir);
      await afterSomePolls(page, () => expect(statuses(heir)).not.toContain('PENDING'));
      expect(statuses(own)).not.toContain('PENDING');
    });
  }

  test('after a sending that failed, with nobody at the resend button', async ({ page, terminal, venue }) => {
    const order = venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
    const checkout = await openCheckout(terminal);
    await checkout.goToTable(TABLES[2]);
    // The booking goes through and the sending fails, so the brezel is on the order as PENDING.
    venue.faults.drop('orders.fire');
    await checkout.tap(brezel);
    await checkout.action('fireToKitchen');
    await expect(checkout.resendButton).toBeVisible();
    await page.reload();
    await terminal.signIn();
    // Two hours on, the debt to the kitchen must still be remembered, although the page was
    // reloaded in between.
    await page.clock.fastForward('02:00:00');
    venue.payOrder(order);
    await afterSomePolls(page, () => expect(statuses(order)).toEqual(['SERVED', 'SENT_TO_KDS']));
    await expect(checkout.resendButton).toBeHidden();
  });

  test('after a booking whose answer was lost', async ({ page, terminal, venue }) => {
    const order = venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
    const checkout = await openCheckout(terminal);
    await checkout.goToTable(TABLES[2]);
    // Dropped after the server has done its work: the brezel is booked, but the terminal sees a
    // failure.
    venue.faults.drop('orders.addItems', { when: 'after' });
    await checkout.tap(brezel);
    await checkout.action('fireToKitchen');
    // The pils and one brezel. A blind second attempt at booking would make it three.
    await expect(checkout.bookedItems).toHaveCount(2);
    await chooseModule(page, 'tische');
    venue.payOrder(order);
    await afterSomePolls(page, () => expect(statuses(order)).toEqual(['SERVED', 'SENT_TO_KDS']));
  });
});

test.describe('what was asked for before the checkout is left', () => {
  for (const slow of ['orders.details', 'orders.fire'] as const) {
    test(`is done at its own table while ${slow} takes its time`, async ({ page, terminal, venue }) => {
      const order = venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
      const checkout = await openCheckout(terminal);
      await checkout.goToTable(TABLES[2]);
      // Placed before the taps that trigger the request; otherwise it could slip through before
      // the hold exists.
      const answer = venue.faults.hold(slow, { lasting: true });
      if (slow === 'orders.fire') {
        await checkout.tap(espresso);
        await checkout.action('fireToKitchen');
      } else {
        // Going to the counter and back makes the terminal read the table's order again, and that
        // reading is what hangs.
        await checkout.tab().click();
        await checkout.tab(TABLES[2]).click();
      }
      await answer.reached;
      // Rung up while the earlier request is still open, so booking and sending have to queue
      // behind it and go on after the checkout is left.
      await checkout.tap(brezel);
      await checkout.action('fireToKitchen');
      await chooseModule(page, 'tische');
      await expect(checkout.grid).toBeHidden();
      answer.release();

      // slice(1) leaves out the pils that was there before. The next check makes sure the brezel
      // arrived at all.
      await expect.poll(() => statuses(order)?.slice(1)).not.toContain('PENDING');
      await expect.poll(() => productsOn(order)).toContain(brezel.id);
      await chooseModule(page, 'kasse');
      // Once everything is done, the table is let go of and the checkout comes back at an empty
      // counter.
      await expect(checkout.title).toHaveText(checkout.texts.counter);
      await expect(checkout.lines).toHaveCount(0);
    });
  }

  // With "after" the server has the brezel and only the answer is missing; with "before" it never
  // got the request. The terminal cannot tell the two apart by the failure, yet both must end with
  // one brezel.
  for (const when of ['after', 'before'] as const) {
    test(`is done once for a dish that "Teilen" is still booking, dropped ${when} it was booked`, async ({
      page,
      terminal,
      venue,
    }) => {
      const order = venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
      const checkout = await openCheckout(terminal);
      await checkout.goToTable(TABLES[2]);
      // Keeps the order from being read, so "Teilen" and the sending are both asked for while the
      // terminal is still waiting.
      const first = venue.faults.hold('orders.details', { lasting: true });
      await checkout.tab().click();
      await checkout.tab(TABLES[2]).click();
      await checkout.tap(brezel);
      venue.faults.drop('orders.addItems', { when });
      await page.getByTestId('kasse-split').click();
      await checkout.action('fireToKitchen');
      await chooseModule(page, 'tische');
      first.release();
      // The exact list also counts: a second brezel would add a third status.
      await expect.poll(() => statuses(order)).toEqual(['SERVED', 'SENT_TO_KDS']);
    });
  }

  test('is still on the bill of its table when it failed, with the reason', async ({ page, terminal, venue }) => {
    venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
    const checkout = await openCheckout(terminal);
    await checkout.goToTable(TABLES[2]);
    const booking = venue.faults.hold('orders.addItems');
    await checkout.tap(brezel);
    await checkout.action('fireToKitchen');
    // The request must be under way before the clock jumps, so that its time limit is already
    // running.
    await booking.reached;
    await chooseModule(page, 'tische');
    await expect(checkout.grid).toBeHidden();
    // The held booking is not released; ten seconds on the page's clock let it run into its time
    // limit.
    await page.clock.fastForward(10_000);
    await chooseModule(page, 'kasse');
    // Unlike after a success, the checkout stays with the table, because the line still has to be
    // booked there.
    await expect(checkout.title).toHaveText(TABLES[2].name);
    await expect(checkout.message).toContainText('Zeitüberschreitung');
    await expect(checkout.lines).toHaveCount(1);
  });
});

test('a dish moved on while it is being sent is cooked where it is now', async ({ page, terminal, venue }) => {
  venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
  const other = venue.openOrder({ table: TABLES[3], items: [pils], status: 'SERVED' });
  const checkout = await openCheckout(terminal, { staff: STAFF.manager });
  await checkout.goToTable(TABLES[2]);
  const sending = venue.faults.hold('orders.fire');
  await checkout.tap(brezel);
  await checkout.action('fireToKitchen');
  // The move has to happen between the request for sending and its answer, hence the wait here and
  // the release after the dialog has closed.
  await sending.reached;
  const floor = new Floor(page);
  await floor.enter();
  await floor.show(TABLES[2]);
  await floor.action(TABLES[2], 'moveTable');
  const dialog = page.getByRole('dialog');
  await tick(dialog, brezel.name, `Tisch ${TABLES[3].name}`);
  await tapButton(dialog, 'Verschieben');
  await expect(dialog).toBeHidden();
  sending.release();
  // The dish now belongs to the other order, so a sending bound to the first table's order would
  // leave it PENDING.
  await expect.poll(() => statuses(other)).toEqual(['SERVED', 'SENT_TO_KDS']);
});

test('a dish booked when the page is reloaded is still owed to the kitchen', async ({ page, terminal, venue }) => {
  const order = venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
  const checkout = await openCheckout(terminal);
  await checkout.goToTable(TABLES[2]);
  // Held after the work is done: when it is reached, the brezel is booked but the page has not
  // heard of it, and the reload throws the answer away.
  const booking = venue.faults.hold('orders.addItems', { when: 'after' });
  await checkout.tap(brezel);
  await checkout.action('fireToKitchen');
  await booking.reached;
  await page.reload();
  await terminal.signIn();
  // The button can only show if what is owed to the kitchen was stored before the booking was
  // answered.
  await checkout.resendButton.click();
  await expect.poll(() => statuses(order)).toEqual(['SERVED', 'SENT_TO_KDS']);
});

test.describe('an order at the counter', () => {
  test('can be sent to the kitchen once it is merged into a table', async ({ page, terminal, venue }) => {
    const order = venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
    const checkout = await openCheckout(terminal, { staff: STAFF.manager });
    await checkout.tap(wurstsalat);
    // Turns the counter's lines into an order on the server, the second one in the books, which
    // the merge can then offer by its number.
    await checkout.pay('card', { part: '1' });
    await checkout.goToTable(TABLES[2]);
    await checkout.action('mergeTables');
    const dialog = page.getByRole('dialog');
    await tick(dialog, `Bestellung ${venue.books.orders[1]?.orderNumber}`);
    await tapButton(dialog, 'Zusammenlegen');
    await checkout.resendButton.click();
    await expect.poll(() => statuses(order)).toEqual(['SERVED', 'SENT_TO_KDS']);
  });

  test('is not let go of by a tap on its tab while it is only being made', async ({ page, terminal, venue }) => {
    const checkout = await openCheckout(terminal);
    // The order exists on the server, but the terminal does not yet know its id.
    const creation = venue.faults.hold('orders.create', { when: 'after' });
    await checkout.tap(brezel, wurstsalat);
    await page.getByTestId('kasse-split').click();
    await creation.reached;
    // Once an order exists, this tap puts it aside and shows an empty counter. During the creation
    // it must not, or both lines would be lost from view.
    await checkout.tab().click();
    creation.release();
    await expect(checkout.bookedItems).toHaveCount(2);
  });

  test('gets nothing of what was rung up beside another one that ends', async ({ page, terminal, venue }) => {
    const checkout = await openCheckout(terminal, { staff: STAFF.manager });
    await checkout.tap(wurstsalat, pils);
    await checkout.pay('card', { part: '1' });
    await splitOff(checkout, pils.name);
    const [parent, child] = venue.books.orders as [Order, Order];
    await checkout.goToTable(child);
    // Not booked yet when the split-off order ends, so the line is left without an order of its
    // own.
    await checkout.tap(brezel);
    venue.payOrder(child);
    // The short timeout makes each failed look end soon, instead of waiting out the default before
    // the next poll.
    await afterSomePolls(page, () => expect(checkout.tab(child)).toBeHidden({ timeout: 100 }));
    await checkout.pay('card');
    // The parent order is still open at the counter, so the leftover brezel could easily have
    // ended up on it.
    expect(productsOn(parent)).toEqual([wurstsalat.id]);
  });
});

test('a table reopened from the floor while its first dishes are being sent gets no second order', async ({
  page,
  terminal,
  venue,
}) => {
  const checkout = await openCheckout(terminal);
  await checkout.handOver(TABLES[2]);
  // Both holds are set before the first tap, so the creation and the sending can be stopped one
  // after the other.
  const creation = venue.faults.hold('orders.create');
  const sending = venue.faults.hold('orders.fire');
  await checkout.tap(pils);
  await checkout.action('fireToKitchen');
  await creation.reached;
  const floor = new Floor(page);
  await floor.enter();
  await floor.show(TABLES[2]);
  // The floor was opened while the table had no order yet. Now the order is made, and the table is
  // tapped while its first sending still hangs.
  creation.release();
  await sending.reached;
  await floor.table(TABLES[2]).click();
  await expect(checkout.title).toHaveText(TABLES[2].name);
  await checkout.tap(brezel);
  await checkout.action('fireToKitchen');
  sending.release();
  // One inner list means one order. A second order for the same table would show up as a list of
  // its own.
  await expect.poll(() => venue.books.orders.map(productsOn)).toEqual([[pils.id, brezel.id]]);
});

test('a table opened while another’s dishes are being sent shows at once', async ({ terminal, venue }) => {
  venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
  const other = venue.openOrder({ table: TABLES[3], items: [wurstsalat], status: 'SERVED' });
  const checkout = await openCheckout(terminal);
  await checkout.goToTable(TABLES[2]);
  const sending = venue.faults.hold('orders.fire');
  await checkout.tap(brezel);
  await checkout.action('fireToKitchen');
  await sending.reached;
  await checkout.handOver(TABLES[3]);
  // Checked before the release, so the other table may not wait for the first one's sending. The
  // 12,50 € due are its own wurstsalat.
  await expect(checkout.title).toHaveText(TABLES[3].name);
  await checkout.expectDue(12.5);
  await checkout.tap(espresso);
  await checkout.action('fireToKitchen');
  // Both sendings are now asked for; the second table's must follow once the first is let through.
  sending.release();
  await expect.poll(() => statuses(other)).toEqual(['SERVED', 'SENT_TO_KDS']);
});

test('a table keeps the lines that are not yet booked when its order is split', async ({ terminal, venue }) => {
  venue.openOrder({ table: TABLES[2], items: [pils, wurstsalat], status: 'SERVED' });
  const checkout = await openCheckout(terminal, { staff: STAFF.manager });
  await checkout.goToTable(TABLES[2]);
  await checkout.tap(brezel);
  await splitOff(checkout, pils.name);
  await expect(checkout.title).toHaveText(TABLES[2].name);
  // The brezel was not booked and is still a line here, while the pils has gone to the new order
  // and the wurstsalat stays booked.
  await expect(checkout.lines).toHaveCount(1);
});

test('a guest count belongs to its table, and goes along with the lines', async ({ page, terminal, venue }) => {
  const checkout = await openCheckout(terminal);
  const guests = page.getByRole('dialog').locator('output');
  // Raises the count by the given number of taps from whatever the dialog shows, then confirms
  // with its last button.
  const add = async (count: number) => {
    await checkout.action('guestCount');
    for (let i = 0; i < count; i++) await page.getByRole('button', { name: checkout.texts.guestsMore }).click();
    await page.getByRole('dialog').getByRole('button').last().click();
  };
  await checkout.handOver(TABLES[11]);
  // The count starts at 2, so this table has 8 guests. The next one gets 3, which move to table 2
  // together with the pils.
  await add(6);
  await checkout.handOver(TABLES[4]);
  await add(1);
  await checkout.tap(pils);
  await checkout.handOver(TABLES[2]);
  // Keeps the lines when changing tables, and the guest count has to go with them.
  await tapButton(page.getByRole('dialog'), checkout.texts.switchKeep);
  await checkout.action('fireToKitchen');
  await expect(checkout.bookedItems).toHaveCount(1);
  await checkout.action('guestCount');
  await expect(guests).toHaveText('3');
  await page.keyboard.press('Escape');

  for (const table of [TABLES[4], TABLES[11]]) {
    await checkout.handOver(table);
    await checkout.tap(pils);
    await checkout.action('fireToKitchen');
    await expect(checkout.bookedItems).toHaveCount(1);
  }
  // In the order the orders were made. TABLES[4] is back at 2 because its 3 went along with the
  // pils; TABLES[11] still has its 8, though nothing had been ordered there.
  expect(venue.books.orders.map(({ tableId, guestCount }) => [tableId, guestCount])).toEqual([
    [TABLES[2].id, 3],
    [TABLES[4].id, 2],
    [TABLES[11].id, 8],
  ]);
});

test('a second window of the browser leaves the first one’s orders alone', async ({
  page,
  terminal,
  venue,
  context,
}) => {
  const checkout = await openCheckout(terminal);
  // A page of the same context shares local storage with the first, so each window could overwrite
  // what the other has stored.
  const second = new Terminal(await context.newPage(), venue);
  const other = await openCheckout(second);
  await page.bringToFront();
  // Leaves the first window with a paid pils the kitchen has not got, and below with a wurstsalat
  // of which 10 of 12,50 € are paid.
  venue.faults.drop('orders.fire');
  await checkout.tap(pils);
  await checkout.pay('card');
  await expect(checkout.resendButton).toBeVisible();
  await checkout.tap(wurstsalat);
  await checkout.pay('card', { part: '10' });

  await second.page.bringToFront();
  await other.tap(brezel);
  await other.pay('card');
  await second.signOut();

  // Also one that is opened while the first has an order at its counter.
  await second.page.reload();
  await second.signIn();
  await expect(other.tab(venue.books.orders[1])).toBeVisible();
  // Moves to an empty counter, so the brezel does not go onto the first window's open order.
  await other.tab().click();
  await other.tap(brezel);
  await other.pay('card');
  await page.bringToFront();
  await page.reload();
  await terminal.signIn();
  // 12,50 − 10 = 2,50 €: the first window finds its own order again after the reload, and the pils
  // is still its to resend.
  await checkout.expectDue(2.5);
  await checkout.resendButton.click();
  await expect.poll(() => statuses(venue.books.orders[0])).toEqual(['SENT_TO_KDS']);
});

test('a dish whose booking got no answer, and which was then moved from the floor, is not booked again', async ({
  page,
  terminal,
  venue,
}) => {
  const own = venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
  const other = venue.openOrder({ table: TABLES[3], items: [pils], status: 'SERVED' });
  const checkout = await openCheckout(terminal, { staff: STAFF.manager });
  await checkout.goToTable(TABLES[2]);
  venue.faults.drop('orders.addItems', { when: 'after' });
  // The brezel is booked, but neither the booking's answer nor a look at the order tells the
  // terminal so. The line stays open with an error.
  const unread = venue.faults.drop('orders.details', { lasting: true });
  await checkout.tap(brezel);
  await checkout.action('fireToKitchen');
  await expect(checkout.message).toHaveText(errors.ConnectException);

  const floor = new Floor(page);
  await floor.enter();
  // Let go before the table is shown, because the move dialog has to list the brezel from the
  // server's order.
  unread.release();
  await floor.show(TABLES[2]);
  await floor.action(TABLES[2], 'moveTable');
  const dialog = page.getByRole('dialog');
  await tick(dialog, brezel.name, `Tisch ${TABLES[3].name}`);
  await tapButton(dialog, 'Verschieben');
  await expect(dialog).toBeHidden();

  await chooseModule(page, 'kasse');
  // The move settles the doubt: the line is dropped from the checkout instead of being booked a
  // second time.
  await expect(checkout.lines).toHaveCount(0);
  await checkout.goToTable(TABLES[3]);
  // 3,80 € for the pils and 2 € for one brezel; a second booking would raise the sum.
  await checkout.expectDue(5.8);
  expect([productsOn(own), productsOn(other)]).toEqual([[pils.id], [pils.id, brezel.id]]);
  await checkout.resendButton.click();
  await expect.poll(() => statuses(other)).toEqual(['SERVED', 'SENT_TO_KDS']);
});

test('the next operator neither reads the last one’s messages nor gives up her own discount', async ({
  terminal,
  venue,
}) => {
  venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
  const checkout = await openCheckout(terminal);
  await checkout.goToTable(TABLES[2]);
  const booking = venue.faults.hold('orders.addItems');
  // The booking will succeed and the sending after it will fail, at a time when the waiter has
  // already left.
  venue.faults.status('orders.fire', 503);
  await checkout.tap(brezel);
  await checkout.action('fireToKitchen');
  await booking.reached;
  await terminal.signOut();
  await terminal.signIn(STAFF.cashier);
  await checkout.tap(wurstsalat);
  await checkout.grantPercent('10');
  // 12,50 € less 10 percent. The brezel of the last operator's table is not part of it.
  await checkout.expectDue(11.25);
  booking.release();
  // Shows that the late failure has come in, so the two checks that follow do not pass merely by
  // being early.
  await expect(checkout.resendButton).toBeVisible();
  await checkout.expectDue(11.25);
  await expect(checkout.message).toBeHidden();
});
