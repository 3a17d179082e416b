import { TABLES } from '../demo/venue-server/seed/floorPlans';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { openCheckout } from './support/checkout';
import { expect, test } from './support/hosts';
import { PHONE } from './support/layout';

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
  await expect(checkout.bookedItems).toHaveCount(1);
  await phone.pressBack();
  await expect(checkout.bookedItems).toHaveCount(0);
  await expect(checkout.grid).toBeVisible();

  await phone.pressBack();
  await expect(checkout.grid).toBeHidden();
  await expect(page.getByText('Schnellverkauf am Tresen')).toBeVisible();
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
