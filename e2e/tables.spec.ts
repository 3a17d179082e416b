/*
 * Checks the operations on table orders from the terminal's dialogs through to the venue's books.
 * One long test plays an evening across four tables; then `OPERATIONS` generates two tests per
 * operation, one with a waiter who needs a manager's PIN and one with a manager whom a second
 * terminal follows. Both start from `seatGuests` at table 1 and compare the books, the tabs and,
 * for the waiter, the requests sent. The remaining tests cover orders at the counter, unbooked
 * lines on a change of table, and payment where a colleague opened the order.
 */
import type { Locator } from '@playwright/test';
import { TABLES } from '../demo/venue-server/seed/floorPlans';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { STAFF } from '../demo/venue-server/seed/world';
import type { RunningVenue } from '../demo/venue-server/startVenue';
import type { ActionId } from '../src/service/action-menu/ActionMenu';
import { type Checkout, openCheckout } from './support/checkout';
import { expect, test } from './support/fixtures';
import { approve, pinPad, productsOn, tapButton, tick, WRONG_PIN } from './support/tableService';

/**
 * Skipping this much at once is enough for a terminal to fetch the orders anew. The page needs its
 * clock installed before it opens, or its timers would not follow.
 */
const FEED_PAUSE_MS = 8000;

const { schnitzel, pils, espresso, riesling, brezel, cola, pommes } = PRODUCTS;

test('an evening at four tables leaves every item once in the books and in the kitchen', async ({
  page,
  terminal,
  venue,
}) => {
  // Triples the timeout, since all steps share one page and build on each other.
  test.slow();
  const checkout = await openCheckout(terminal);
  const dialog = page.getByRole('dialog');

  // Waits until the lines have gone and the checkout button is usable again, so that the next step
  // does not run into the sending.
  async function send() {
    await checkout.action('fireToKitchen');
    await expect(checkout.lines).toHaveCount(0);
    await expect(page.getByTestId('kasse-checkout')).toBeEnabled();
  }
  // For a waiter, whose request is first answered with the PIN pad. The pad is a dialog too and
  // `dialog` matches both, so `approve` has to see it closed before the last check can hold.
  async function submitWithApproval(name: string) {
    await tapButton(dialog, name);
    await approve(page);
    await expect(dialog).toBeHidden();
  }

  await test.step('order and send', async () => {
    await checkout.handOver(TABLES[1]);
    await checkout.action('guestCount');
    await tapButton(dialog, 'Ein Gast mehr');
    await tapButton(dialog, 'Speichern');
    await checkout.tap(schnitzel, pils, pils, brezel);
    await send();
    for (const [table, product] of [
      [TABLES[2], riesling],
      [TABLES[3], cola],
      [TABLES[4], pommes],
    ] as const) {
      await checkout.handOver(table);
      await checkout.tap(product);
      await send();
    }
    // Schnitzel 22,50, two Pils at 3,80 and a Brezel at 2,00 make 32,10.
    await expect(checkout.tab(TABLES[1])).toHaveText(/^T1 Anna Berger · in Arbeit 32,10\s€$/);
  });

  await test.step('add, with a note', async () => {
    await checkout.goToTable(TABLES[1]);
    await checkout.tap(espresso);
    await checkout.action('lineNote');
    await dialog.getByRole('textbox').fill('nach dem Essen');
    await tapButton(dialog, 'Speichern');
    await send();
    // The Espresso adds 2,50 to the 32,10.
    await checkout.expectDue(34.6);
  });

  await test.step('move two items to table 2, and merge table 3 into it', async () => {
    await checkout.action('moveTable');
    await tick(dialog, 'Pils', 'Brezel', 'Tisch T2');
    await submitWithApproval('Verschieben');
    // Both Pils move as one item: 34,60 less 7,60 and 2,00 leaves 25,00.
    await checkout.expectDue(25);

    await checkout.goToTable(TABLES[2]);
    await checkout.action('mergeTables');
    await tick(dialog, 'Tisch T3');
    await submitWithApproval('Zusammenlegen');
    // Riesling 6,50, the 9,60 moved over from table 1 and the Cola at 3,50. The order of the table
    // that is open takes in the other one.
    await checkout.expectDue(19.6);
    // Merging frees table 3, which the next step needs as an empty target.
    await expect(checkout.tab(TABLES[3])).toBeHidden();
  });

  await test.step('split off to the free table 3, and hand it over', async () => {
    await checkout.action('splitTable');
    await tick(dialog, 'Riesling');
    await dialog.getByRole('combobox').selectOption('Tisch T3');
    await submitWithApproval('Abtrennen');
    // Splitting off leaves the table for the counter, unlike moving and merging, after which the
    // terminal stayed where it was.
    await expect(checkout.title).toHaveText('Theke');

    await checkout.goToTable(TABLES[3]);
    await checkout.action('transferStaff');
    await dialog.getByRole('button', { name: STAFF.otherWaiter.name }).click();
    await submitWithApproval('Übergeben');
    await expect(checkout.tab(TABLES[3])).toContainText(STAFF.otherWaiter.name);
  });

  await test.step('cancel one item and one order', async () => {
    await checkout.goToTable(TABLES[2]);
    await tapButton(checkout.bookedItems.filter({ hasText: 'Brezel' }), 'Position stornieren');
    await dialog.getByRole('textbox').fill('Trocken');
    await tapButton(dialog, 'Position stornieren');
    // Two Pils and the Cola remain: 7,60 and 3,50.
    await checkout.expectDue(11.1);

    await checkout.goToTable(TABLES[4]);
    await checkout.action('cancelOrder');
    await dialog.getByRole('textbox').fill('Gäste sind gegangen');
    await submitWithApproval('Bestellung stornieren');
    await expect(checkout.title).toHaveText('Theke');
  });

  await test.step('pay', async () => {
    for (const table of [TABLES[1], TABLES[2], TABLES[3]]) {
      await checkout.goToTable(table);
      await checkout.pay('card');
    }
    // Paid, merged and cancelled orders have lost their tabs; the counter's remains.
    await expect(page.getByTestId(/^kasse-tab-/)).toHaveText([/Theke/]);
  });

  const { orders, payments } = venue.books;
  // The orders stand in the sequence in which they were opened. Table 3 appears twice, first with
  // the order merged away and last with the one split off. `productsOn` leaves out cancelled
  // items, so the Brezel is missing from table 2.
  expect(orders.map((order) => [order.tableId, order.status, productsOn(order)])).toEqual([
    [TABLES[1].id, 'PAID', ['schnitzel', 'espresso']],
    [TABLES[2].id, 'PAID', ['pils', 'cola']],
    [TABLES[3].id, 'MERGED', []],
    [TABLES[4].id, 'CANCELLED', []],
    [TABLES[3].id, 'PAID', ['riesling']],
  ]);
  // One tap on the button for another guest brought the count to 3.
  expect(orders[0]?.guestCount).toBe(3);
  // Here the cancelled items do appear, with their reasons. An item stands under the order that
  // holds it in the end, and the two taps on Pils are one item of quantity 2.
  expect(orders.flatMap(({ items }) => items)).toMatchObject([
    { productId: 'schnitzel', quantity: 1, status: 'SENT_TO_KDS' },
    { productId: 'espresso', quantity: 1, status: 'SENT_TO_KDS', note: 'nach dem Essen' },
    { productId: 'pils', quantity: 2, status: 'SENT_TO_KDS' },
    { productId: 'brezel', status: 'CANCELLED', cancelReason: 'Trocken' },
    { productId: 'cola', quantity: 1, status: 'SENT_TO_KDS' },
    { productId: 'pommes', status: 'CANCELLED', cancelReason: 'Gäste sind gegangen' },
    { productId: 'riesling', quantity: 1, status: 'SENT_TO_KDS' },
  ]);
  expect(payments.map(({ amountCents }) => amountCents)).toEqual([2500, 1110, 650]);
});

/** Ben serves 26,30 € at table 1 and 2,50 € at table 2. */
const seatGuests = (venue: RunningVenue) =>
  [
    venue.openOrder({ table: TABLES[1], items: [schnitzel, pils], status: 'SERVED' }),
    venue.openOrder({ table: TABLES[2], items: [espresso], status: 'SERVED' }),
  ] as const;

/**
 * Leaves out the counter's tab, which has another test id, so the expected texts name tables
 * alone.
 */
const tableTabs = ({ page }: Checkout) => page.getByTestId(/^kasse-tab-table-/);

/**
 * One operation as started from table 1 after `seatGuests`. `choose` fills in the dialog but does
 * not submit it, so that a test can submit the same choice several times.
 */
interface Operation {
  action: ActionId;
  route: Parameters<RunningVenue['requestsTo']>[0];
  choose(dialog: Locator): Promise<unknown>;
  submit: string;
  /** What the orders in the books hold afterwards, and what every terminal's tabs then say. */
  books: object[];
  tabs: RegExp[];
}

/**
 * `toMatchObject` ignores further properties but compares arrays by length and order, so
 * `holding(schnitzel)` also proves that the Pils has gone.
 */
const holding = (...products: { id: string }[]) => ({ items: products.map(({ id }) => ({ productId: id })) });

/**
 * Has a name of its own because later tests cancel orders too and reuse its route, input and
 * button.
 */
const CANCEL: Operation = {
  action: 'cancelOrder',
  route: 'operations.cancelOverride',
  // The spaces around the reason are deliberate input: the books are expected to hold it trimmed.
  choose: (dialog) => dialog.getByRole('textbox').fill(' Doppelt gebucht '),
  submit: 'Bestellung stornieren',
  books: [{ status: 'CANCELLED', cancelReason: 'Doppelt gebucht' }, { status: 'OPEN' }],
  tabs: [/^T2 .* 2,50/],
};

const OPERATIONS: Operation[] = [
  {
    action: 'transferStaff',
    route: 'orders.transfer',
    async choose(dialog) {
      await dialog.getByRole('button', { name: STAFF.cashier.name }).click();
      await dialog.getByRole('textbox').fill('Schichtwechsel');
    },
    submit: 'Übergeben',
    books: [{ servingStaffId: STAFF.cashier.id }, { servingStaffId: STAFF.otherWaiter.id }],
    tabs: [/^T1 Clara/, /^T2 Ben/],
  },
  {
    action: 'moveTable',
    route: 'operations.moveItems',
    choose: (dialog) => tick(dialog, 'Pils', 'Tisch T2'),
    submit: 'Verschieben',
    books: [holding(schnitzel), holding(espresso, pils)],
    tabs: [/^T1 .* 22,50/, /^T2 .* 6,30/],
  },
  {
    action: 'mergeTables',
    route: 'operations.merge',
    // Table 1 is open, so its order takes in the Espresso: 26,30 and 2,50 make 28,80, and table 2
    // loses its tab.
    choose: (dialog) => tick(dialog, 'Tisch T2'),
    submit: 'Zusammenlegen',
    books: [holding(schnitzel, pils, espresso), { status: 'MERGED' }],
    tabs: [/^T1 .* 28,80/],
  },
  {
    action: 'splitTable',
    route: 'operations.split',
    // Table 5 has no order yet, so the Pils gets a new one, the third in the books.
    async choose(dialog) {
      await tick(dialog, 'Pils');
      await dialog.getByRole('combobox').selectOption('Tisch T5');
    },
    submit: 'Abtrennen',
    books: [holding(schnitzel), holding(espresso), { tableId: TABLES[5].id, ...holding(pils) }],
    tabs: [/^T1 .* 22,50/, /^T2 .* 2,50/, /^T5 .* 3,80/],
  },
  CANCEL,
];

for (const { action, route, choose, submit, books, tabs } of OPERATIONS) {
  test(`${action}: a waiter needs the right PIN, and loses nothing on the way`, async ({ page, terminal, venue }) => {
    seatGuests(venue);
    // A copy, because the books change in place as the venue works; a mere reference would equal
    // itself whatever happened.
    const booksBefore = structuredClone(venue.books.orders);
    const checkout = await openCheckout(terminal);
    // The PIN pad opens as a second dialog, and `first` keeps to the one of the operation.
    const dialog = page.getByRole('dialog').first();
    await checkout.goToTable(TABLES[1]);
    await checkout.action(action);
    await choose(dialog);

    await tapButton(dialog, submit);
    await tapButton(pinPad(page), 'Abbrechen');
    await expect(dialog.getByRole('button', { name: submit, exact: true })).toBeEnabled();
    // An empty list asserts that no message is shown at all. The transfer alone says that an
    // approval is missing.
    await expect(checkout.message).toHaveText(action === 'transferStaff' ? [/Manager-Freigabe nötig/] : []);

    await tapButton(dialog, submit);
    await approve(page, WRONG_PIN);
    await expect(checkout.message).toContainText('Die Manager-PIN ist falsch.');
    expect(venue.books.orders).toEqual(booksBefore);

    // The choice is not entered again after the abandoned and the refused approval, so this also
    // proves that the dialog kept it.
    await tapButton(dialog, submit);
    await approve(page);
    await expect(dialog).toBeHidden();
    await expect(tableTabs(checkout)).toHaveText(tabs);
    expect(venue.books.orders).toMatchObject(books);

    // Three submits make five requests. Each starts without a PIN: the first ends at the closed
    // pad, the second is repeated with the wrong PIN, the third with the manager's. A PIN is thus
    // not carried over to the next submit, and the body otherwise stays the same.
    const [first, ...repeats] = venue.requestsTo(route).map(({ body }) => body);
    expect(first).not.toHaveProperty('managerPin');
    expect(repeats).toEqual([
      first,
      { ...first, managerPin: WRONG_PIN },
      first,
      { ...first, managerPin: STAFF.manager.pin },
    ]);
  });

  test(`${action}: a manager needs no PIN, and a second terminal follows`, async ({
    page,
    terminal,
    secondTerminal,
    venue,
  }) => {
    seatGuests(venue);
    await secondTerminal.page.clock.install();
    const [checkout, colleague] = await Promise.all([
      openCheckout(terminal, { staff: STAFF.manager }),
      openCheckout(secondTerminal),
    ]);
    // The second terminal has to show the state before the operation, or its tabs at the end would
    // not prove that it followed.
    await expect(tableTabs(colleague)).toHaveCount(2);

    const dialog = page.getByRole('dialog');
    await checkout.goToTable(TABLES[1]);
    await checkout.action(action);
    await choose(dialog);
    await tapButton(dialog, submit);
    // `dialog` would match a PIN pad as well, so this fails if the manager were asked for one.
    await expect(dialog).toBeHidden();
    expect(venue.books.orders).toMatchObject(books);

    await colleague.page.clock.fastForward(FEED_PAUSE_MS);
    await expect(tableTabs(colleague)).toHaveText(tabs);
  });
}

test('an operation whose order was paid meanwhile ends with the server’s message', async ({
  page,
  terminal,
  venue,
}) => {
  const [order] = seatGuests(venue);
  await page.clock.install();
  const checkout = await openCheckout(terminal, { staff: STAFF.manager });
  const dialog = page.getByRole('dialog');
  await checkout.goToTable(TABLES[1]);
  await checkout.action('cancelOrder');
  await CANCEL.choose(dialog);

  // Paid directly in the venue, without this terminal, while the cancellation is filled in but not
  // yet submitted.
  venue.payOrder(order);
  await page.clock.fastForward(FEED_PAUSE_MS);
  // The terminal has noticed the payment and gone to the counter, yet the dialog is still open for
  // the old order and can be submitted.
  await expect(checkout.title).toHaveText('Theke');
  await tapButton(dialog, CANCEL.submit);
  await expect(checkout.message).toHaveText('Aktion fehlgeschlagen: Die Bestellung ist bereits bezahlt.');
  await tapButton(dialog, 'Schließen');
  await expect(dialog).toBeHidden();
});

test.describe('an order at the counter', () => {
  // Opening the split of the bill books the line, and Escape then leaves an order without a table
  // and without a payment.
  async function openCounterOrder(checkout: Checkout) {
    await checkout.tap(cola);
    await checkout.page.getByTestId('kasse-split').click();
    await expect(checkout.page.getByRole('dialog')).toContainText('3,50');
    await checkout.page.keyboard.press('Escape');
    await expect(checkout.bookedItems).toHaveCount(1);
  }

  test('is gone once it is cancelled, also on an answer without a body', async ({ page, terminal, venue }) => {
    const checkout = await openCheckout(terminal, { staff: STAFF.manager });
    await openCounterOrder(checkout);
    // With `after`, the venue carries out the cancellation and then answers with an empty 204, as
    // the books below confirm.
    venue.faults.status(CANCEL.route, 204, { when: 'after' });
    await checkout.action('cancelOrder');
    await CANCEL.choose(page.getByRole('dialog'));
    await tapButton(page.getByRole('dialog'), CANCEL.submit);
    await expect(checkout.bookedItems).toHaveCount(0);

    // A new sale has to open a second order; had the terminal kept the cancelled one, the Pils
    // would land there.
    await checkout.tap(pils);
    await checkout.pay('card');
    expect(venue.books.orders).toMatchObject([{ status: 'CANCELLED' }, { status: 'PAID', ...holding(pils) }]);
  });

  test('is gone once it is merged into a table', async ({ page, terminal, venue }) => {
    seatGuests(venue);
    const checkout = await openCheckout(terminal, { staff: STAFF.manager });
    await openCounterOrder(checkout);
    await checkout.goToTable(TABLES[2]);
    await checkout.action('mergeTables');
    await tick(page.getByRole('dialog'), 'ohne Tisch');
    await tapButton(page.getByRole('dialog'), 'Zusammenlegen');
    // The Espresso at 2,50 and the Cola at 3,50.
    await checkout.expectDue(6);

    await checkout.tab().click();
    await checkout.expectDue(0);
    await page.getByTestId('kasse-table-actions').click();
    // The counter has no order any more, so there is nothing to cancel.
    await expect(page.getByTestId('kasse-action-cancelOrder')).toBeDisabled();
  });
});

test('a table that the tabs do not list gets one order, and is left once it is paid', async ({ terminal, venue }) => {
  const checkout = await openCheckout(terminal);
  await checkout.handOver(TABLES[11]);
  await checkout.tap(pils);
  // The first attempt to send fails and the button to resend appears. The second attempt must
  // continue the same order, since the books may hold just one in the end.
  venue.faults.status('orders.fire', 503);
  await checkout.action('fireToKitchen');
  await checkout.resendButton.click();
  await expect(checkout.resendButton).toBeHidden();

  await checkout.tap(brezel);
  await checkout.pay('card');
  await expect(checkout.title).toHaveText('Theke');
  // The Brezel was never sent by hand, so paying has to send it. The poll allows for books that
  // settle after the title has changed.
  await expect
    .poll(() => venue.books.orders)
    .toMatchObject([
      { tableId: TABLES[11].id, status: 'PAID', items: [{ status: 'SENT_TO_KDS' }, { status: 'SENT_TO_KDS' }] },
    ]);
});

test('lines go along to another table, stay or are discarded, as the waiter says', async ({
  page,
  terminal,
  venue,
}) => {
  seatGuests(venue);
  const checkout = await openCheckout(terminal);
  const dialog = page.getByRole('dialog', { name: 'Tisch wechseln' });
  await checkout.tap(cola, cola, brezel);

  await checkout.tab(TABLES[2]).click();
  // Counts pieces, not lines: two Colas and a Brezel.
  await expect(dialog).toContainText('Im Warenkorb liegen 3 Positionen. Auf „T2“');
  await tapButton(dialog, 'Abbrechen');
  await expect(checkout.title).toHaveText('Theke');

  await checkout.tab(TABLES[2]).click();
  await tapButton(dialog, 'Übernehmen');
  await expect(checkout.title).toHaveText('T2');
  // The lines taken along, 7,00 and 2,00, on top of the Espresso's 2,50.
  await checkout.expectDue(11.5);

  await checkout.tab().click();
  await expect(dialog).toContainText('Auf „Theke“');
  await tapButton(dialog, 'Verwerfen');
  await expect(checkout.title).toHaveText('Theke');
  await checkout.expectDue(0);
  // Neither taking lines along nor discarding them books anything.
  expect(venue.books.orders.map(productsOn)).toEqual([['schnitzel', 'pils'], ['espresso']]);
});

test.describe('where only the opener may cash', () => {
  test.use({ venueOptions: { cashingMode: 'OPENER_ONLY' } });

  test('a colleague’s table is marked beforehand and paid with a manager’s PIN', async ({ page, terminal, venue }) => {
    const [order] = seatGuests(venue);
    venue.openOrder({ table: TABLES[3], items: [cola], by: STAFF.teammate });
    const checkout = await openCheckout(terminal);
    const hint = page.getByTestId('kasse-cashing-hint');

    await checkout.goToTable(TABLES[3]);
    // The teammate's order raises no hint and is paid without a PIN, in contrast to the one at
    // table 1.
    await expect(hint).toBeHidden();
    await checkout.pay('card');

    await checkout.goToTable(TABLES[1]);
    await expect(hint).toHaveAttribute('data-reason', 'NOT_OPENER');
    await checkout.startPayment('card');
    await expect(pinPad(page)).toBeVisible();
    // Closes the pad but not the payment, which reports the missing approval and can be confirmed
    // again.
    await page.keyboard.press('Escape');
    await expect(checkout.payment.getByRole('alert')).toHaveText('Dafür ist eine Manager-Freigabe nötig.');

    await checkout.confirmButton.click();
    await approve(page, WRONG_PIN);
    await expect(checkout.payment.getByRole('alert')).toHaveText('Die Manager-PIN ist falsch.');

    await checkout.confirmButton.click();
    // The digits go to whatever has the focus, so the pad has to be open before they are typed.
    await expect(pinPad(page)).toBeVisible();
    await page.keyboard.type(STAFF.manager.pin);
    await checkout.closeReceipt();
    // The abandoned and the refused attempt left no payment: there is the Cola at 3,50 and the
    // order at table 1 with 26,30.
    expect(venue.books.payments).toMatchObject([{ amountCents: 350 }, { orderId: order.id, amountCents: 2630 }]);
  });
});
