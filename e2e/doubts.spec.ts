// What the terminal does not know, it does not claim: of payments, of what is open, and of the kitchen.

import type { Page } from '@playwright/test';
import { TABLES } from '../demo/venue-server/seed/floorPlans';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { STAFF } from '../demo/venue-server/seed/world';
import type { RunningVenue } from '../demo/venue-server/startVenue';
import type { Order } from '../demo/venue-server/state';
import { expectAccessible } from './support/axe';
import { type Checkout, openCheckout } from './support/checkout';
import { expect, test } from './support/hosts';
import { buttonIn, SplitBill } from './support/otherPayments';
import { chooseModule } from './support/rail';
import { afterSomePolls, approve, statuses, tapBeside, tapButton, tick, WRONG_PIN } from './support/tableService';
import { textsOf } from './support/texts';

const { wurstsalat, pils, brezel } = PRODUCTS;
const { errors } = textsOf('de');

const cardTile = ({ payment, texts }: Checkout) => payment.getByRole('button', { name: texts.method.card });

const storedKeys = (page: Page) =>
  page.evaluate(() => Object.keys(localStorage).filter((key) => key.startsWith('pos.checkout.')));

test.beforeEach(async ({ page, desktop }) => {
  await desktop.install();
  await page.clock.install();
});

test.describe('a payment answered 5xx', () => {
  test('that was recorded stays as it was sent, and is repeated', async ({ page, terminal, venue, desktop }) => {
    const checkout = await openCheckout(terminal);
    venue.faults.status('payment.manual', 502, { when: 'after' });
    await checkout.tap(wurstsalat);
    await checkout.startPayment('cash', { part: '10', tip: '1' });
    await expect(checkout.message).toHaveText('Störung 502');
    await afterSomePolls(page, () => expect(venue.requestsTo('payment.splitStatus').length).toBeGreaterThan(4));

    await checkout.expectDue(2.5);
    await expect(checkout.payment.locator('header')).toContainText('11,00 €');
    await expectAccessible(page, 'a payment in doubt');
    await checkout.confirmButton.click();
    await expect(checkout.receipt).toContainText('Noch offen: 2,50 €');
    expect(venue.books.payments).toMatchObject([{ amountCents: 1000, tipCents: 100 }]);
    expect(await desktop.drawerOpenings()).toHaveLength(1);
  });

  test('that was not recorded is freed by the terminal’s own reading', async ({ page, terminal, venue }) => {
    const checkout = await openCheckout(terminal);
    venue.faults.status('payment.manual', 503);
    await checkout.tap(wurstsalat);
    await checkout.startPayment();
    await expect(cardTile(checkout)).toBeDisabled();

    await afterSomePolls(page, () => expect(cardTile(checkout)).toBeEnabled({ timeout: 100 }));
    await cardTile(checkout).click();
    await checkout.confirmButton.click();
    await checkout.closeReceipt();
    expect(venue.books.payments).toMatchObject([{ amountCents: 1250, method: 'EXTERNAL_TERMINAL' }]);
  });

  test('keeps its amount, tip and method when it is freed in a later opening', async ({ page, terminal, venue }) => {
    const checkout = await openCheckout(terminal);
    venue.faults.status('payment.manual', 502);
    await checkout.tap(wurstsalat);
    await checkout.startPayment('card', { part: '5', tip: '1' });
    await checkout.cancelPayment();
    await page.getByTestId('kasse-paytile-CASH').click();
    await page.getByTestId('kasse-checkout').click();
    await expect(cardTile(checkout)).toBeDisabled();

    await afterSomePolls(page, () => expect(cardTile(checkout)).toBeEnabled({ timeout: 100 }));
    await expect(checkout.payment.locator('header')).toContainText('6,00 €');
    await checkout.confirmButton.click();
    await checkout.closeReceipt();
    expect(venue.books.payments).toMatchObject([{ amountCents: 500, tipCents: 100, method: 'EXTERNAL_TERMINAL' }]);
  });

  test('in the split screen is freed although a colleague had paid a part before it', async ({
    page,
    terminal,
    venue,
  }) => {
    const order = venue.openOrder({ table: TABLES[2], items: [wurstsalat] });
    const checkout = await openCheckout(terminal);
    const split = new SplitBill(page);
    await checkout.goToTable(TABLES[2]);
    await split.open('splitTabEven');
    await split.expectOpen(12.5);
    venue.payOrder(order, { amountCents: 200 });
    const due = checkout.panel.locator('.order-due dd');
    await afterSomePolls(page, () => expect(due).toHaveText('10,50 €', { timeout: 100 }));

    venue.faults.status('payment.manual', 503);
    await split.chargeButton(6.25).click();
    await expect(split.dialog.getByRole('alert')).toBeVisible();
    await afterSomePolls(page, () => expect(buttonIn(split.dialog, 'Freier Betrag')).toBeEnabled({ timeout: 100 }));
  });
});

test.describe('a table with a payment in doubt', () => {
  test('is not cancelled, and ends with the refusal when the guest has paid elsewhere', async ({
    page,
    terminal,
    venue,
    desktop,
  }) => {
    const order = venue.openOrder({ table: TABLES[2], items: [pils] });
    const checkout = await openCheckout(terminal, { staff: STAFF.manager });
    await checkout.goToTable(TABLES[2]);
    venue.faults.drop('payment.manual');
    await checkout.startPayment();
    await checkout.cancelPayment();

    await checkout.action('cancelOrder');
    const dialog = page.getByRole('dialog');
    await dialog.getByRole('textbox').fill('Gegangen');
    await tapButton(dialog, 'Bestellung stornieren');
    await expect(dialog.getByRole('alert')).toContainText(checkout.texts.paymentRetry);
    await tapButton(dialog, 'Schließen');

    venue.payOrder(order);
    await afterSomePolls(page, () => expect(statuses(order)).toEqual(['SENT_TO_KDS']));
    await expect(checkout.title).toHaveText(TABLES[2].name);
    await checkout.repeatPayment();
    await expect(checkout.title).toHaveText(checkout.texts.counter);
    await expect(checkout.message).toHaveText('Die Bestellung ist bereits bezahlt.');
    expect(await desktop.drawerOpenings()).toEqual([]);
  });

  test('is cooked while another module is open, and keeps its tab for the repetition', async ({
    page,
    terminal,
    venue,
    desktop,
  }) => {
    const order = venue.openOrder({ table: TABLES[2], items: [pils] });
    const checkout = await openCheckout(terminal);
    await checkout.goToTable(TABLES[2]);
    venue.faults.drop('payment.manual');
    await checkout.startPayment();
    await checkout.cancelPayment();
    await chooseModule(page, 'tische');
    await expect(checkout.grid).toBeHidden();

    // The lost request arrives after all.
    const key = String(venue.requestsTo('payment.manual')[0]?.body.requestKey);
    venue.payOrder(order, { method: 'CASH' }).request = { key, orderId: order.id };
    venue.faults.drop('orders.fire');
    await afterSomePolls(page, () => expect(statuses(order)).toEqual(['SENT_TO_KDS']));

    await chooseModule(page, 'kasse');
    await checkout.goToTable(TABLES[2]);
    await expect(checkout.message).toHaveText(checkout.texts.paymentRetry);
    await checkout.repeatPayment();
    await checkout.closeReceipt();
    await expect(checkout.tab(TABLES[2])).toBeHidden();
    expect(venue.books.payments).toHaveLength(1);
    expect(await desktop.receipts()).toHaveLength(1);
  });
});

test('a table that its guest pays by phone is cooked after the waiter has left the checkout', async ({
  page,
  terminal,
  venue,
}) => {
  const order = venue.openOrder({ table: TABLES[2], items: [pils] });
  const checkout = await openCheckout(terminal);
  await checkout.goToTable(TABLES[2]);
  await checkout.preparePayment('qr');
  await checkout.cancelPayment();
  await chooseModule(page, 'tische');
  await expect(checkout.grid).toBeHidden();
  venue.payOrder(order);
  await afterSomePolls(page, () => expect(statuses(order)).toEqual(['SENT_TO_KDS']));
});

const attemptsToCollect: [string, (checkout: Checkout, venue: RunningVenue) => Promise<void>][] = [
  ['a part payment', (checkout) => checkout.pay('card', { part: '5' })],
  [
    'a refused payment',
    async (checkout, venue) => {
      venue.faults.status('payment.manual', 422);
      await checkout.startPayment('card');
      await expect(checkout.message).toBeVisible();
      await checkout.cancelPayment();
    },
  ],
  [
    'a look at the split bill',
    async ({ page }) => {
      const split = new SplitBill(page);
      await split.open('splitTabItems');
      await split.close();
    },
  ],
];

for (const [attempt, collect] of attemptsToCollect) {
  test(`a dish rung up before ${attempt} is cooked once, when the guest has paid by phone`, async ({
    page,
    terminal,
    venue,
  }) => {
    const order = venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
    const checkout = await openCheckout(terminal);
    await checkout.goToTable(TABLES[2]);
    await checkout.tap(wurstsalat);
    await collect(checkout, venue);
    await chooseModule(page, 'tische');
    await expect(checkout.grid).toBeHidden();
    await page.clock.fastForward('05:00');
    const reads = () => venue.requestsTo('payment.splitStatus').length;
    const readsSoFar = reads();
    await afterSomePolls(page, () => expect(reads()).toBeGreaterThan(readsSoFar + 2));
    expect(statuses(order)).toEqual(['SERVED', 'PENDING']);

    venue.payOrder(order);
    await afterSomePolls(page, () => expect(statuses(order)).toEqual(['SERVED', 'SENT_TO_KDS']));
    await expect.poll(() => storedKeys(page)).toEqual([]);
    expect(venue.requestsTo('orders.fire')).toHaveLength(1);
  });
}

test('a table whose code was on the screen at a reload is cooked when its guest pays minutes later', async ({
  page,
  terminal,
  venue,
}) => {
  const order = venue.openOrder({ table: TABLES[2], items: [pils] });
  const checkout = await openCheckout(terminal);
  await checkout.goToTable(TABLES[2]);
  await checkout.preparePayment('qr');
  await page.reload();
  await terminal.signIn();
  await page.clock.fastForward('05:00');
  const reads = () => venue.requestsTo('payment.splitStatus').length;
  const readsSoFar = reads();
  await afterSomePolls(page, () => expect(reads()).toBeGreaterThan(readsSoFar + 2));
  venue.payOrder(order);
  await afterSomePolls(page, () => expect(statuses(order)).toEqual(['SENT_TO_KDS']));
});

test('an order described without its total is not taken for one with nothing to cook', async ({
  page,
  terminal,
  venue,
}) => {
  const order = venue.openOrder({ table: TABLES[2], items: [pils] });
  const checkout = await openCheckout(terminal);
  const split = new SplitBill(page);
  await checkout.goToTable(TABLES[2]);
  await split.open('splitTabFree');
  venue.faults.status('orders.details', 200, { body: { items: [] }, lasting: true });
  await split.dialog.getByRole('button', { name: 'Rest zahlen' }).click();
  await expect.poll(() => statuses(order)).toEqual(['SENT_TO_KDS']);
});

test('a due neither shows nor can be paid before the status has been read', async ({ page, terminal, venue }) => {
  venue.payOrder(venue.openOrder({ table: TABLES[2], items: [wurstsalat] }), { amountCents: 1000 });
  const checkout = await openCheckout(terminal);
  const silence = venue.faults.status('payment.splitStatus', 200, { body: {}, lasting: true });
  await checkout.goToTable(TABLES[2]);
  await expect(checkout.panel.locator('.order-due dd')).toHaveText('…');
  await expect(page.getByTestId('kasse-checkout')).toBeDisabled();
  await expectAccessible(page, 'an unknown due');

  silence.release();
  await page.clock.fastForward(6000);
  await checkout.expectDue(2.5);
});

test.describe('an order at the counter', () => {
  test('is there after a reload and a sign-out once it is partly paid, until a new sale starts', async ({
    page,
    terminal,
    venue,
  }) => {
    const checkout = await openCheckout(terminal);
    await checkout.tap(wurstsalat);
    await checkout.pay('card', { part: '10' });
    await page.reload();
    await terminal.signIn();
    await checkout.expectDue(2.5);
    await terminal.signOut();
    await terminal.signIn(STAFF.cashier);
    await checkout.expectDue(2.5);
    expect(await storedKeys(page)).toEqual([`pos.checkout.order.${venue.books.orders[0]?.id}`]);

    await checkout.tab().click();
    await checkout.expectDue(0);
    await page.reload();
    await terminal.signIn();
    await expect(checkout.grid.getByRole('button').first()).toBeVisible();
    await checkout.expectDue(0);
  });

  test('makes way for the next sale while a payment is in doubt, and is repeated on its own tab', async ({
    terminal,
    venue,
  }) => {
    const checkout = await openCheckout(terminal);
    for (const [product, when] of [
      [wurstsalat, 'before'],
      [pils, 'after'],
    ] as const) {
      venue.faults.drop('payment.manual', { when });
      await checkout.tap(product);
      await checkout.startPayment('card', { tip: '1' });
      await expect(checkout.message).toHaveText(checkout.texts.paymentRetry);
      await checkout.cancelPayment();
      await checkout.tab().click();
      await expect(checkout.message).toBeHidden();
      await expect(checkout.bookedItems).toHaveCount(0);
    }
    venue.faults.drop('orders.create');
    await checkout.tap(brezel);
    await checkout.startPayment();
    await expect(checkout.message).toHaveText(checkout.texts.queuedPaid);

    for (const { id } of venue.books.orders) {
      await expect(checkout.tab({ id })).toContainText(checkout.texts.counter);
      await checkout.goToTable({ id });
      await expect(checkout.message).toHaveText(checkout.texts.paymentRetry);
      await checkout.repeatPayment();
      await checkout.closeReceipt();
      await expect(checkout.tab({ id })).toBeHidden();
    }
    const sent = venue.requestsTo('payment.manual').map(({ body }) => body);
    expect(sent.slice(2)).toEqual(sent.slice(0, 2));
    expect(venue.books.payments).toMatchObject([{ amountCents: 380 }, { amountCents: 1250 }]);
    expect(venue.books.orders.flatMap(statuses)).toEqual(['SENT_TO_KDS', 'SENT_TO_KDS']);
  });

  test('gets its own tab also when the payment was freed first, and keeps it for the next operator until it is paid', async ({
    page,
    terminal,
    venue,
  }) => {
    const checkout = await openCheckout(terminal);
    venue.faults.status('payment.manual', 503);
    await checkout.tap(wurstsalat);
    await checkout.startPayment('card');
    await afterSomePolls(page, () => expect(cardTile(checkout)).toBeEnabled({ timeout: 100 }));
    await checkout.cancelPayment();
    await checkout.tab().click();
    const [order] = venue.books.orders as [Order];
    await checkout.goToTable(order);
    await checkout.tap(brezel);
    await checkout.pay('card', { part: '5' });
    await checkout.expectDue(9.5);
    expect(venue.requestsTo('orders.addItems')).toMatchObject([{ body: { type: 'TAKEAWAY' } }]);

    await checkout.tab().click();
    await checkout.expectDue(0);
    await terminal.signOut();
    await terminal.signIn(STAFF.cashier);
    await expect(checkout.tab(order)).toContainText('9,50 €');
    venue.payOrder(order);
    await afterSomePolls(page, () => expect(checkout.tab(order)).toBeHidden({ timeout: 100 }));
    await expect.poll(() => statuses(order)).toEqual(['SENT_TO_KDS', 'SENT_TO_KDS']);
  });

  test('is not left to the next operator when nothing was paid, nor when the server has lost it', async ({
    page,
    terminal,
    venue,
  }) => {
    const checkout = await openCheckout(terminal, {
      storage: { 'pos.checkout.order.gone': JSON.stringify({ isAtCounter: true }) },
    });
    await afterSomePolls(page, async () => expect(await storedKeys(page)).toEqual([]));
    await checkout.expectDue(0);
    venue.faults.status('payment.manual', 422);
    await checkout.tap(pils);
    await checkout.startPayment();
    await checkout.cancelPayment();
    await terminal.signOut();
    expect(await storedKeys(page)).toEqual([]);
  });
});

test.describe('a table that is not paid', () => {
  async function seat(terminal: Parameters<typeof openCheckout>[0]) {
    const order = terminal.venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
    const checkout = await openCheckout(terminal, { staff: STAFF.manager });
    await checkout.goToTable(TABLES[2]);
    await checkout.tap(brezel);
    return { order, checkout };
  }

  test('is never called paid, and its dish is cooked wherever it is moved', async ({ page, terminal, venue }) => {
    const other = venue.openOrder({ table: TABLES[3], items: [pils], status: 'SERVED' });
    const { checkout } = await seat(terminal);
    venue.faults.status('orders.addItems', 409);
    await checkout.action('fireToKitchen');
    await expect(checkout.message).toHaveText('Störung 409');
    await expect(checkout.resendButton).toBeHidden();

    venue.faults.drop('orders.fire');
    venue.faults.status('orders.fire', 503);
    await checkout.action('fireToKitchen');
    await expect(checkout.message).toHaveText(errors.ConnectException);
    await checkout.resendButton.click();
    await expect(checkout.message).toHaveText('Störung 503');

    await checkout.action('moveTable');
    await tick(page.getByRole('dialog'), brezel.name, `Tisch ${TABLES[3].name}`);
    await tapButton(page.getByRole('dialog'), 'Verschieben');
    await checkout.resendButton.click();
    await expect(checkout.resendButton).toBeHidden();
    await expect(checkout.message).toBeHidden();
    expect(statuses(other)).toEqual(['SERVED', 'SENT_TO_KDS']);
  });

  test('takes no note on a line that is being booked, or may have been', async ({ page, terminal, venue }) => {
    const { order, checkout } = await seat(terminal);
    const booking = venue.faults.hold('orders.addItems', { when: 'after' });
    await checkout.action('fireToKitchen');
    await booking.reached;
    await expect(checkout.lines).toBeDisabled();
    await checkout.lines.press('F2');
    await expect(page.getByRole('dialog')).toBeHidden();

    const unreadable = venue.faults.drop('orders.details', { lasting: true });
    await page.clock.fastForward(10_000);
    await expect(checkout.message).toContainText('Zeitüberschreitung');
    await page.clock.fastForward(2000);
    await checkout.lines.press('F2');
    await expect(checkout.message).toHaveText(errors.ConnectException);
    await expect(page.getByRole('dialog')).toBeHidden();

    unreadable.release();
    await page.clock.fastForward(6000);
    await checkout.resendButton.click();
    await expect.poll(() => statuses(order)).toEqual(['SERVED', 'SENT_TO_KDS']);
  });
});

test('a transfer that fails after its dialog was closed says so', async ({ page, terminal, venue }) => {
  venue.openOrder({ table: TABLES[2], items: [pils] });
  const checkout = await openCheckout(terminal);
  await checkout.goToTable(TABLES[2]);
  await checkout.action('transferStaff');
  await page.getByTestId(`transfer-staff-${STAFF.cashier.id}`).click();
  const slow = venue.faults.hold('orders.transfer');
  await page.getByTestId('transfer-confirm').click();
  await tapBeside(page);
  slow.release();
  await approve(page, WRONG_PIN);
  await expect(checkout.message).toHaveText('Die Manager-PIN ist falsch.');
});
