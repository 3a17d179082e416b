import { TABLES } from '../demo/venue-server/seed/floorPlans';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { STAFF } from '../demo/venue-server/seed/world';
import { type Checkout, openCheckout } from './support/checkout';
import { expect, test } from './support/fixtures';
import { approve, tapButton, WRONG_PIN } from './support/tableService';

async function grant(checkout: Checkout, kind: string, value: string, pin: string = STAFF.manager.pin) {
  const dialog = checkout.page.getByRole('dialog', { name: 'Rabatt gewähren' });
  await checkout.action('discount');
  await tapButton(dialog, kind);
  await dialog.getByRole('textbox').first().fill(value);
  await dialog.getByLabel('Grund (optional)').fill(' Stammgast ');
  await tapButton(dialog, 'Rabatt anwenden');
  await approve(checkout.page, pin);
  await expect(dialog).toBeHidden();
}

for (const [kind, value, sent, cents] of [
  ['Fester Betrag', '2,55', { type: 'FIXED', amountCents: 255 }, 2845],
  ['Prozent', '12,5', { type: 'PERCENT', percent: 12.5 }, 2712],
  ['Auf runde Summe', '30', { type: 'TARGET', targetGrossCents: 3000 }, 3000],
] as const) {
  test(`"${kind}" over two VAT rates is booked and paid as it was shown`, async ({ terminal, venue }) => {
    const checkout = await openCheckout(terminal);
    await checkout.tap(PRODUCTS.schnitzel, PRODUCTS.honig);
    await grant(checkout, kind, value);
    await checkout.expectDue(cents / 100);
    await checkout.pay('card');

    expect(venue.requestsTo('orders.create').map(({ body }) => body.discount)).toEqual([
      { ...sent, reason: 'Stammgast', managerPin: STAFF.manager.pin },
    ]);
    expect(venue.books.orders).toMatchObject([{ status: 'PAID' }]);
    expect(venue.books.payments).toMatchObject([{ amountCents: cents }]);
  });
}

test('a wrong PIN books nothing; the discount can then be removed', async ({ terminal, venue }) => {
  const checkout = await openCheckout(terminal);
  await checkout.tap(PRODUCTS.schnitzel);
  await grant(checkout, 'Prozent', '50', WRONG_PIN);
  await checkout.startPayment('card');
  await expect(checkout.message).toHaveText('Die Manager-PIN ist falsch.');
  expect(venue.books.orders).toEqual([]);

  await checkout.cancelPayment();
  await checkout.action('clearDiscount');
  await checkout.pay('card');
  expect(venue.books.payments).toMatchObject([{ amountCents: 2250 }]);
});

test('a counter sale given away whole ends once it is booked, and is cooked', async ({ page, terminal, venue }) => {
  const checkout = await openCheckout(terminal);
  await checkout.tap(PRODUCTS.schnitzel);
  await grant(checkout, 'Prozent', '100');
  await page.getByTestId('kasse-split').click();
  await tapButton(page.getByRole('dialog'), 'Fertig');

  await expect(checkout.bookedItems).toHaveCount(0);
  await expect.poll(() => venue.books.orders).toMatchObject([{ items: [{ totalCents: 0, status: 'SENT_TO_KDS' }] }]);
});

test('at a table it covers the new lines only, and only once', async ({ terminal, venue }) => {
  const order = venue.openOrder({ table: TABLES[1], items: [PRODUCTS.schnitzel] });
  const checkout = await openCheckout(terminal);
  await checkout.goToTable(TABLES[1]);
  await checkout.tap(PRODUCTS.pils);
  await grant(checkout, 'Prozent', '50');
  await checkout.action('fireToKitchen');
  await expect(checkout.lines).toHaveCount(0);

  await checkout.tap(PRODUCTS.pils);
  await checkout.expectDue(28.2);
  await checkout.pay('card');
  expect(order).toMatchObject({
    status: 'PAID',
    items: [{ totalCents: 2250 }, { totalCents: 190 }, { totalCents: 380 }],
  });
});
