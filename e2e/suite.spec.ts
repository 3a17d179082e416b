/*
 * Checks the frame around the modules, that is the rail, the top bar, the search and the chip for
 * queued sales, on wide, upright, phone-sized and touch screens. Each test opens a terminal of its
 * own and signs in, so none relies on another. What must survive a visit, such as a collapsed rail
 * or a queued sale, is either carried through a sign-out and reload or put into the storage before
 * the page opens.
 */
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { STAFF, VENUES } from '../demo/venue-server/seed/world';
import { openCheckout } from './support/checkout';
import { outwaitDoubleTap } from './support/doubleTap';
import { Finger } from './support/finger';
import { expect, test } from './support/fixtures';
import { expectNothingCutOff, PHONE } from './support/layout';

/**
 * Controls that must show on a wide screen and on an upright tablet, and must be missing from the
 * top bar on a phone.
 */
const WIDE_ONLY = ['suite-rail-toggle', 'product-images-toggle', 'kasse-consumption-segment', 'kasse-search'];

test('wide: the rail collapses for good, and the next operator finds the same view', async ({ page, terminal }) => {
  const rail = page.getByRole('navigation', { name: 'Module' });
  const overview = rail.getByRole('button', { name: 'Übersicht' });
  await terminal.open();
  await terminal.signIn();
  // Name and role are separate elements, so their texts run together without a space.
  await expect(rail).toContainText(`${STAFF.waiter.name}Kellner`);
  for (const testId of WIDE_ONLY) await expect(page.getByTestId(testId)).toBeVisible();
  await expect(page.getByTestId('suite-modules-menu')).toBeHidden();

  await page.getByRole('button', { name: 'Menü einklappen', expanded: true }).click();
  await expect(rail.getByText(STAFF.waiter.name)).toBeHidden();
  await overview.click();
  // It lies over the logo.
  await expect(overview).toHaveCSS('background-color', 'rgba(0, 0, 0, 0)');
  await expect(page.getByRole('banner')).toContainText(`Modul wählen${VENUES.restaurant.organization.name}`);
  await expect(page.getByRole('button', { name: 'Zurück', exact: true })).toBeHidden();

  await terminal.signOut();
  await terminal.signIn(STAFF.cashier);
  // The cashier lands on the overview the waiter left open: signing out keeps the view.
  await expect(overview).toHaveAttribute('aria-current', 'page');

  await page.reload();
  await terminal.signIn();
  await expect(rail).toHaveAttribute('data-collapsed', 'true');
  // The reload keeps the collapsed rail but not the module: the suite starts in the checkout
  // again.
  await expect(rail.getByRole('button', { name: 'Kasse' })).toHaveAttribute('aria-current', 'page');
});

test('on an upright tablet the top bar keeps all its controls', async ({ page, terminal }) => {
  await page.setViewportSize({ width: 700, height: 1024 });
  await terminal.open({ locale: 'el' });
  await terminal.signIn();
  for (const testId of WIDE_ONLY) await expect(page.getByTestId(testId)).toBeInViewport({ ratio: 1 });
  await expectNothingCutOff(page, { ignore: 'main' });
});

test('the browser’s page translation leaves the page to the terminal', async ({ page, terminal }) => {
  const { id: venueId, organization } = VENUES.restaurant;
  // One failed sale, stored before the page loads, gives the chip its count of 1 and the list
  // something to discard.
  const pendingOrders = [{ clientGeneratedId: 'a', status: 'failed', retries: 0, createdAt: 1 }];
  const state = { venueId, organization, pendingOrders };
  await terminal.open({ storage: { 'velmora-pos-state': JSON.stringify({ state, version: 1 }) } });
  await terminal.signIn();
  const chip = page.locator('.pos-sync-chip');
  await expect(chip).toContainText('1 wartend');

  // As a browser translates: a new element takes the place of each text.
  await page.evaluate(() => {
    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    // The texts are collected before any is replaced, because a walker whose current node has left
    // the document finds no next one.
    const texts: Text[] = [];
    while (walker.nextNode()) texts.push(walker.currentNode as Text);
    // An element's translate property is false under translate="no", so a page that opts out keeps
    // its text nodes. Otherwise React would go on updating nodes that are no longer in the
    // document, and the chip would keep its old count.
    for (const text of texts.filter(({ parentElement }) => parentElement?.translate)) {
      const translated = document.createElement('font');
      translated.textContent = text.data;
      text.replaceWith(translated);
    }
  });
  await chip.click();
  await outwaitDoubleTap(page);
  await page.getByRole('button', { name: 'Verwerfen' }).click();
  await expect(chip).not.toContainText('wartend');
});

test.describe('narrow', () => {
  test.use({ viewport: PHONE });

  for (const [locale, edge] of [
    ['de', 'right'],
    ['ar', 'left'],
  ] as const) {
    test(`in "${locale}" the rail is a drawer at the ${edge} edge`, async ({ page, terminal }) => {
      const rail = page.locator('#suite-rail');
      // A rail collapsed on a wide screen must not shrink the drawer: the operator's name still
      // has to show in it below.
      await terminal.open({ locale, storage: { 'pos-terminal-rail-collapsed': 'true' } });
      await terminal.signIn();
      const { suite } = await terminal.texts();
      await expect(rail).toBeHidden();
      for (const testId of WIDE_ONLY) await expect(page.getByRole('banner').getByTestId(testId)).toBeHidden();

      await page.getByTestId('suite-modules-menu').click();
      // Polled, since the drawer may still be moving: its outer side has to end up at the full
      // page width on the right, or at 0 on the left.
      await expect
        .poll(() => rail.evaluate((drawer, side) => drawer.getBoundingClientRect()[side], edge))
        .toBe(edge === 'right' ? PHONE.width : 0);
      await expect(rail.getByText(STAFF.waiter.name)).toBeVisible();
      await expect(rail.getByRole('button', { name: suite.overview })).toBeHidden();

      // 20 pixels from the edge opposite the drawer, since a click in the middle of the closing
      // button could land on the drawer itself.
      const besideDrawer = { x: edge === 'right' ? 20 : PHONE.width - 20, y: 400 };
      await page.getByRole('button', { name: suite.modulesMenuClose }).click({ position: besideDrawer });
      await expect(rail).toBeHidden();
    });
  }

  test('the search opens from its button and stays open while it holds text', async ({ page, terminal }) => {
    const toggle = page.getByTestId('kasse-search-toggle');
    const field = page.getByTestId('kasse-search');
    await terminal.open();
    await terminal.signIn();

    await toggle.click();
    await expect(field).toBeFocused();
    // The empty field closes on this press and, as the end of the test shows, on losing focus. The
    // two together must not open it again.
    await toggle.click();
    await expect(field).toBeHidden();

    await toggle.click();
    await page.keyboard.type('pils');
    await field.blur();
    await expect(field).toBeVisible();
    // Nothing lies over the chip.
    await page.locator('.pos-sync-chip').click({ trial: true });
    await field.clear();
    await field.blur();
    await expect(field).toBeHidden();
  });
});

test.describe('by touch', () => {
  test.use({ hasTouch: true });

  test('pulling down the products does not reload the page', async ({ page, terminal }) => {
    const checkout = await openCheckout(terminal);
    // This line is the witness: a reload would lead back to the sign-in, where no line shows.
    await checkout.tap(PRODUCTS.pils);
    const finger = await Finger.on(page);
    await finger.drag(checkout.grid.getByRole('button').first(), { dy: 400 });
    // The browser reloads once its arrow has come to rest.
    await page.waitForTimeout(1000);
    await expect(checkout.lines).toHaveCount(1);
  });
});
