/*
 * Drives a terminal that is not yet bound to a venue through the owner's sign-in, in a browser
 * against a demo venue server. A test signs in with a seeded account, makes whatever choice of
 * organisation or venue follows, and then compares the screen, the browser's storage and, in the
 * first test, the server's books. The hook opens the terminal before a test's own steps, so a
 * fault armed inside a test meets the sign-in and not the opening.
 */
import type { Page } from '@playwright/test';
import { ACCOUNTS, VENUES } from '../demo/venue-server/seed/world';
import { outwaitDoubleTap } from './support/doubleTap';
import { expect, test } from './support/fixtures';
import { PHONE } from './support/layout';
import { storageOf } from './support/storage';

/**
 * Returns once the button is clicked, without waiting for an answer, so the caller has to wait for
 * the view it expects. The exact names matter: Playwright otherwise matches substrings, and
 * 'Passwort' would also find the button 'Passwort anzeigen'.
 */
async function signInAsOwner(page: Page, { email, password }: { email: string; password: string }) {
  await page.getByLabel('E-Mail').fill(email);
  await page.getByLabel('Passwort', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'Anmelden', exact: true }).click();
}

const pinLogin = (page: Page) => page.getByRole('heading', { name: 'Anmelden mit PIN' });

test.beforeEach(({ terminal }) => terminal.open({ enrolled: false }));

test('one venue: the device is bound at once and keeps nothing of the owner', async ({ page, terminal, venue }) => {
  const { id: venueId, organization, modules } = VENUES.restaurant;
  await signInAsOwner(page, ACCOUNTS.oneVenue);
  await expect(pinLogin(page)).toBeVisible();

  await expect.poll(() => venue.books.terminals).toMatchObject([{ venueId, type: 'POS_WINDOWS' }]);
  // `toEqual` makes this a complete list, so a further key, such as the owner's e-mail, would fail
  // the test. The sync address is derived from the venue's own: `http` becomes `ws`, and `/sync`
  // is appended.
  await expect
    .poll(() => storageOf(page))
    .toEqual({
      'pos.venueId': venueId,
      'pos.orgName': organization.name,
      'pos.deviceId': venue.books.terminals[0]?.deviceId,
      'pos.syncUrl': `${venue.url.replace('http', 'ws')}/sync`,
      'velmora-pos-state': { state: { organization, venueId, modules, pendingOrders: [] }, version: 1 },
    });
  await terminal.signIn();
});

test('two venues: the owner chooses by name', async ({ page }) => {
  await signInAsOwner(page, ACCOUNTS.twoVenues);
  await expect(page.getByRole('button', { name: VENUES.mixed.name })).toContainText(VENUES.mixed.id);
  await outwaitDoubleTap(page);
  await page.getByRole('button', { name: VENUES.hotel.name }).click();

  await expect(page.getByText('Hotel-Personal')).toBeVisible();
  expect(await storageOf(page)).toMatchObject({ 'pos.venueId': VENUES.hotel.id });
});

test('two organisations: back leads one view at a time, and a failure keeps the choice', async ({ page, venue }) => {
  async function press(name: string) {
    const button = page.getByRole('button', { name });
    await expect(button).toBeVisible();
    await outwaitDoubleTap(page);
    await button.click();
  }
  const choose = ({ organization }: { organization: { name: string } }) => press(organization.name);

  await signInAsOwner(page, ACCOUNTS.twoOrganizations);
  await choose(VENUES.mixed);
  await expect(page.getByText('Filiale wählen')).toBeVisible();
  await press('← zurück');
  await expect(page.getByText('Organisation wählen')).toBeVisible();
  await press('← zurück');
  await expect(page.getByLabel('E-Mail')).toHaveValue(ACCOUNTS.twoOrganizations.email);
  // The password is not typed again, so reaching the choice a second time also shows that the form
  // kept it.
  await page.getByLabel('E-Mail').press('Enter');
  await expect(page.getByText('Organisation wählen')).toBeVisible();
  await expect(page.locator('[data-osk-root]')).toBeHidden();

  // Choosing an organisation sends another login, which meets this fault. It is spent on one
  // request, so the same choice succeeds the second time.
  venue.faults.status('auth.login', 503);
  await choose(VENUES.restaurant);
  await expect(page.getByRole('alert')).toHaveText('Störung 503');
  await choose(VENUES.restaurant);
  await expect(pinLogin(page)).toBeVisible();
  expect(await storageOf(page)).toMatchObject({ 'pos.venueId': VENUES.restaurant.id });
});

test('a wrong password and an account without a venue bind nothing', async ({ page, venue }) => {
  await expect(page.getByRole('button', { name: 'Anmelden', exact: true })).toBeDisabled();
  // Held before the sign-in starts, because the button's busy state can only be checked reliably
  // while the answer is outstanding.
  const slowAnswer = venue.faults.hold('auth.login');
  await signInAsOwner(page, { ...ACCOUNTS.oneVenue, password: 'falsch' });
  await expect(page.getByRole('button', { name: 'Anmelden…' })).toBeDisabled();
  slowAnswer.release();
  await expect(page.getByRole('alert')).toHaveText('E-Mail oder Passwort ist falsch.');

  await page.getByRole('button', { name: 'Passwort anzeigen' }).click();
  await expect(page.getByLabel('Passwort', { exact: true })).toHaveAttribute('type', 'text');

  await signInAsOwner(page, ACCOUNTS.noVenue);
  await expect(page.getByRole('alert')).toContainText('Dieses Konto hat keine Filiale.');
  // The path is an array because a plain string would be split at the dot and looked up as
  // `venueId` inside `pos`.
  expect(await storageOf(page)).not.toHaveProperty(['pos.venueId']);
});

test('on a phone held sideways the fields stay above the on-screen keyboard', async ({ page }) => {
  await page.setViewportSize({ width: PHONE.height, height: PHONE.width });
  const keyboard = page.locator('[data-osk-root]');

  for (const label of ['E-Mail', 'Passwort']) {
    const field = page.getByLabel(label, { exact: true });
    await field.focus();
    await expect(keyboard).toBeVisible();
    await expect(field).toBeInViewport({ ratio: 1 });
    // Polled because positions may still be shifting. A box is null while its element is not
    // visible, which counts as not yet there.
    await expect
      .poll(async () => {
        const [above, below] = await Promise.all([field.boundingBox(), keyboard.boundingBox()]);
        return above && below && above.y + above.height <= below.y;
      })
      .toBe(true);
  }
});
