// On a healthy network: nothing of one guest, table or colleague reaches the next, and whatever was begun can be ended.

import { TABLES } from '../demo/venue-server/seed/floorPlans';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { STAFF } from '../demo/venue-server/seed/world';
import { type Checkout, openCheckout } from './support/checkout';
import { expect, test } from './support/hosts';
import { PHONE } from './support/layout';
import { chooseModule } from './support/rail';
import { afterSomePolls, productsOn, statuses, tapButton } from './support/tableService';

/**
 * These browser tests drive the checkout against a simulated venue server and compare two views:
 * what the page shows and what the venue's orders and received requests contain. A test seeds
 * orders, opens the checkout, acts as staff would, and often lets a colleague change or pay an
 * order directly on the venue. Races are made repeatable by holding a request: the hold is placed
 * before the step that sends it, `reached` confirms that it is under way, and `release` lets it
 * finish after the interfering taps. Where polling or elapsed time matters, the page clock is
 * installed before the checkout opens, so that the page's timers run on it.
 */
const { pils, brezel, espresso, schnitzel, wurstsalat, margherita, rumpsteak } = PRODUCTS;

test('sends dishes that a colleague has only booked', async ({ page, terminal, venue }) => {
  const order = venue.openOrder({ table: TABLES[2], items: [schnitzel, pils] });
  const checkout = await openCheckout(terminal);
  await checkout.goToTable(TABLES[2]);
  await checkout.action('fireToKitchen');
  await expect.poll(() => statuses(order)).toEqual(['SENT_TO_KDS', 'SENT_TO_KDS']);

  // Fired dishes leave nothing to send, but the page may learn that a moment later, so the whole
  // look into the menu is repeated. Escape comes before the assertion: a failed attempt then
  // leaves the menu closed, and the next click opens it again.
  await expect(async () => {
    await page.getByTestId('kasse-table-actions').click();
    const isUseless = await page.getByTestId('kasse-action-fireToKitchen').isDisabled();
    await page.keyboard.press('Escape');
    expect(isUseless).toBe(true);
  }).toPass();
  // Looking into the menu repeatedly must not have sent the order a second time.
  expect(venue.requestsTo('orders.fire')).toHaveLength(1);
});

/** The question that comes up under a finger hears nothing until that rests. */
const answer = (checkout: Checkout, choice: 'switchKeep' | 'cancel') =>
  expect(async () => {
    const question = checkout.page.getByRole('dialog', { name: checkout.texts.switchTitle });
    await tapButton(question, checkout.texts[choice]);
    // A tap that was not heard leaves the question open. The attempt gives up after 100 ms and
    // rests 600 ms before tapping again, so that the question gets its quiet moment between two
    // taps.
    await expect(question).toBeHidden({ timeout: 100 });
  }).toPass({ intervals: [600] });

// Each test here holds the booking of a Brezel for TABLES[2], taps the tab of TABLES[3] and goes
// on working before the release. The page cannot move on until the booking is settled, and unsent
// dishes then raise the question whether to take them along.
test.describe('with a table on its way to the kitchen and the next one tapped', () => {
  test('what is rung up, sent or cashed meanwhile is not for the last one', async ({ page, terminal, venue }) => {
    // The cast keeps the index a literal of the fixed table list. Destructuring a mapped array can
    // leave `last` and `next` possibly undefined for the type checker, hence the `&&` guards
    // further down.
    const [last, next] = [2, 3].map((number) =>
      venue.openOrder({ table: TABLES[number as 2 | 3], items: [pils], status: 'SERVED' }),
    );
    await page.setViewportSize(PHONE);
    const checkout = await openCheckout(terminal);
    const booking = venue.faults.hold('orders.addItems');
    await checkout.tab(TABLES[2]).click();
    // 3,80 is the one Pils already on the table. Waiting for it ensures that the table's order is
    // loaded before the Brezel is added.
    await expect(page.getByTestId('kasse-bon-bar')).toContainText('3,80');
    await checkout.tap(brezel);
    await page.getByTestId('kasse-bon-bar').getByRole('button').first().click();
    await checkout.action('fireToKitchen');
    await booking.reached;
    await page.getByRole('button', { name: checkout.texts.hidePanel }).click();

    await checkout.tab(TABLES[3]).click();
    await checkout.tap(espresso);
    await page.getByTestId('kasse-bon-checkout').click();
    // The Espresso is meant for the next table while the last one is still being sent. A payment
    // opening now could charge the wrong guests, so the tap on checkout must lead nowhere.
    await expect(checkout.payment).toBeHidden();
    booking.release();
    // Keeping the dishes carries the unsent Espresso over to TABLES[3]; only then does the title
    // change.
    await answer(checkout, 'switchKeep');
    await expect(checkout.title).toHaveText(TABLES[3].name);
    await page.getByTestId('kasse-bon-bar').getByRole('button').first().click();
    await checkout.action('fireToKitchen');
    // The poll waits for the second sending: the next table ends with Pils and Espresso. The
    // Brezel was booked before the switch, so the last table can be compared at once, and must
    // hold Pils and Brezel without the Espresso.
    await expect.poll(() => next && productsOn(next)).toEqual([pils.id, espresso.id]);
    expect(last && productsOn(last)).toEqual([pils.id, brezel.id]);
  });

  test('what is typed and chosen meanwhile is for the next one', async ({ page, terminal, venue }) => {
    const [, next] = [TABLES[2], TABLES[3]].map((table) => venue.openOrder({ table, items: [pils], status: 'SERVED' }));
    const checkout = await openCheckout(terminal);
    await checkout.goToTable(TABLES[2]);
    await checkout.takeAway();
    // Takeaway was chosen before this point, so the held Brezel belongs to that choice. Everything
    // tapped after the tab of TABLES[3] must be free of it.
    const booking = venue.faults.hold('orders.addItems');
    await checkout.tap(brezel);
    await checkout.action('fireToKitchen');
    await booking.reached;
    await checkout.tab(TABLES[3]).click();
    await checkout.tap(schnitzel);
    // The typed 3 comes after the Schnitzel, so it must not change that dish. It has to outlast
    // the abandoned Rumpsteak and the switch of tables, and then apply to the Espresso.
    await page.keyboard.press('3');
    // The question waits for a dish that is being chosen, and for who has gone to look at the kitchen.
    await checkout.tap(rumpsteak);
    booking.release();
    // Pils and Brezel are the last table's booked items: although its sending is finished, the
    // page is still there because the Rumpsteak dialog is open.
    await expect(checkout.bookedItems).toHaveCount(2);
    await expect(page.getByRole('dialog', { name: rumpsteak.name })).toBeVisible();
    await page.keyboard.press('Escape');
    await answer(checkout, 'switchKeep');
    await expect(checkout.title).toHaveText(TABLES[3].name);
    await checkout.tap(espresso);
    await checkout.action('fireToKitchen');
    // Schnitzel arrives once and Espresso three times, since the 3 was typed between them. The
    // cancelled Rumpsteak leaves no item behind.
    await expect
      .poll(() => next?.items.map(({ productId, quantity, taxRate }) => [productId, quantity, taxRate]))
      .toEqual([
        [pils.id, 1, 0.19],
        [schnitzel.id, 1, 0.19],
        [espresso.id, 3, 0.19],
      ]);
    // Two bookings are expected in all: the Brezel as takeaway, then Schnitzel and Espresso
    // together as in-house. The Schnitzel was tapped while the last table was still shown, yet it
    // does not inherit that table's takeaway.
    expect(venue.requestsTo('orders.addItems').map(({ body }) => body.consumptionType)).toEqual([
      'TAKEAWAY',
      'IN_HOUSE',
    ]);
  });

  test('the last one’s payment leaves the consumption type to the next one', async ({ page, terminal, venue }) => {
    const [last] = [TABLES[2], TABLES[3]].map((table) => venue.openOrder({ table, items: [pils], status: 'SERVED' }));
    await page.clock.install();
    const checkout = await openCheckout(terminal);
    // Takeaway is chosen at the counter here, not at a table. When the paid table later drops the
    // page back to the counter, this choice must not travel on to TABLES[3].
    await checkout.takeAway();
    await checkout.goToTable(TABLES[2]);
    const booking = venue.faults.hold('orders.addItems');
    await checkout.tap(brezel);
    await checkout.action('fireToKitchen');
    await booking.reached;
    await checkout.tab(TABLES[3]).click();
    // The open dish dialog keeps the switch waiting long enough for the last table to be paid in
    // between.
    await checkout.tap(rumpsteak);
    booking.release();
    await expect(checkout.bookedItems).toHaveCount(2);
    if (last) venue.payOrder(last);
    // With its order paid, the last table gives way to the counter although the tap on TABLES[3]
    // is still pending. Escape then closes the dialog and the switch is carried out, without a
    // question, because the Rumpsteak was never rung up.
    await afterSomePolls(page, () => expect(checkout.title).toHaveText(checkout.texts.counter, { timeout: 100 }));
    await page.keyboard.press('Escape');
    await expect(checkout.title).toHaveText(TABLES[3].name);
    await expect(page.getByTestId('kasse-consumption-in-house')).toHaveAttribute('aria-pressed', 'true');
  });

  test('an open menu and its dialog stay with the table that they were opened at', async ({
    page,
    terminal,
    venue,
  }) => {
    const [last, next] = [TABLES[2], TABLES[3]].map((table) =>
      venue.openOrder({ table, items: [pils], status: 'SERVED' }),
    );
    const checkout = await openCheckout(terminal);
    await checkout.goToTable(TABLES[2]);
    const booking = venue.faults.hold('orders.addItems');
    await checkout.takeAway();
    await checkout.tap(brezel);
    await checkout.action('fireToKitchen');
    await booking.reached;
    await checkout.tab(TABLES[3]).click();
    await checkout.tap(espresso);
    // The menu is opened while the booking is still held, so it belongs to TABLES[2]. The release
    // must not swap the table underneath it, or the guest count would be written to the wrong
    // order.
    await page.getByTestId('kasse-table-actions').click();
    booking.release();
    await expect(checkout.bookedItems).toHaveCount(2);
    await page.getByTestId('kasse-action-guestCount').click();
    await tapButton(page.getByRole('dialog'), checkout.texts.guestsMore);
    await tapButton(page.getByRole('dialog'), 'Speichern');
    // Both orders start with 2 guests. One tap on "more" makes 3 at the last table; once that has
    // arrived, the next table must still have 2.
    await expect.poll(() => last?.guestCount).toBe(3);
    expect(next?.guestCount).toBe(2);

    // Who stays after all sells as before.
    await answer(checkout, 'cancel');
    await expect(checkout.title).toHaveText(TABLES[2].name);
    await expect(page.getByTestId('kasse-consumption-takeaway')).toHaveAttribute('aria-pressed', 'true');
  });

  test('a dish that is refused stays at its own, with the reason', async ({ page, terminal, venue }) => {
    for (const table of [TABLES[2], TABLES[3]]) venue.openOrder({ table, items: [pils], status: 'SERVED' });
    const checkout = await openCheckout(terminal);
    await checkout.goToTable(TABLES[2]);
    const booking = venue.faults.hold('orders.addItems');
    await checkout.tap(brezel);
    await checkout.action('fireToKitchen');
    await booking.reached;
    await checkout.tab(TABLES[3]).click();
    // The page has already offered and sent the Brezel. Taking it off the venue's menu during the
    // hold makes the venue refuse the booking on release.
    venue.state.menu.products = venue.state.menu.products.filter(({ id }) => id !== brezel.id);
    booking.release();
    await expect(checkout.message).toHaveText('Produkt nicht gefunden.');
    await expect(checkout.title).toHaveText(TABLES[2].name);
    // The refused Brezel remains as an unsent line at its own table. The pending switch is dropped
    // along with its question, so the reason stays readable beside the dish that it concerns.
    await expect(checkout.lines).toHaveCount(1);
    await expect(page.getByRole('dialog')).toBeHidden();

    // The tap on the next table is over: sending works again.
    await checkout.action('fireToKitchen');
    // The second request is the retry of the refused line; an abandoned switch that still blocked
    // sending would leave the count at 1.
    await expect.poll(() => venue.requestsTo('orders.addItems')).toHaveLength(2);
  });
});

test('the guest’s code is not shown to the next table, and books nothing there', async ({ terminal, venue }) => {
  const paidByPhone = venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
  const next = venue.openOrder({ table: TABLES[3], items: [pils], status: 'SERVED' });
  const checkout = await openCheckout(terminal);
  await checkout.goToTable(TABLES[2]);
  await checkout.preparePayment('qr');
  venue.payOrder(paidByPhone);
  // No page clock is installed in this test, so the payment is noticed in real time and needs a
  // longer wait.
  await expect(checkout.title).toHaveText(checkout.texts.counter, { timeout: 10_000 });

  await checkout.goToTable(TABLES[3]);
  await checkout.tap(brezel);
  await checkout.page.getByTestId('kasse-checkout').click();
  // The payment of the next table has to open with its ordinary choices instead of the QR view
  // left from the table before.
  await expect(checkout.payment.getByRole('button', { name: checkout.texts.exact })).toBeVisible();
  // Opening the payment alone must not book the Brezel, so the order still holds just its Pils.
  expect(productsOn(next)).toEqual([pils.id]);
});

// The venue's default counts at the counter, while a table starts as in-house. In the second row,
// in-house is chosen at TABLES[2] and holds there, TABLES[3] is in-house anyway, the counter shows
// the venue's takeaway, and TABLES[4] is in-house again. A venue without a setting behaves like a
// takeaway venue. `as const` keeps the rows as tuples, so that `types[0]` to `types[3]` are known
// to exist.
for (const [venueType, chosen, types] of [
  // At the table, at the next one, at the counter, at a third table.
  ['IN_HOUSE', 'takeaway', ['takeaway', 'in-house', 'in-house', 'in-house']],
  ['TAKEAWAY', 'in-house', ['in-house', 'in-house', 'takeaway', 'in-house']],
  [undefined, 'in-house', ['in-house', 'in-house', 'takeaway', 'in-house']],
] as const) {
  test(`"${chosen}" at a table of a venue with ${venueType} as its own`, async ({ page, terminal, venue }) => {
    venue.state.settings.defaultConsumptionType = venueType;
    for (const table of [TABLES[2], TABLES[3], TABLES[4]]) venue.openOrder({ table, items: [pils], status: 'SERVED' });
    const checkout = await openCheckout(terminal);
    const expectType = (type: string) =>
      expect(page.getByTestId(`kasse-consumption-${type}`)).toHaveAttribute('aria-pressed', 'true');
    await checkout.goToTable(TABLES[2]);
    await page.getByTestId(`kasse-consumption-${chosen}`).click();
    await expectType(types[0]);
    await checkout.goToTable(TABLES[3]);
    await expectType(types[1]);
    await checkout.tab().click();
    await expectType(types[2]);
    await checkout.goToTable(TABLES[4]);
    await expectType(types[3]);
    // What one table takes away says nothing of the next.
    await checkout.takeAway();
    // In the first row this very table had been set to takeaway earlier. Finding it in-house again
    // shows that a table's choice ends when the table is left, unlike the counter's.
    await checkout.goToTable(TABLES[2]);
    await expectType('in-house');

    // Chosen at the counter, it holds there from sale to sale.
    await checkout.tab().click();
    await page.getByTestId(`kasse-consumption-${chosen}`).click();
    await checkout.tap(pils);
    await checkout.pay('card');
    await expectType(chosen);
    await checkout.goToTable(TABLES[4]);
    await expectType('in-house');
    await checkout.tab().click();
    await expectType(chosen);
  });
}

test('dishes keep the VAT that was chosen for them, wherever they go; the next ones do not get it', async ({
  page,
  terminal,
  venue,
  desktop,
}) => {
  const order = venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
  await desktop.install();
  await page.clock.install();
  const checkout = await openCheckout(terminal);
  const inHouse = page.getByTestId('kasse-consumption-in-house');
  await checkout.goToTable(TABLES[2]);
  await checkout.takeAway();
  await checkout.tap(brezel);
  // The order is paid elsewhere while the Brezel is still unsent. The booked Pils disappears, but
  // the Brezel stays and must keep its takeaway rate.
  venue.payOrder(order);
  await afterSomePolls(page, () => expect(checkout.bookedItems).toHaveCount(0, { timeout: 100 }));
  await expect(inHouse).toHaveAttribute('aria-pressed', 'false');

  await checkout.tab().click();
  await tapButton(page.getByRole('dialog'), checkout.texts.switchKeep);
  await expect(checkout.title).toHaveText(checkout.texts.counter);
  // A refused order leaves the sale open, so the chosen type has to survive the error for the next
  // attempt.
  venue.faults.status('orders.create', 409, { message: 'So nicht.' });
  await checkout.startPayment('card');
  await expect(checkout.message).toHaveText('So nicht.');
  await expect(inHouse).toHaveAttribute('aria-pressed', 'false');
  // This time the connection fails instead of the venue refusing. The sale is completed into the
  // desktop outbox, so its type is read from the stored payload; the comparison also requires
  // exactly one row there.
  venue.faults.drop('orders.create');
  await checkout.confirmButton.click();
  await expect(checkout.payment).toBeHidden();
  expect(await desktop.outboxRows()).toMatchObject([{ payload: expect.stringContaining('"TAKEAWAY"') }]);
  // Once the sale is finished, the choice carried along with the Brezel is used up, and the next
  // dishes start as in-house.
  await expect(inHouse).toHaveAttribute('aria-pressed', 'true');
});

test('a dish sent while one that was brought along is on its way does not get its VAT', async ({ terminal, venue }) => {
  for (const table of [TABLES[2], TABLES[3]]) venue.openOrder({ table, items: [pils], status: 'SERVED' });
  const checkout = await openCheckout(terminal);
  await checkout.goToTable(TABLES[2]);
  await checkout.takeAway();
  await checkout.tap(brezel);
  await checkout.tab(TABLES[3]).click();
  await tapButton(checkout.page.getByRole('dialog'), checkout.texts.switchKeep);
  await expect(checkout.title).toHaveText(TABLES[3].name);
  // The Brezel brought along as takeaway is now on its way. The Schnitzel is rung up and sent
  // during the hold, when the carried choice has not yet been settled by an answer.
  const booking = venue.faults.hold('orders.addItems');
  await checkout.action('fireToKitchen');
  await booking.reached;
  await checkout.tap(schnitzel);
  await checkout.action('fireToKitchen');
  booking.release();
  // Three booked items are the Pils, the Brezel and the Schnitzel, so both sendings are complete
  // before their types are compared.
  await expect(checkout.bookedItems).toHaveCount(3);
  const types = venue.requestsTo('orders.addItems').map(({ body }) => body.consumptionType);
  expect(types).toEqual(['TAKEAWAY', 'IN_HOUSE']);
});

test('a dish for which nobody chose is taxed as its table eats', async ({ page, terminal, venue }) => {
  venue.state.settings.defaultConsumptionType = 'TAKEAWAY';
  for (const table of [TABLES[2], TABLES[3]]) venue.openOrder({ table, items: [pils], status: 'SERVED' });
  const checkout = await openCheckout(terminal);
  await checkout.goToTable(TABLES[2]);
  await page.getByTestId('kasse-consumption-in-house').click();
  await checkout.tab().click();
  // At the counter the venue's default makes this takeaway, but no one chose it. Brought to
  // TABLES[3], the Brezel must therefore follow the table and be sent as in-house; the in-house
  // choice made at TABLES[2] has already ended.
  await checkout.tap(brezel);
  await checkout.tab(TABLES[3]).click();
  await tapButton(page.getByRole('dialog'), checkout.texts.switchKeep);
  // The first round sends the Brezel and then rings up an Espresso, which the second round sends.
  // With the Pils already booked, the counts are 2 and 3; the Espresso tapped last stays unsent.
  for (const sentCount of [1, 2]) {
    await checkout.action('fireToKitchen');
    await expect(checkout.bookedItems).toHaveCount(1 + sentCount);
    await checkout.tap(espresso);
  }
  const types = venue.requestsTo('orders.addItems').map(({ body }) => body.consumptionType);
  expect(types).toEqual(['IN_HOUSE', 'IN_HOUSE']);
});

test('a typed quantity and "half and half" end with their table; typed while dishes are sent, it is for the next dish', async ({
  page,
  terminal,
  venue,
}) => {
  for (const table of [TABLES[2], TABLES[3]]) venue.openOrder({ table, items: [pils], status: 'SERVED' });
  const checkout = await openCheckout(terminal);
  await checkout.goToTable(TABLES[2]);
  await page.keyboard.press('5');
  await expect(page.getByText('5×')).toBeVisible();
  // Both the quantity and the half-and-half mode are left pending, with no dish chosen for either.
  await page.getByRole('button', { name: 'Halb/Halb' }).click();
  await checkout.goToTable(TABLES[3]);
  await expect(page.getByText('5×')).toBeHidden();
  await checkout.tap(margherita);
  // One Margherita makes one ordinary line at once, so neither the 5 nor the wait for a second
  // half came along.
  await expect(checkout.lines).toHaveCount(1);

  const booking = venue.faults.hold('orders.addItems');
  await checkout.action('fireToKitchen');
  await booking.reached;
  // Typed during the sending, the 3 must survive the moment when the sent line is cleared away.
  await page.keyboard.press('3');
  booking.release();
  await expect(checkout.lines).toHaveCount(0);
  await checkout.tap(espresso);
  // Pils at 3.80 and one Margherita are booked; the unsent Espresso counts three times because of
  // the typed 3.
  await checkout.expectDue(3.8 + margherita.price + 3 * espresso.price);
});

test('a refusal goes with its table, but not before it could be read', async ({ page, terminal, venue }) => {
  for (const table of [TABLES[2], TABLES[3]]) venue.openOrder({ table, items: [pils], status: 'SERVED' });
  await page.clock.install();
  const checkout = await openCheckout(terminal);
  const refuse = async () => {
    venue.faults.status('orders.addItems', 409, { message: 'So nicht.' });
    await checkout.tap(brezel);
    await checkout.action('fireToKitchen');
    await expect(checkout.message).toHaveText('So nicht.');
    // The refused dish would stay as an unsent line and raise the question at the next switch.
    // Removing it leaves only the message under test.
    await checkout.action('removeLine');
  };
  await checkout.goToTable(TABLES[2]);
  await refuse();
  // Two seconds are enough for the message to count as read, so it goes with the switch of tables.
  await page.clock.fastForward(2000);
  await checkout.goToTable(TABLES[3]);
  await expect(checkout.message).toBeHidden();

  // From here time advances only through `runFor`. The target is taken from the page's own clock,
  // which is already ahead after the fast-forward, with a second to spare because that clock still
  // runs until the pause takes hold.
  await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 1000);
  await refuse();
  await checkout.tab(TABLES[2]).click();
  await expect(checkout.title).toHaveText(TABLES[2].name);
  // No time has passed since the refusal, so the message outlives the switch and disappears only
  // after two more seconds.
  await expect(checkout.message).toHaveText('So nicht.');
  await page.clock.runFor(2000);
  await expect(checkout.message).toBeHidden();

  await refuse();
  await chooseModule(page, 'kds');
  await expect(checkout.grid).toBeHidden();
  // While another module covers the checkout, no one can read the message. Even a minute there
  // must not use up its time.
  await page.clock.runFor(60_000);
  await chooseModule(page, 'kasse');
  await expect(checkout.message).toHaveText('So nicht.');
});

test('what was said of a payment goes with its receipt view', async ({ terminal }) => {
  const checkout = await openCheckout(terminal);
  await checkout.tap(pils);
  await checkout.startPayment('card');
  // The payment itself went through; the message only says that the receipt could not be printed.
  // It belongs to the receipt view and must not linger over the next sale.
  await expect(checkout.message).toHaveText(checkout.texts.printUnavailable);
  await checkout.closeReceipt();
  await expect(checkout.message).toBeHidden();
});

test.describe('a table', () => {
  test('stays when its last guests have just paid elsewhere', async ({ terminal, venue }) => {
    const order = venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
    const checkout = await openCheckout(terminal);
    // The tab has to be visible before the order is paid, so that the tap lands on a table whose
    // order is already closed.
    await expect(checkout.tab(TABLES[2])).toBeVisible();
    venue.payOrder(order);
    await checkout.tab(TABLES[2]).click();
    // This request shows that the page has asked about the table's payment, so the checks below
    // judge its state after the news.
    await expect.poll(() => venue.requestsTo('payment.splitStatus')).not.toEqual([]);
    await expect(checkout.tab(TABLES[2])).toBeHidden();
    await expect(checkout.title).toHaveText(TABLES[2].name);
    await checkout.expectDue(0);
    await checkout.tap(brezel);
    await checkout.action('fireToKitchen');
    // The paid order remains in the books. A second entry with the same table shows that the
    // Brezel opened a new order instead of going to the closed one.
    await expect.poll(() => venue.books.orders.map(({ tableId }) => tableId)).toEqual([TABLES[2].id, TABLES[2].id]);
  });

  test('takes the next guests’ dishes before it is known that the last have paid', async ({ terminal, venue }) => {
    const order = venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
    const checkout = await openCheckout(terminal);
    await expect(checkout.tab(TABLES[2])).toBeVisible();
    venue.payOrder(order);
    // Holding the details keeps the page from learning of the payment until the Brezel has been
    // rung up and its sending requested.
    const reading = venue.faults.hold('orders.details');
    await checkout.tab(TABLES[2]).click();
    await checkout.tap(brezel);
    await checkout.action('fireToKitchen');
    reading.release();
    await expect.poll(() => statuses(venue.books.orders[1])).toEqual(['SENT_TO_KDS']);
    // The single booked item is the new guests' Brezel; the paid Pils must not appear beside it.
    await expect(checkout.bookedItems).toHaveCount(1);
    await expect(checkout.title).toHaveText(TABLES[2].name);
  });

  test('of another floor plan shows the order that a colleague opens there', async ({ page, terminal, venue }) => {
    await page.clock.install();
    const checkout = await openCheckout(terminal);
    await checkout.handOver(TABLES[12]);
    await checkout.expectDue(0);
    venue.openOrder({ table: TABLES[12], items: [schnitzel] });
    // 22.5 is the Schnitzel ordered by the colleague. The table was empty when opened, so only
    // polling can bring that amount to the page.
    await afterSomePolls(page, () => checkout.expectDue(22.5));
  });

  test('keeps the guest count of the guests who sit there', async ({ page, terminal, venue }) => {
    await page.clock.install();
    const own = venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED', guestCount: 4 });
    const checkout = await openCheckout(terminal);
    const dialog = page.getByRole('dialog');
    const addOne = async () => {
      await checkout.action('guestCount');
      await tapButton(dialog, checkout.texts.guestsMore);
      await tapButton(dialog, 'Speichern');
    };
    const reading = venue.faults.hold('orders.details');
    await checkout.tab(TABLES[2]).click();
    await checkout.action('guestCount');
    // Until the order is read, the dialog shows a placeholder instead of a default count, which
    // could otherwise be saved over the real 4.
    await expect(dialog.locator('output')).toHaveText('…');
    reading.release();
    await expect(dialog.locator('output')).toHaveText('4');
    await page.keyboard.press('Escape');
    await addOne();
    await expect.poll(() => own.guestCount).toBe(5);

    // Set for guests whose order a colleague then takes: not for those after them.
    await checkout.handOver(TABLES[4]);
    // The table has no order yet, so this raises the default from 2 to 3 for an order still to
    // come.
    await addOne();
    await checkout.tab().click();
    const theirs = venue.openOrder({ table: TABLES[4], items: [pils], status: 'SERVED' });
    // The page must have seen the colleague's order before it is paid; otherwise it could not tell
    // that the guests for whom the 3 was set have come and gone.
    await afterSomePolls(page, () => expect(checkout.tab(TABLES[4])).toBeVisible({ timeout: 100 }));
    venue.payOrder(theirs);
    await checkout.handOver(TABLES[4]);
    await checkout.tap(brezel);
    await checkout.action('fireToKitchen');
    // The new order starts with 2 guests again: the earlier 3 ended with the order that the
    // colleague opened.
    await expect.poll(() => venue.books.orders.at(-1)).toMatchObject({ tableId: TABLES[4].id, guestCount: 2 });
  });
});

test('the next operator finds no unpaid counter order, wherever the last one stood', async ({ terminal, venue }) => {
  venue.openOrder({ table: TABLES[2], items: [pils], status: 'SERVED' });
  const checkout = await openCheckout(terminal);
  // The payment is refused after the Wurstsalat has been rung up, which leaves an unpaid order at
  // the counter once the payment is cancelled.
  venue.faults.status('payment.manual', 409, { message: 'Abgelehnt' });
  await checkout.tap(wurstsalat);
  await checkout.startPayment('card');
  await expect(checkout.message).toHaveText('Abgelehnt');
  await checkout.cancelPayment();
  await checkout.goToTable(TABLES[2]);
  // Signing out happens at a table, where the counter's order is not on the screen. It has to be
  // cleared all the same, or the cashier signing in would find the Wurstsalat still due.
  await terminal.signOut();
  await terminal.signIn(STAFF.cashier);
  await checkout.expectDue(0);
  await expect(checkout.bookedItems).toHaveCount(0);
});
