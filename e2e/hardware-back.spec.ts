import { TABLES } from '../demo/venue-server/seed/floorPlans';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { DAILY_NOTES, STAFF } from '../demo/venue-server/seed/world';
import { openCheckout } from './support/checkout';
import { expect, test } from './support/hosts';
import { PHONE } from './support/layout';
import { textsOf } from './support/texts';

test.use({ viewport: PHONE });

test('the phone’s back button walks through dialogs, table, module and launcher out of the app', async ({
  page,
  terminal,
  venue,
  phone,
}) => {
  venue.openOrder({ table: TABLES[2], items: [PRODUCTS.pils] });
  await phone.install();
  const checkout = await openCheckout(terminal);
  await checkout.tab(TABLES[2]).click();

  const settings = await terminal.openSettings();
  await phone.pressBack();
  await expect(settings).toBeHidden();

  await checkout.preparePayment('card');
  await phone.pressBack();
  await expect(checkout.payment).toBeHidden();

  await expect(checkout.panel).toBeHidden();
  await phone.pressBack();
  // T2's single Pils is still listed after the order panel has closed. The next press leaves the
  // table, which empties the list but keeps the product grid.
  await expect(checkout.bookedItems).toHaveCount(1);
  await phone.pressBack();
  await expect(checkout.bookedItems).toHaveCount(0);
  await expect(checkout.grid).toBeVisible();

  await phone.pressBack();
  await expect(checkout.grid).toBeHidden();
  await expect(page.getByText('Schnellverkauf am Tresen')).toBeVisible();
  expect(await phone.hasExited()).toBe(false);

  await phone.pressBack();
  // Leaving may take a moment, so the function itself is handed over and asked until it says yes.
  await expect.poll(phone.hasExited).toBe(true);
});

test('at the time clock opened from the PIN login it leads back there, before anything else', async ({
  page,
  terminal,
  phone,
}) => {
  const { timeclock } = textsOf('de');
  // The promise's executor runs at once, so the real function is in place before the route below
  // can use it. Until it is called, requests for the module screens stay pending.
  let letModulesCome = () => {};
  const modulesMayCome = new Promise<void>((resolve) => {
    letModulesCome = resolve;
  });
  await page.route(/moduleScreens-/, (route) => modulesMayCome.then(() => route.continue()));
  await phone.install();
  await terminal.open();
  await phone.pressBack();
  const link = page.locator('.pin-clock');
  await link.click();
  // Takes back the tap on the link although the time clock has not loaded yet.
  await phone.pressBack();
  await expect(link, 'while the time clock is still on its way').toBeVisible();

  letModulesCome();
  await link.click();
  const gate = page.getByRole('heading', { name: timeclock.identifyTitle });
  await expect(gate).toBeVisible();
  // The line break is typed as Enter and submits the PIN.
  await page.keyboard.type(`${STAFF.cook.pin}\n`);
  await expect(page.getByRole('button', { name: timeclock.signOff })).toBeVisible();
  await phone.pressBack();
  await expect(gate).toBeVisible();
  await phone.pressBack();
  await expect(link).toBeVisible();
  expect(await phone.hasExited()).toBe(false);
  await phone.pressBack();
  await expect.poll(phone.hasExited).toBe(true);
});

test('at the PIN login the first press leaves the module, so that the suite opens on the launcher', async ({
  page,
  terminal,
  phone,
}) => {
  await phone.install();
  await terminal.open();
  await phone.pressBack();
  await terminal.signIn();
  await expect(page.getByText('Schnellverkauf am Tresen')).toBeVisible();
  expect(await phone.hasExited()).toBe(false);
});

test('underneath a daily note it does nothing', async ({ page, terminal, venue, phone }) => {
  await phone.install();
  await page.clock.install();
  const checkout = await openCheckout(terminal);
  await checkout.tap(PRODUCTS.pils);
  await checkout.preparePayment('cash');
  venue.addNote(DAILY_NOTES.urgent);
  // Five minutes, enough for the page to fetch the note that was added after it was opened.
  await page.clock.fastForward('05:00');
  const note = page.getByRole('dialog', { name: DAILY_NOTES.urgent.title });
  await expect(note).toBeVisible();

  await phone.pressBack();
  await expect(note).toBeVisible();
  await expect(checkout.payment).toBeVisible();
});
