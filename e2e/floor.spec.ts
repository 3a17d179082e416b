/*
 * Plays table service on the floor screen in a browser, against a demo venue server whose orders
 * and reservations the tests can also read and change directly. A typical test puts guests into
 * the server's books, acts through the floor's cards, menus and dialogs, and then checks the
 * screen, the books or both. Changes made behind an open page reach it with a poll, so tests that
 * wait for one install a fake clock before the page opens and turn it by the poll interval. Faults
 * are armed just before the step that is to meet them.
 */
import type { Locator, Page } from '@playwright/test';
import { TABLES } from '../demo/venue-server/seed/floorPlans';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { STAFF } from '../demo/venue-server/seed/world';
import type { RunningVenue } from '../demo/venue-server/startVenue';
import { expectAccessible } from './support/axe';
import { Checkout, openCheckout } from './support/checkout';
import { Floor, openFloor } from './support/floor';
import { expect, test } from './support/hosts';
import { expectNothingCutOff, PHONE } from './support/layout';
import { approve, pinPad, productsOn, tapBeside, tapButton, tick, WRONG_PIN } from './support/tableService';
import { textsOf } from './support/texts';

const POLL_MS = 8000;

const { schnitzel, pils, espresso, cola } = PRODUCTS;
const { manager } = STAFF;

/** Needs `page.clock.install()`. A poll that is still under way has no timer yet, so the clock is turned until it holds. */
const afterPolling = (page: Page, check: () => Promise<unknown>) =>
  expect(async () => {
    await page.clock.fastForward(POLL_MS);
    await check();
  }).toPass();

/**
 * Keeps a check inside `afterPolling` short. With a longer timeout a failed check would hold up
 * the loop before the clock could be turned again.
 */
const SOON = { timeout: 1000 };

/** Ben serves 26,30 € at T1 and 2,50 € at T2. */
const seatGuests = (venue: RunningVenue) =>
  [
    venue.openOrder({ table: TABLES[1], items: [schnitzel, pils], status: 'SERVED' }),
    venue.openOrder({ table: TABLES[2], items: [espresso], status: 'SERVED' }),
  ] as const;

test.describe('in mid-service', () => {
  test.use({ venueOptions: { openOrders: true, busyFloor: true, cashingMode: 'OPENER_ONLY' } });

  test('a waiter sees their own tables first, then the room, its plan and the terrace', async ({ page, terminal }) => {
    const floor = await openFloor(terminal);
    // An array given to `toHaveText` fixes the number and order of the cards as well as their
    // names. The legend below adds up to the same five tables: 1 + 1 + 2 + 1.
    await expect(floor.names).toHaveText(['T8', 'T1', 'T5', 'T7', 'T2']);
    await expect(floor.legend).toHaveText(['frei 1', 'reserviert 1', 'belegt 2', 'zu kassieren 1']);
    await expect(floor.table(TABLES[8])).toHaveAccessibleName(
      /^T8 · zu kassieren · 6P · Gastraum · Ben Yilmaz · 9\d Min. · 101,00\s€ · nur vom zugewiesenen Kellner kassierbar$/,
    );
    await expect(floor.tile(TABLES[1])).not.toContainText('🔒');

    await floor.tool('Alle').click();
    await expect(floor.names).toHaveText(['T8', 'T1', 'T3', 'T5', 'T6', 'T4', 'T7', 'T2', 'T9', 'T10']);
    await expect(floor.table(TABLES[10])).toBeDisabled();

    await floor.tool('Plan').click();
    await expect(floor.names).toHaveText(['T1', 'T2', 'T3', 'T4', 'T5', 'T6', 'T7', 'T8', 'T9', 'T10']);
    await expect(floor.table(TABLES[8])).toHaveAccessibleName(
      /^T8 · zu kassieren · 6P · Ben Yilmaz · seit 9\d Min. · 101,00\s€$/,
    );

    await floor.area('Terrasse').click();
    await expect(floor.names).toHaveText(['T11', 'T12', 'T13']);
    await floor.area('Gastraum').click();
    // T10's card was disabled in the list above, yet its menu still opens and leads to the
    // checkout.
    await floor.openMenu(TABLES[10]);
    await expect(page.getByRole('menuitem', { disabled: false })).toHaveText([/In der Kasse/, /Reservierung/]);
    await page.getByTestId('kasse-action-openInKasse').click();
    await expect(new Checkout(page).title).toHaveText('T10');

    // Only the rail clears the search.
    await page.getByTestId('kasse-search').fill(' t1 ');
    await tapButton(page.getByRole('banner'), 'Zurück');
    await tapButton(page.getByRole('banner'), 'Zurück');
    await page.getByRole('main').getByRole('button', { name: 'Tische' }).click();
    await floor.tool('Alle').click();
    // The search ' t1 ' is still in force: it is trimmed, ignores case and matches part of a name,
    // so T10 is found along with T1. T11 to T13 would match too, but they belong to the terrace.
    await expect(floor.names).toHaveText(['T1', 'T10']);
  });

  test('cards, plan and reservations are accessible', async ({ page, terminal }) => {
    // Triples the test's timeout, as the accessibility scans come on top of the ordinary steps.
    test.slow();
    const floor = await openFloor(terminal);
    await floor.show(TABLES[10]);
    await expectAccessible(page, 'the cards');
    await floor.tool('Plan').click();
    await floor.action(TABLES[8], 'assignReservation');
    await expect(floor.panel.getByRole('listitem').first()).toBeVisible();
    await expectAccessible(page, 'the plan with the reservations');
  });

  test('the menu and the dialogs are accessible', async ({ page, terminal }) => {
    test.slow();
    const floor = await openFloor(terminal);
    await floor.openMenu(TABLES[2]);
    await expectAccessible(page, 'the menu of a free table');
    await tapBeside(page);
    for (const action of ['tableNote', 'transferStaff', 'splitTable'] as const) {
      await floor.action(TABLES[8], action);
      await expect(page.getByRole('menu')).toBeHidden();
      await expect(page.getByRole('dialog')).toBeVisible();
      await expectAccessible(page, action);
      await tapBeside(page);
    }
  });

  for (const locale of ['el', 'ar'] as const) {
    test(`on a phone all can be read and reached (${locale})`, async ({ page, terminal }) => {
      // Arabic starts at a width of 280 pixels while the legend is scrolled to its end. The normal
      // phone size is restored before the layout is measured.
      await page.setViewportSize({ ...PHONE, width: locale === 'ar' ? 280 : PHONE.width });
      const floor = await openFloor(terminal, { locale, staff: manager });
      const { areaNext, areaPrev, reservations, viewPlan } = floor.texts;
      const legend = page.locator('.table-legend');
      await expect(floor.names).toHaveCount(10);
      await expect(legend.getByRole('button')).toHaveAccessibleName(areaNext);
      await tapButton(legend, areaNext);
      await expect(legend).toHaveClass(/at-end/);
      await expect(legend.getByRole('button')).toHaveAccessibleName(areaPrev);

      await page.setViewportSize(PHONE);
      await floor.tool(reservations.title).click();
      await expect(floor.panel.getByRole('listitem').first()).toBeVisible();
      await expectNothingCutOff(page);
      await floor.action(TABLES[8], 'guestCount');
      await expectNothingCutOff(page);
      await tapButton(floor.details, floor.texts.details.cancel);

      await floor.tool(viewPlan).click();
      await expect(floor.tile(TABLES[1])).toBeInViewport();
      const [first, second] = await Promise.all([TABLES[1], TABLES[2]].map((one) => floor.tile(one).boundingBox()));
      // Arabic runs from right to left, so T2 lies to the left of T1 and the difference turns
      // negative. A missing box gives NaN, which equals neither number, so the check fails instead
      // of passing by accident.
      expect(Number(second?.x) - Number(first?.x)).toBe(locale === 'ar' ? -180 : 180);
    });
  }
});

test('a free table is opened, served, cashed and free again, as a second terminal sees it', async ({
  page,
  terminal,
  secondTerminal,
  venue,
}) => {
  // Has to come before the colleague's page is opened, so that its polling timers are created on
  // the fake clock. The first terminal keeps real time.
  await secondTerminal.page.clock.install();
  const [floor, colleague] = await Promise.all([openFloor(terminal), openFloor(secondTerminal, { staff: manager })]);
  const checkout = new Checkout(page);
  const expectSeen = (name: RegExp) =>
    afterPolling(colleague.page, () => expect(colleague.table(TABLES[4])).toHaveAccessibleName(name, SOON));

  await floor.show(TABLES[4]);
  await floor.table(TABLES[4]).click();
  await checkout.tap(schnitzel, pils);
  await checkout.action('fireToKitchen');
  await expectSeen(/^T4 · belegt · .* Anna Berger · \d Min. · 26,30/);

  await expect.poll(() => venue.books.orders[0]?.firedAt).toBeDefined();
  // Written straight into the books in place of the kitchen's work. The colleague's next poll then
  // shows the table as ready to be cashed.
  for (const item of venue.books.orders[0]?.items ?? []) item.status = 'SERVED';
  await expectSeen(/^T4 · zu kassieren/);

  await floor.enter();
  await floor.table(TABLES[4]).click();
  await checkout.expectDue(26.3);
  await checkout.pay('card');
  await expectSeen(/^T4 · frei · 4P · Gastraum$/);
  expect(venue.books.orders).toMatchObject([{ tableId: TABLES[4].id, type: 'DINE_IN', status: 'PAID' }]);
});

/**
 * Each entry starts from the orders of `seatGuests`, 26,30 at T1 and 2,50 at T2, and lists the
 * bill cards expected afterwards. Moving the Pils for 3,80 leaves 22,50 at T1 and makes 2,50 +
 * 3,80 = 6,30 at T2. Merging gives 26,30 + 2,50 = 28,80 on a single card. Splitting puts the 3,80
 * on T5 and leaves T2 alone.
 */
const OPERATIONS = [
  {
    action: 'transferStaff',
    choose: (dialog: Locator) => dialog.getByRole('button', { name: STAFF.cashier.name }).click(),
    submit: 'Übergeben',
    cards: [/T1.*Clara Nowak 26,30/, /T2.*Ben Yilmaz 2,50/],
  },
  {
    action: 'moveTable',
    choose: (dialog: Locator) => tick(dialog, 'Pils', 'Tisch T2'),
    submit: 'Verschieben',
    cards: [/T1.* 22,50/, /T2.* 6,30/],
  },
  {
    action: 'mergeTables',
    choose: (dialog: Locator) => tick(dialog, 'Tisch T2'),
    submit: 'Zusammenlegen',
    cards: [/T1.* 28,80/],
  },
  {
    action: 'splitTable',
    async choose(dialog: Locator) {
      await tick(dialog, 'Pils');
      await dialog.getByRole('combobox').selectOption('Tisch T5');
    },
    submit: 'Abtrennen',
    cards: [/T1.* 22,50/, /T2.* 2,50/, /T5.* 3,80/],
  },
] as const;

for (const staff of [STAFF.waiter, manager]) {
  test(`a ${staff.role} transfers, moves, merges and splits from the floor`, async ({ page, terminal, venue }) => {
    test.slow();
    const floor = await openFloor(terminal, { staff });
    const dialog = page.getByRole('dialog').first();

    for (const { action, choose, submit, cards } of OPERATIONS) {
      // Empties the array in place, so the server keeps using the same one. Without this, the
      // result of one operation would distort the sums of the next.
      venue.books.orders.length = 0;
      seatGuests(venue);
      await floor.show(TABLES[11]);
      await floor.show(TABLES[1]);
      await floor.action(TABLES[1], action);
      await choose(dialog);
      await tapButton(dialog, submit);
      // A waiter needs the manager's PIN for these operations. The wrong PIN comes first to show
      // that the dialog survives it with its choice intact: it is submitted again without choosing
      // anew.
      if (staff !== manager) {
        await approve(page, WRONG_PIN);
        await expect(dialog.getByRole('alert')).toContainText('Die Manager-PIN ist falsch.');
        await tapButton(dialog, submit);
        await approve(page);
      }
      await expect(dialog).toBeHidden();
      // The second argument labels a failure with the operation, which the loop would otherwise
      // hide. The array also fixes the number of cards, so a leftover card at T2 after merging
      // would fail.
      await expect(page.locator('.table-card.tstate-bill'), action).toHaveText([...cards]);
    }
  });
}

test('the last pick in a table’s menu wins over one whose order was read slowly', async ({ page, terminal, venue }) => {
  const [, last] = seatGuests(venue);
  const floor = await openFloor(terminal, { staff: manager });
  const dialog = page.getByRole('dialog');
  // Lasting, so that it holds the order reads of both picks and not just the first one.
  const reading = venue.faults.hold('orders.details', { lasting: true });
  await floor.action(TABLES[1], 'mergeTables');
  // Without this wait the second pick might come before the first read is under way, and there
  // would be nothing slow to compete with.
  await reading.reached;
  await floor.action(TABLES[2], 'mergeTables');
  reading.release();

  // T1 is on offer only if the dialog belongs to T2, the last pick. The merged order confirms it:
  // T2's espresso stands first, followed by the items from T1.
  await tick(dialog, 'Tisch T1');
  await tapButton(dialog, 'Zusammenlegen');
  await expect(dialog).toBeHidden();
  expect(productsOn(last)).toEqual([espresso.id, schnitzel.id, pils.id]);
});

test('an order that has gone is neither transferred nor edited, nor is the next one at its table', async ({
  page,
  terminal,
  venue,
}) => {
  const [first, second] = seatGuests(venue);
  await page.clock.install();
  const floor = await openFloor(terminal, { staff: manager });
  const dialog = page.getByRole('dialog');

  await floor.action(TABLES[1], 'transferStaff');
  await OPERATIONS[0].choose(dialog);
  // The order the dialog was opened for is paid, and another one for 3,50 takes its table. Waiting
  // until the tile shows that amount makes sure the page knows the new order before the dialog is
  // submitted.
  venue.payOrder(first);
  venue.openOrder({ table: TABLES[1], items: [cola] });
  await afterPolling(page, () => expect(floor.tile(TABLES[1])).toContainText('3,50', SOON));
  await tapButton(dialog, 'Übergeben');
  await expect(dialog.getByRole('alert')).toHaveText('Aktion fehlgeschlagen: Keine offenen Positionen.');
  // The page itself refuses, so no transfer reaches the server and the new cola order cannot be
  // handed over by mistake.
  expect(venue.requestsTo('orders.transfer')).toEqual([]);
  await tapButton(dialog, 'Abbrechen');

  await floor.action(TABLES[2], 'tableNote');
  venue.payOrder(second);
  await afterPolling(page, () => expect(floor.details).toBeHidden(SOON));
  // The details have closed by themselves, so a single step back leaves the floor.
  await tapButton(page.getByRole('banner'), 'Zurück');
  await expect(floor.screen).toBeHidden();
});

test('what is owed to the kitchen follows items that are moved from the floor', async ({ page, terminal, venue }) => {
  const [, target] = seatGuests(venue);
  const checkout = await openCheckout(terminal, { staff: manager });
  const floor = new Floor(page);
  await checkout.goToTable(TABLES[1]);
  await checkout.tap(cola);
  // Makes the first sending to the kitchen fail, so the cola is booked at T1 but still owed to the
  // kitchen.
  venue.faults.status('orders.fire', 503);
  await checkout.action('fireToKitchen');
  await expect(checkout.resendButton).toBeVisible();

  await floor.enter();
  await floor.action(TABLES[1], 'moveTable');
  await tick(page.getByRole('dialog'), cola.name, 'Tisch T2');
  await tapButton(page.getByRole('dialog'), 'Verschieben');
  // The cola for 3,50 has joined the espresso for 2,50.
  await expect(floor.tile(TABLES[2])).toContainText('6,00');

  await floor.table(TABLES[2]).click();
  await checkout.resendButton.click();
  // The empty object stands for the espresso, about which nothing is claimed, but it keeps the
  // length at two. The status shows that the resend from T2 reached the item that was booked at
  // T1.
  await expect.poll(() => target.items).toMatchObject([{}, { productId: cola.id, status: 'SENT_TO_KDS' }]);
});

test('an order with a payment in doubt is left alone on the floor too', async ({ page, terminal, venue }) => {
  const [order] = seatGuests(venue);
  const checkout = await openCheckout(terminal, { staff: manager });
  const floor = new Floor(page);
  const dialog = page.getByRole('dialog');
  await checkout.goToTable(TABLES[1]);
  // The connection breaks during the payment, so the terminal cannot tell whether it went through.
  // Cancelling the payment view does not settle that doubt.
  venue.faults.drop('payment.manual');
  await checkout.startPayment('card');
  await expect(checkout.payment.getByRole('alert').first()).toBeVisible();
  await checkout.cancelPayment();

  await floor.enter();
  await floor.action(TABLES[2], 'mergeTables');
  await tick(dialog, 'Tisch T1');
  await tapButton(dialog, 'Zusammenlegen');
  await expect(dialog.getByRole('alert')).toContainText(checkout.texts.paymentRetry);
  // The refusal has to come before anything is moved, so T1's order still holds both of its items.
  expect(productsOn(order)).toEqual([schnitzel.id, pils.id]);
});

test('guests and note are saved, and a note wipes nothing that could not be read', async ({ terminal, venue }) => {
  const [order] = seatGuests(venue);
  const floor = await openFloor(terminal, { staff: manager });
  async function saveNote(note: string) {
    await floor.details.getByRole('textbox', { name: 'Notiz' }).fill(note);
    await tapButton(floor.details, 'Speichern');
    await expect(floor.details).toBeHidden();
  }

  await floor.action(TABLES[1], 'guestCount');
  await expect(floor.details.getByRole('spinbutton', { name: 'Gäste' })).toHaveValue('2');
  await tapButton(floor.details, 'Mehr Gäste');
  await saveNote(' Geburtstag ');
  // One tap raises the two guests to three, and the blanks around the note are trimmed.
  expect(order).toMatchObject({ guestCount: 3, note: 'Geburtstag' });

  // The dialog now opens without knowing the note already stored. Saving must therefore add to it:
  // 'Geburtstag' stays, and 'Nussallergie' follows on a new line. The guest count of three is left
  // alone as well.
  const failedRead = venue.faults.status('orders.details', 500);
  await floor.action(TABLES[1], 'tableNote');
  await failedRead.reached;
  await saveNote('Nussallergie');
  expect(order).toMatchObject({ guestCount: 3, note: 'Geburtstag\nNussallergie' });
});

test('a reservation is refused at a taken table, assigned, released and seated', async ({ page, terminal, venue }) => {
  venue.reserve({ guestName: 'Hartmann', table: TABLES[7] });
  const reservation = venue.reserve({ guestName: 'Demir', partySize: 4, status: 'PENDING' });
  const floor = await openFloor(terminal, { staff: manager });
  const card = page.getByRole('button', { name: /^Reservierungen · \d\d:\d\d · Demir · 4 Gäste/ });
  const choice = floor.panel.getByLabel('Tisch zuweisen für Demir');
  await card.click();

  await choice.selectOption('T7 · 10P');
  await expect(floor.panel.getByRole('alert')).toHaveText('Dieser Tisch ist in dieser Zeit schon vergeben.');
  // A refused choice falls back to the empty value, so the panel does not show a table that was
  // not assigned.
  await expect(choice).toHaveValue('');

  await choice.selectOption('T4 · 4P');
  await expect(floor.tile(TABLES[4])).toContainText('reserviert');
  await expect(card).toContainText('T4');
  await expect(floor.panel.getByRole('alert')).toBeHidden();

  await choice.selectOption('kein Tisch');
  await expect(floor.tile(TABLES[4])).toContainText('frei');

  await tapButton(floor.panel, 'Demir setzen');
  await expect(card).toBeHidden();
  // The name matches as a substring, so this counts the seat buttons of all rows. One is left
  // after Demir's row has gone.
  await expect(floor.panel.getByRole('button', { name: 'setzen' })).toHaveCount(1);
  // The table was released before seating, so the reservation ends as seated without one.
  expect(reservation).toMatchObject({ status: 'SEATED', tableId: null });

  await floor.openMenu(TABLES[4]);
  await page.keyboard.press('Escape');
  await expect(page.getByRole('menu')).toBeHidden();
  // The earlier Escape closed just the menu. This one, pressed inside the panel, closes the panel.
  await choice.press('Escape');
  await expect(floor.panel).toBeHidden();
});

test('the panel keeps its place through an assignment', async ({ terminal, venue }) => {
  // Sixteen reservations make the list long enough that its last row has to be scrolled to. A list
  // that jumped back to its top after the assignment would push that row out of view.
  for (let guest = 10; guest <= 25; guest++) venue.reserve({ guestName: `Gast ${guest}` });
  const floor = await openFloor(terminal, { staff: manager });
  await floor.action(TABLES[1], 'assignReservation');
  const lastRow = floor.panel.getByRole('listitem').last();
  await lastRow.scrollIntoViewIfNeeded();
  await lastRow.getByRole('combobox').selectOption('T4 · 4P');
  await expect(lastRow).toContainText('Gäste · T4');
  await expect(lastRow).toBeInViewport();
});

test('back closes one thing at a time, and nothing under the PIN pad', async ({ page, terminal, venue, phone }) => {
  seatGuests(venue);
  await phone.install();
  const floor = await openFloor(terminal);
  const dialog = page.getByRole('dialog').first();
  await floor.action(TABLES[1], 'assignReservation');

  // The answer succeeds, but its `items` are not a list. The floor reports it like a failed
  // connection and opens no dialog on it.
  venue.faults.status('orders.details', 200, { body: { items: 'none' } });
  await floor.action(TABLES[1], 'mergeTables');
  await expect(floor.screen.getByRole('alert')).toHaveText(textsOf('de').errors.ConnectException);

  await floor.action(TABLES[1], 'mergeTables');
  await tick(dialog, 'Tisch T2');
  // The next successful attempt also clears the message of the failed one.
  await expect(floor.screen.getByRole('alert')).toBeHidden();
  await tapButton(dialog, 'Zusammenlegen');
  await expect(pinPad(page)).toBeVisible();
  // This press must change nothing: the PIN pad is still there to be cancelled, and the merge
  // dialog behind it can still be submitted.
  await phone.pressBack();
  await tapButton(pinPad(page), 'Abbrechen');
  await expect(dialog.getByRole('button', { name: 'Zusammenlegen', exact: true })).toBeEnabled();

  // Every round closes what the previous step opened, starting with the merge dialog, and then
  // opens the next thing. The panel has to outlast all four rounds. `null` opens nothing more, so
  // the two presses after the loop close the panel and then the floor.
  for (const next of ['tableNote', 'transferStaff', 'menu', null] as const) {
    await phone.pressBack();
    await expect(dialog).toBeHidden();
    await expect(floor.panel).toBeVisible();
    if (next) await (next === 'menu' ? floor.openMenu(TABLES[1]) : floor.action(TABLES[1], next));
  }
  await phone.pressBack();
  await expect(floor.panel).toBeHidden();
  await expect(floor.screen).toBeVisible();
  await phone.pressBack();
  await expect(floor.screen).toBeHidden();
});

for (const { host, hints, tableCount } of [
  { host: 'the desktop shell shows its cached plan', hints: [/^Offline/], tableCount: 10 },
  { host: 'a browser says why', hints: [/^Tischplan konnte nicht geladen werden: ./, /^Noch keine/], tableCount: 0 },
]) {
  test(`without a server ${host}, and recovers`, async ({ page, terminal, venue, desktop }) => {
    seatGuests(venue);
    // Installed for the case that expects ten tables from a cached plan. The browser case goes
    // without it and ends up with none.
    if (tableCount > 0) await desktop.install();
    await page.clock.install();
    const floor = await openFloor(terminal, { staff: manager });
    await expect(floor.tile(TABLES[1])).toContainText('Ben Yilmaz');
    // The floor is left while the server still answers and entered again once it is down, so the
    // second visit has to cope without a server from its start.
    await tapButton(page.getByRole('banner'), 'Zurück');

    venue.stop();
    await floor.enter();
    await expect(floor.hints).toHaveText(hints);
    await expect(floor.names).toHaveCount(tableCount);
    // Eight of the ten cached tables are free, as the seated guests take T1 and T2. Without a plan
    // the number is unknown and shown as a dash, not as zero.
    await expect(floor.legend.first()).toHaveText(tableCount > 0 ? 'frei 8' : 'frei –');

    venue.restart();
    await afterPolling(page, () => expect(floor.hints).toHaveCount(0, SOON));
    await afterPolling(page, () => expect(floor.tile(TABLES[1])).toContainText(/Gastraum.*Ben Yilmaz/, SOON));
    await expect(floor.names).toHaveCount(10);
    await expect(floor.area('Terrasse')).toBeVisible();
  });
}

test.describe('with 200 tables', () => {
  test.use({ venueOptions: { tableCount: 200, busyFloor: true } });

  test('a poll touches only the table that changed, and an action keeps the place', async ({
    page,
    terminal,
    venue,
  }) => {
    const table = { id: 'table-199' };
    await page.clock.install();
    const floor = await openFloor(terminal, { staff: manager });
    await expect(floor.names).toHaveCount(200);
    await expect(floor.tile({ id: 'table-14' })).toContainText(/Gastraum.*Ben Yilmaz/);
    // Returns a handle to a set that lives in the page, so the observer goes on filling it after
    // this call. It starts once the cards have settled, otherwise the first rendering would be
    // recorded too.
    const touched = await page.locator('.table-cards').evaluateHandle((cards) => {
      const ids = new Set<string | undefined>();
      new MutationObserver((records) => {
        for (const { target, addedNodes, removedNodes } of records) {
          // When the list itself changes, the cards added or removed are what counts. Any other
          // change is put down to the node it happened in.
          for (const node of target === cards ? [...addedNodes, ...removedNodes] : [target]) {
            // Text nodes have no `closest`, so their parent element is used for finding the card.
            const element = node instanceof Element ? node : node.parentElement;
            ids.add(element?.closest<HTMLElement>('[data-testid]')?.dataset.testid);
          }
        }
      }).observe(cards, { subtree: true, childList: true, attributes: true, characterData: true });
      return ids;
    });

    venue.openOrder({ table, items: [pils], status: 'SERVED' });
    await page.clock.fastForward(POLL_MS);
    await expect(floor.tile(table)).toContainText('zu kassieren');
    // The set holds each card once, however often it changed. Re-rendering any other card would
    // add a second id and fail the comparison.
    expect(await touched.evaluate((ids) => [...ids])).toEqual([`table-card-${table.id}`]);

    const farDown = { id: 'table-200' };
    await floor.action(farDown, 'guestCount');
    await tapButton(floor.details, 'Speichern');
    await expect(floor.details).toBeHidden();
    // The last of 200 tables is far down the list, so it would be out of view if saving had reset
    // the scroll position.
    await expect(floor.tile(farDown)).toBeInViewport();
  });
});
