/*
 * Follows tickets across the kitchen board and compares what the screen shows with the item
 * statuses in the venue's own books. Orders are put straight into the running venue or booked on a
 * second terminal, then moved on by pressing the board's buttons. Further tests cut the
 * connection, edit stations, and check layout and accessibility. Texts are taken from the opened
 * kitchen's language, so the same steps work in several locales.
 */
import { TABLES } from '../demo/venue-server/seed/floorPlans';
import { STATIONS } from '../demo/venue-server/seed/kitchen';
import { CATEGORIES, PRODUCTS } from '../demo/venue-server/seed/menu';
import { STAFF } from '../demo/venue-server/seed/world';
import type { Order } from '../demo/venue-server/state';
import { expectAccessible } from './support/axe';
import { openCheckout } from './support/checkout';
import { expect, test } from './support/fixtures';
import { openKitchen } from './support/kitchenDisplay';
import { expectNothingCutOff, PHONE } from './support/layout';

const { schnitzel, margherita, pils, bruschetta } = PRODUCTS;

/**
 * Keeps the order in which the items were booked, so the expected lists below depend on position.
 */
const statusesOf = (order: Order) => order.items.map(({ status }) => status);

/** Runs in the page: notes each beep and each flash. */
function watchAlerts(): void {
  const alerts: string[] = [];
  const { start } = OscillatorNode.prototype;
  // A plain function, not an arrow, because "this" has to be the oscillator being started. The
  // original start is still called, so the page goes on sounding.
  OscillatorNode.prototype.start = function (when) {
    alerts.push(`beep ${this.frequency.value}`);
    start.call(this, when);
  };
  // Looks inside an added node, not at the node itself, and skips text nodes. One added subtree
  // counts as one flash, however many marks it holds.
  const noteFlash = (node: Node) => node instanceof Element && node.querySelector('.arrived') && alerts.push('flash');
  // The document is observed rather than its body, which does not exist yet when an init script
  // runs.
  new MutationObserver((changes) => {
    for (const { addedNodes } of changes) addedNodes.forEach(noteFlash);
  }).observe(document, { childList: true, subtree: true });
  // Put on the window so that the test can read the list by name at the end.
  Object.assign(window, { alerts });
}

test('an order goes from the waiter through the kitchen, and the waiter’s tab follows', async ({
  page,
  terminal,
  secondTerminal,
  venue,
}) => {
  test.slow();
  const order = venue.openOrder({ table: TABLES[2], items: [schnitzel, margherita] });
  await page.addInitScript(watchAlerts);
  // Only the waiter's clock is replaced. Its time can then be jumped ahead while the kitchen's
  // goes on normally.
  await secondTerminal.page.clock.install();
  const [kitchen, checkout] = await Promise.all([openKitchen(terminal), openCheckout(secondTerminal)]);
  const { texts } = kitchen;
  const { tableStatus } = checkout.texts;
  // Jump and look are repeated together: if one jump of 8 seconds brings no new state within a
  // second, the next try jumps again.
  const expectTab = (text: string) =>
    expect(async () => {
      await secondTerminal.page.clock.fastForward(8000);
      await expect(checkout.tab(TABLES[2])).toContainText(text, { timeout: 1000 });
    }).toPass();

  // The touch that lets the page sound.
  await page.getByText(texts.empty).click();
  await checkout.goToTable(TABLES[2]);
  await checkout.tap(pils);
  await checkout.lines.first().press('F2');
  await secondTerminal.page.getByRole('dialog').getByRole('textbox').fill('Nussallergie');
  await secondTerminal.page.getByRole('button', { name: 'Speichern', exact: true }).click();
  await checkout.action('fireToKitchen');
  await expect(kitchen.lane(texts.laneWaiting)).toContainText(`Tisch ${TABLES[2].name}`);
  // The note has to stand on the entry of the pils, not just somewhere on the ticket.
  await expect(page.getByRole('listitem').filter({ hasText: pils.name })).toContainText('! Nussallergie');
  // The mark of a new ticket is temporary; the steps go on once it has gone.
  await expect(page.locator('.arrived')).toHaveCount(0);

  await kitchen.press(`${schnitzel.name}: Status weiterschalten`);
  await expect(kitchen.lane(texts.lanePreparing)).toHaveCount(1);
  await kitchen.press(`${pils.name} stornieren`);
  // The first press only asks; the item is cancelled by this one, inside the dialog.
  await kitchen.press(texts.cancelItem, page.getByRole('dialog'));
  await expect(kitchen.ticket(order)).not.toContainText(pils.name);

  await kitchen.press(texts.bumpAll);
  await expect(kitchen.lane(texts.laneReady)).toHaveCount(1);
  await expectTab(tableStatus.ready);
  await kitchen.press(texts.recall);
  await expect(kitchen.lane(texts.lanePreparing)).toHaveCount(1);
  await kitchen.setState(schnitzel, texts.statusServed);
  await kitchen.setState(margherita, texts.statusServed);
  await expect(page.getByText(texts.empty)).toBeVisible();
  await expectTab(tableStatus.served);

  // The cancelled pils has left the ticket but remains in the order, third because it was booked
  // last.
  expect(statusesOf(order)).toEqual(['SERVED', 'SERVED', 'CANCELLED']);
  // Two beeps of 880 Hz and one flash for the entire run: the status changes after the arrival
  // must add none.
  expect(await page.evaluate('alerts')).toEqual(['beep 880', 'beep 880', 'flash']);
});

test('courses are fired and held, and stations filter the board, its sums and what its buttons reach', async ({
  page,
  terminal,
  venue,
}) => {
  // The second course is held back as PENDING, so its three schnitzel do not count until it is
  // fired.
  const party = venue.openTicket({
    items: [bruschetta, { ...schnitzel, quantity: 3, courseNumber: 2, status: 'PENDING' }],
    minutesAgo: 11,
  });
  const pizza = venue.openTicket({ items: [margherita, schnitzel], minutesAgo: 12 });
  const kitchen = await openKitchen(terminal);
  const { texts } = kitchen;
  const sums = page.getByRole('region', { name: texts.allDayTitle }).getByRole('listitem');

  await kitchen.press(texts.allDayTitle);
  await kitchen.press(texts.fireCourse);
  // Three schnitzel from the course just fired and one from the other ticket make 4.
  await expect(sums.first()).toHaveText(`4 ${schnitzel.name} ${STATIONS.stove.name}`);
  await kitchen.press(texts.holdCourse, kitchen.ticket(party).locator('.ticket-course').last());
  await expect(kitchen.ticket(party)).toContainText(texts.notFiredYet);

  await kitchen.press(STATIONS.oven.displayName);
  await expect(sums).toHaveText([/Margherita/]);
  await kitchen.press(STATIONS.pantry.displayName);
  // Choosing the pantry adds to the oven instead of replacing it, so the sums list both dishes.
  await expect(sums).toHaveText([/Bruschetta/, /Margherita/]);

  await kitchen.press(texts.displayTitle);
  await kitchen.press(texts.view.grid);
  await page.getByLabel(texts.autoBumpHeading).fill('10');
  await kitchen.press(texts.displayClose);
  await expect(kitchen.tickets).toContainText([texts.recall, texts.bumpAll]);
  await expect(kitchen.lane(texts.laneReady)).toHaveCount(0);
  // The margherita became ready without a press. The schnitzel on the same ticket belongs to the
  // stove, which is not among the chosen stations, and stays as it was.
  expect([statusesOf(pizza), statusesOf(party)]).toEqual([
    ['READY', 'SENT_TO_KDS'],
    ['SENT_TO_KDS', 'PENDING'],
  ]);

  // Only the party's ticket still offers this button. It reaches the bruschetta, while the held
  // course stays PENDING.
  await kitchen.press(texts.bumpAll);
  await expect(kitchen.tickets).toContainText([texts.recall, texts.recall]);
  await kitchen.press(texts.recall, kitchen.ticket(pizza));
  await expect(kitchen.tickets).toContainText([texts.bumpAll, texts.recall]);
  // Recalling puts the margherita at PREPARING, not back at the SENT_TO_KDS it had before it
  // became ready.
  expect([statusesOf(pizza), statusesOf(party)]).toEqual([
    ['PREPARING', 'SENT_TO_KDS'],
    ['READY', 'PENDING'],
  ]);
});

test('what is tapped without a server survives a reload and arrives once, in order', async ({
  page,
  terminal,
  venue,
}) => {
  test.slow();
  const first = venue.openTicket({ items: [schnitzel, pils] });
  const second = venue.openTicket({ items: [margherita] });
  await page.clock.install();
  const kitchen = await openKitchen(terminal);
  const { texts } = kitchen;
  // Leaves out the board's reading requests, so only what was tapped is counted.
  const actionsSent = () => venue.requests.filter(({ route, method }) => route.startsWith('kds.') && method === 'POST');
  // With the clock still, no flush disables a button under the finger.
  await page.clock.pauseAt(Date.now() + 60_000);

  venue.stop();
  await expect(kitchen.notices).toContainText(texts.offlineHint);
  await kitchen.setState(schnitzel, texts.statusStarted);
  await kitchen.press(texts.bumpAll, kitchen.ticket(second));
  await kitchen.setState(schnitzel, texts.statusReady);
  await kitchen.setState(pils, texts.statusServed);
  // Four taps make three actions: the later status of the schnitzel takes the place of the earlier
  // one, which is never sent.
  await expect(kitchen.notices).toContainText('3 Aktionen eingereiht');

  // Timers stand still while the clock is paused, so it has to run again before the page can catch
  // up.
  await page.clock.resume();
  await page.reload();
  venue.restart();
  await terminal.signIn(STAFF.cook);
  await kitchen.enter();
  await kitchen.expectLive();
  // Exactly three requests also show that nothing was sent twice after the reload.
  expect(actionsSent().map(({ route, body }) => body.status ?? route)).toEqual(['READY', 'READY', 'SERVED']);
  expect([statusesOf(first), statusesOf(second)]).toEqual([['READY', 'SERVED'], ['READY']]);

  // Without a reload, the channel comes back by itself, and with it what waited.
  venue.stop();
  await expect(kitchen.notices).toContainText(texts.offlineHint);
  await kitchen.press(texts.recall, kitchen.ticket(second));
  await expect(kitchen.notices).toContainText('1 Aktion eingereiht');
  venue.restart();
  await kitchen.expectLive();
  await expect(kitchen.lane(texts.lanePreparing)).toContainText(margherita.name);
  // After two outages a single listener may remain; a channel left over from before a reconnection
  // would make it more.
  await expect.poll(venue.realtimeListeners).toBe(1);
});

test('the owner creates a station, routes a category to it, renames it and switches it off', async ({
  page,
  terminal,
  venue,
}) => {
  venue.openTicket({ items: [schnitzel] });
  const kitchen = await openKitchen(terminal, { staff: STAFF.owner, storage: { 'pos-terminal-osk': 'off' } });
  const { texts } = kitchen;
  const stationBar = page.getByRole('group', { name: texts.stationFilter });
  // Found by the internal name, which stays "wok" when the display name becomes "Asia". The
  // locator therefore holds through renaming and switching off.
  const row = page.locator('.station-row', { has: page.locator('.station-name', { hasText: 'wok' }) });

  await kitchen.press(texts.stationsTitle);
  await page.getByLabel(texts.stationName).fill('wok');
  await kitchen.press(texts.stationCreate);
  await page.getByLabel(`Station für ${CATEGORIES.mains.name}`).selectOption({ label: 'wok' });
  // The ticket was there before the station, and still has to show the new routing.
  await expect(kitchen.tickets).toContainText(`${schnitzel.name} wok`);

  await kitchen.press(texts.stationEdit, row);
  await page.getByRole('dialog', { name: texts.stationEditTitle }).getByLabel(texts.stationDisplayName).fill('Asia');
  await kitchen.press(texts.stationSave);
  await expect(stationBar).toContainText('Asia');
  await kitchen.press(texts.stationDeactivate, row);
  await expect(row).toContainText(texts.stationInactive);
  // A station switched off stays in the list, marked as inactive, but can no longer be chosen as a
  // filter.
  await expect(stationBar).not.toContainText('Asia');
});

test('the age of a ticket covers nothing beside it', async ({ page, terminal, venue }) => {
  await page.setViewportSize({ width: 1024, height: 768 });
  venue.openTicket({ items: [schnitzel], guestName: 'Jan Petersen', source: 'WOLT', minutesAgo: 122 });
  await openKitchen(terminal);
  const boxOf = async (selector: string) => (await page.locator(selector).boundingBox()) ?? { y: 0, height: 0 };
  const [age, source] = [await boxOf('.age'), await boxOf('.ticket-source')];
  // The source has to begin at or below the lower edge of the age: an age at y 100 with height 20
  // allows 120 or more.
  expect(source.y).toBeGreaterThanOrEqual(age.y + age.height);
});

test.describe('in mid-service', () => {
  test.use({ venueOptions: { kitchenTickets: true } });

  test('the board and its dialogs are accessible', async ({ page, terminal }) => {
    test.slow();
    // In Polish, the name of the display options has no word in common with their button.
    const kitchen = await openKitchen(terminal, { staff: STAFF.owner, locale: 'pl' });
    const { texts } = kitchen;
    await kitchen.press(texts.allDayTitle);
    await expectAccessible(page, 'the board');
    // The board behind the dialogs is checked over again each time: a short one is quicker.
    await kitchen.press(STATIONS.oven.displayName);
    await page.getByTitle(texts.cancelItem).first().click();
    await expectAccessible(page, 'the question before a void');
    await kitchen.press(texts.cancelAbort);
    await page.getByRole('button', { name: texts.displayTitle }).click();
    await expectAccessible(page, 'the display options');
    await kitchen.press(texts.displayClose);
    await kitchen.press(texts.stationsTitle);
    // The check has to wait for the routing section, or it would judge a dialog only half filled.
    // Being attached is enough, as the section need not be in view.
    await expect(page.getByText(texts.routingTitle)).toBeAttached();
    await expectAccessible(page, 'the stations');
    await kitchen.press(texts.stationEdit, page.locator('.station-row').first());
    await expectAccessible(page, 'a station being edited');
  });

  for (const locale of ['el', 'ar'] as const) {
    test(`a phone shows one lane at a time, with nothing cut off in "${locale}"`, async ({ page, terminal }) => {
      await page.setViewportSize(PHONE);
      const kitchen = await openKitchen(terminal, { locale, staff: STAFF.owner });
      const { texts } = kitchen;
      // The lane's button carries its count, so this press also requires two tickets in
      // preparation.
      await kitchen.press(`${texts.lanePreparing} 2`);
      await expect(kitchen.tickets).toContainText(['Stammtisch', 'Jan Petersen']);
      await expectNothingCutOff(page);
      await kitchen.press(texts.displayTitle);
      await expectNothingCutOff(page);
      await kitchen.press(texts.displayClose);
      await kitchen.press(texts.stationsTitle);
      await expect(page.getByText(texts.routingTitle)).toBeAttached();
      await expectNothingCutOff(page);
    });
  }
});
