import type { Page } from '@playwright/test';
import { HOTEL_STAFF, STAFF, VENUES } from '../demo/venue-server/seed/world';
import { expect, test } from './support/fixtures';
import { PHONE, SMALL_PHONE } from './support/layout';
import { textsOf } from './support/texts';

const dots = (page: Page) => page.getByRole('img', { name: 'PIN-Eingabe' });

async function tapPin(page: Page, pin: string) {
  for (const digit of pin) await page.getByRole('button', { name: digit, exact: true }).click();
}

test('restaurant: after a wrong PIN the right one opens the checkout and clocks in', async ({ page, terminal }) => {
  await terminal.open();
  await tapPin(page, '000000');
  await expect(page.getByRole('alert')).toHaveText('Falsche PIN.');
  await expect(dots(page)).toHaveText('○○○○○○');

  await tapPin(page, STAFF.waiter.pin);
  await expect(page.getByTestId('kasse-search')).toBeVisible();
  await page.getByRole('button', { name: 'Zurück', exact: true }).click();
  const banner = page.getByRole('main').getByRole('status');
  await expect(banner).toContainText(`Eingestempelt: ${STAFF.waiter.name}`);
  await banner.getByRole('button', { name: 'Ausblenden' }).click();
  await expect(banner).toBeHidden();
});

test('on a phone the keys stand still when a message appears', async ({ page, terminal }) => {
  const placeOfKey = () => page.getByRole('button', { name: '5' }).boundingBox();
  await page.setViewportSize(PHONE);
  await terminal.open();
  await tapPin(page, '00000');
  const before = await placeOfKey();
  await tapPin(page, '0');
  await expect(page.getByRole('alert')).toBeVisible();
  expect(await placeOfKey()).toEqual(before);
});

test('hotel: four digits lead to the hotel area and its button back', async ({ page, terminal }) => {
  const { name, role, pin } = HOTEL_STAFF.reception;
  await terminal.open({ venueId: VENUES.hotel.id });
  await tapPin(page, '0000');
  await expect(page.getByRole('alert')).toHaveText('Falsche PIN.');

  await tapPin(page, pin);
  await expect(page.getByText(`Angemeldet: ${name} (${role})`)).toBeVisible();
  await expect(terminal.suite).toBeHidden();
  await page.getByRole('button', { name: 'Zurück zur Anmeldung' }).click();
  await expect(dots(page)).toHaveText('○○○○');
});

test('mixed venue: the area is chosen first and can be chosen again', async ({ page, terminal }) => {
  await terminal.open({ venueId: VENUES.mixed.id });
  await page.getByRole('button', { name: 'Hotel' }).click();
  await page.keyboard.type('12');
  await expect(dots(page)).toHaveText('●●○○');

  await page.getByRole('button', { name: '← Bereich wählen' }).click();
  await page.getByRole('button', { name: 'Restaurant' }).click();
  await expect(dots(page)).toHaveText('○○○○○○');
  await terminal.signIn();
});

for (const viewport of [PHONE, SMALL_PHONE, { width: 768, height: 1024 }, { width: 1366, height: 768 }]) {
  test(`at ${viewport.width} × ${viewport.height} the device's sign-out covers nothing`, async ({ page, terminal }) => {
    await page.setViewportSize(viewport);
    await terminal.open({ venueId: VENUES.mixed.id });
    await page.getByRole('button', { name: textsOf('de').termPinLogin.deviceLogout }).click();
    const expectFree = async () => {
      for (const button of await page.locator('main button:enabled').all()) await button.click({ trial: true });
    };
    await expectFree();
    await page.getByRole('button', { name: 'Restaurant' }).click();
    await page.keyboard.type('1234');
    await expectFree();
    await expect(page.getByRole('alert')).toContainText(VENUES.mixed.organization.name);
  });
}

test('with the server gone nobody is told that the PIN is wrong', async ({ page, terminal, venue }) => {
  venue.stop();
  await terminal.open();
  await terminal.enterPin(STAFF.waiter.pin);
  await expect(page.getByRole('alert')).toHaveText(textsOf('de').errors.ConnectException);

  venue.restart();
  await terminal.signIn();
});

test('a device that has lost its venue id asks for it, and not the server', async ({ page, terminal, venue }) => {
  await terminal.open({ storage: { 'pos.venueId': '' } });
  const field = page.getByLabel('Venue-ID');
  const bind = page.getByRole('button', { name: 'Gerät zuordnen' });
  await field.fill('  ');
  await expect(bind).toBeDisabled();
  await field.fill(` ${VENUES.hotel.id} `);
  expect(venue.requestsTo('auth.venueModules')).toEqual([]);

  await bind.click();
  await expect(dots(page)).toHaveText('○○○○');
  expect(await page.evaluate(() => localStorage.getItem('pos.venueId'))).toBe(VENUES.hotel.id);
});
