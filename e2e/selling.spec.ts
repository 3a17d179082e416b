import type { Page } from '@playwright/test';
import { TABLES } from '../demo/venue-server/seed/floorPlans';
import { CATEGORIES, PRODUCTS } from '../demo/venue-server/seed/menu';
import { type Checkout, openCheckout } from './support/checkout';
import { Finger } from './support/finger';
import { expect, test } from './support/fixtures';
import { Floor } from './support/floor';
import { expectNothingCutOff, LANGUAGES, PHONE, SMALL_PHONE } from './support/layout';
import { chooseModule } from './support/rail';
import { textsOf } from './support/texts';

const { pils, espresso, obatzda, rumpsteak, margherita, salami, calzone, schnitzel } = PRODUCTS;

const MENU_RETRY_MS = 8000;

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const tiles = (checkout: Checkout) => checkout.grid.getByTestId(/^kasse-product-/);
const firstProducts = (count: number) =>
  Object.values(PRODUCTS)
    .filter((product) => product.isAvailable && !product.modifierGroups?.length)
    .slice(0, count);

test('modifiers, halves and notes reach the books as they were rung up', async ({ page, terminal, venue }) => {
  const checkout = await openCheckout(terminal);
  const dialog = page.getByRole('dialog');

  await page.keyboard.type('2');
  await checkout.tap(rumpsteak);
  await expect(dialog.getByRole('alert')).toHaveText('• Garstufe: Pflicht — mind. 1 wählen');
  await dialog.getByRole('radio', { name: 'Medium' }).click();
  await dialog.getByRole('radio', { name: 'Ohne Beilage -2,50 €' }).click();
  await button(page, 'In Warenkorb (−2,50 €)').click();

  await button(page, 'Halb/Halb').click();
  await checkout.tap(calzone, margherita);
  await expect(dialog.getByRole('button', { name: calzone.name })).toBeHidden();
  await dialog.getByRole('button', { name: salami.name }).click();
  await button(page, 'In Warenkorb (10,25 €)').click();
  await expect(button(page, 'Halb/Halb')).toHaveAttribute('aria-pressed', 'false');

  await checkout.tile(obatzda).hover();
  await page.mouse.down();
  await expect(dialog).toContainText('Notiz zur Position');
  await page.mouse.up();
  await dialog.getByRole('textbox').pressSequentially('2 Teller');
  await button(page, 'ohne Zwiebeln').click();
  await button(page, 'Speichern').click();
  await checkout.tap(obatzda);

  await checkout.expectDue(80.85);
  await checkout.pay('card');
  expect(venue.books.orders[0]?.items).toMatchObject([
    { productId: rumpsteak.id, quantity: 2, modifiers: ['Medium', 'Ohne Beilage'], totalCents: 5280 },
    { productId: margherita.id, quantity: 1, totalCents: 1025 },
    { productId: obatzda.id, quantity: 1, note: '2 Teller, ohne Zwiebeln' },
    { productId: obatzda.id, quantity: 1, note: undefined },
  ]);
  expect(venue.books.payments).toMatchObject([{ amountCents: 8085 }]);
});

test('the keyboard rings up, changes quantities and writes notes', async ({ page, terminal }) => {
  const checkout = await openCheckout(terminal);
  const { keyboard } = page;

  await keyboard.type('12');
  await expect(page.getByText('12× — Artikel antippen')).toBeVisible();
  await keyboard.press('Escape');
  await keyboard.type('3');
  await checkout.tile(pils).press('Enter');
  await expect(checkout.lines, 'with digits waiting, Enter is no tap').toHaveCount(0);

  await checkout.tile(pils).press('Enter');
  await keyboard.type('3');
  await checkout.tile(espresso).press('Space');
  await checkout.lines.first().focus();
  await keyboard.type('5');
  await keyboard.press('Enter');
  await expect(checkout.lines).toHaveText([/^5×Pils/, /^3×Espresso/]);

  await keyboard.press('F2');
  await keyboard.type('7');
  await page.getByRole('dialog').getByRole('textbox').fill('sehr kalt');
  await button(page, 'Speichern').press('Enter');
  await expect(checkout.lines.first()).toBeFocused();
  await checkout.tile(espresso).press('Enter');
  await expect(checkout.lines).toHaveText([/^5×Pils.*sehr kalt/, /^4×Espresso/]);
});

test('the stepper counts plain lines and takes from the oldest', async ({ page, terminal }) => {
  const checkout = await openCheckout(terminal);
  const [less, more] = [button(page, 'Espresso: eine Einheit weniger'), button(page, 'Espresso: eine Einheit mehr')];

  await expect(less).toBeDisabled();
  await more.click();
  await page.keyboard.type('3');
  await more.click();
  await expect(less.locator('..')).toHaveText('−4+');
  await less.click();
  await expect(checkout.lines).toHaveText([/^3×Espresso/]);
  await less.click({ clickCount: 4 });
  await expect(less).toBeDisabled();
});

test('category and search narrow the products together', async ({ page, terminal }) => {
  const checkout = await openCheckout(terminal);
  const search = page.getByTestId('kasse-search');

  await search.fill('  SCHORLE ');
  await expect(tiles(checkout)).toHaveText([/Apfelschorle/, /Weinschorle/]);
  await page.getByTitle(CATEGORIES.wine.name, { exact: true }).click();
  await expect(tiles(checkout)).toHaveText([/Weinschorle/]);
  await search.fill('Pils');
  await expect(checkout.grid).toHaveText('Keine Produkte');
  await button(page, 'Alle 60').click();
  await expect(tiles(checkout)).toHaveText([/Pils/]);
});

test('the menu is sold from without a connection, and brought up to date after it', async ({
  page,
  terminal,
  venue,
}) => {
  await page.clock.install();
  const checkout = await openCheckout(terminal);
  const beer = page.getByTitle(CATEGORIES.beer.name, { exact: true });
  await expect(beer).toBeVisible();
  venue.stop();
  await new Floor(page).enter();
  await chooseModule(page, 'kasse');
  await expect(tiles(checkout)).toHaveCount(Object.keys(PRODUCTS).length);

  await beer.click();
  await expect(tiles(checkout)).toHaveCount(5);
  await checkout.tap(pils);
  await checkout.startPayment();
  await expect(page.getByText(checkout.texts.queuedPaid)).toBeVisible();

  for (const product of venue.state.menu.products) product.price = 4.2;
  venue.restart();
  await expect(async () => {
    await page.clock.fastForward(MENU_RETRY_MS);
    await expect(checkout.tile(pils).locator('..')).toContainText('4,20', { timeout: 1000 });
  }).toPass();
});

test('a dish to take away is still one after a look at the kitchen', async ({ page, terminal, venue }) => {
  const checkout = await openCheckout(terminal);
  const takeaway = page.getByTestId('kasse-consumption-takeaway');
  await checkout.takeAway();
  await checkout.tap(schnitzel);
  await chooseModule(page, 'kds');
  await expect(checkout.grid).toBeHidden();
  const settings = page.waitForResponse(/\/settings$/);
  await chooseModule(page, 'kasse');
  await settings;
  await checkout.pay('card');
  expect(venue.requestsTo('orders.create')).toMatchObject([
    { body: { consumptionType: 'TAKEAWAY', items: [{ taxRate: 0.07 }] } },
  ]);

  await expect(takeaway).toHaveAttribute('aria-pressed', 'true');
  await chooseModule(page, 'kds');
  await chooseModule(page, 'kasse');
  await expect(takeaway).toHaveAttribute('aria-pressed', 'false');
});

for (const locale of ['de', 'ar'] as const) {
  test(`the category bar is nudged to its end and back (${locale})`, async ({ page, terminal }) => {
    const checkout = await openCheckout(terminal, { locale });
    const chips = page.getByRole('group', { name: checkout.texts.categoriesLabel }).getByRole('button');
    const [backward, forward] = [page.locator('.strip-nudge-start'), page.locator('.strip-nudge-end')];

    await expect(backward).toBeHidden();
    await expect(chips.last()).not.toBeInViewport();
    await page.getByTestId('kasse-panel-collapse').click();
    await forward.click();
    await expect(forward).toBeHidden();
    await expect(chips.last()).toBeInViewport({ ratio: 1 });
    await backward.click();
    await expect(backward).toBeHidden();

    await page.setViewportSize({ width: 2560, height: 1080 });
    await expect(forward).toBeHidden();
  });
}

test('a long bill shows the line that was tapped last', async ({ terminal }) => {
  const checkout = await openCheckout(terminal);
  const products = firstProducts(12);

  await checkout.tap(...products);
  await expect(checkout.lines.last()).toBeInViewport({ ratio: 0.9 });
  await expect(checkout.lines.first()).not.toBeInViewport();
  await checkout.tap(...products.slice(0, 1));
  await expect(checkout.lines.first()).toBeInViewport({ ratio: 0.9 });
});

test.describe('by touch', () => {
  test.use({ hasTouch: true });

  test('the finger that opens a note does nothing in it on leaving', async ({ page, terminal }) => {
    const checkout = await openCheckout(terminal);
    const finger = await Finger.on(page);
    const note = page.getByRole('dialog').getByRole('textbox');

    // The first tile lies where the chips appear, the second beside the dialog.
    for (const product of [PRODUCTS.vesperbrett, PRODUCTS.flaedlesuppe]) {
      await finger.press(checkout.tile(product));
      await expect(note).toBeVisible();
      await finger.lift();
      await button(page, 'für Kind').tap();
      await expect(note).toHaveValue('für Kind');
      await button(page, 'Speichern').tap();
    }
    await checkout.tile(PRODUCTS.flaedlesuppe).tap();
    await expect(checkout.lines).toHaveText([/Vesperbrett.*für Kind/, /Flädlesuppe.*für Kind/, /^1×Flädlesuppe6,50/]);

    // A finger is never quite still: one that has begun to move opens the note as well.
    for (const dx of [0, -11]) {
      await finger.press(checkout.lines.first());
      if (dx) await finger.move({ dx });
      await expect(note).toHaveValue('für Kind');
      await finger.move({ dx: -120 });
      await finger.lift();
      await page.keyboard.press('Escape');
      await expect(note).toBeHidden();
    }
    await expect(checkout.lines).toHaveCount(3);
    await expect(checkout.lines.last()).toHaveAttribute('aria-current', 'true');
  });

  for (const locale of ['de', 'ar'] as const) {
    test.describe(`on a phone (${locale})`, () => {
      test.use({ viewport: PHONE, isMobile: true });

      test('the bill is a sheet whose lines scroll and are swiped away', async ({ page, terminal, venue }) => {
        const checkout = await openCheckout(terminal, { locale });
        const finger = await Finger.on(page);
        const [bonBar, handle] = [page.getByTestId('kasse-bon-fab'), page.getByTestId('kasse-side-handle')];

        await expect(page.getByTestId('kasse-bon-checkout')).toBeDisabled();
        for (const product of firstProducts(8)) await checkout.tile(product).tap();
        await expect(bonBar).toContainText('73,50');
        await bonBar.tap();
        expect((await checkout.panel.boundingBox())?.height).toBeLessThanOrEqual(PHONE.height * 0.62);
        await expect(page.getByTestId('kasse-checkout')).toBeInViewport({ ratio: 1 });

        await finger.drag(checkout.lines.nth(6), { dx: 120 });
        await finger.drag(checkout.lines.nth(6), { dx: -50 });
        await expect(checkout.lines.nth(7)).toHaveAttribute('aria-current', 'true');
        await finger.drag(checkout.lines.nth(7), { dx: -120 });
        await checkout.expectDue(61);

        await finger.drag(checkout.lines.nth(4), { dx: -80, dy: 240 });
        await expect(checkout.lines.first()).toBeInViewport();
        await expect(checkout.lines).toHaveCount(7);

        await finger.drag(handle, { dy: 50 });
        await expect(checkout.panel).toBeVisible();
        await finger.drag(handle, { dy: 90 });
        await expect(checkout.panel).toBeHidden();

        await checkout.pay('card');
        expect(venue.books.payments).toMatchObject([{ amountCents: 6100 }]);
      });
    });
  }
});

test('the mouse swipes too, and a swipe never selects', async ({ page, terminal }) => {
  const checkout = await openCheckout(terminal);
  async function swipeFirstLine(distance: number) {
    const { x, y } = (await checkout.lines.first().boundingBox()) ?? { x: 0, y: 0 };
    await page.mouse.move(x + 30, y + 20);
    await page.mouse.down();
    await page.mouse.move(x + 30 - distance, y + 20, { steps: 10 });
    await page.mouse.up();
  }

  await checkout.tap(pils, espresso);
  await swipeFirstLine(30);
  await expect(checkout.lines.last()).toHaveAttribute('aria-current', 'true');
  await checkout.lines.first().click();
  await expect(checkout.lines.first()).toHaveAttribute('aria-current', 'true');
  await swipeFirstLine(200);
  await expect(checkout.lines).toHaveText([/Espresso/]);
});

test.describe('nothing is cut off', () => {
  test.use({ viewport: PHONE, venueOptions: { cashingMode: 'OPENER_ONLY', productCount: 24 } });

  for (const locale of LANGUAGES) {
    test(`in ${locale}`, async ({ page, terminal, venue }) => {
      venue.openOrder({ table: TABLES[2], items: [{ ...schnitzel, quantity: 120, note: 'Geburtstagsgesellschaft' }] });
      const checkout = await openCheckout(terminal, { locale });
      const { termHalfHalf } = textsOf(locale);
      const dialog = page.getByRole('dialog');
      const checkAndConfirm = async () => {
        await expectNothingCutOff(page);
        await dialog.getByRole('button').last().click();
      };

      await checkout.tab(TABLES[2]).click();
      await checkout.tap(schnitzel, rumpsteak);
      await expectNothingCutOff(page);
      for (const name of ['Medium', 'Gemischter Salat']) await dialog.getByRole('radio', { name }).click();
      await checkAndConfirm();

      await button(page, termHalfHalf.button).click();
      await checkout.tap(margherita);
      await dialog.getByRole('button', { name: PRODUCTS.quattroFormaggi.name }).click();
      await checkAndConfirm();
      await expectNothingCutOff(page);

      await page.getByTestId('kasse-bon-fab').click();
      await checkout.lines.first().press('F2');
      await checkAndConfirm();
      await expect(page.getByTestId('kasse-cashing-hint')).toHaveAttribute('data-reason', 'NOT_OPENER');
      for (const size of [PHONE, { width: 800, height: 1280 }, { width: 1366, height: 768 }]) {
        await page.setViewportSize(size);
        await expectNothingCutOff(page, { ignore: '.product-name' });
      }
    });
  }
});

test('on the smallest phone a long word still fits its tile', async ({ page, terminal }) => {
  await page.setViewportSize(SMALL_PHONE);
  const checkout = await openCheckout(terminal);
  const heightOfName = async (product: { id: string }) =>
    (await checkout.tile(product).locator('.product-name').boundingBox())?.height;
  expect(await heightOfName(PRODUCTS.kuerbissuppe)).toBe(await heightOfName(PRODUCTS.flaedlesuppe));
});

test('a phone on its side shows the categories and a row of whole tiles above the open bill', async ({
  page,
  terminal,
}) => {
  await page.setViewportSize({ width: 844, height: 390 });
  const checkout = await openCheckout(terminal);
  for (const product of [PRODUCTS.flaedlesuppe, PRODUCTS.kuerbissuppe]) {
    await checkout.tap(product);
    const inSight = [
      checkout.tile(product),
      page.locator('.category-chip').first(),
      page.getByTestId('kasse-checkout'),
    ];
    for (const piece of inSight) await expect(piece).toBeInViewport({ ratio: 1 });
  }
  await expectNothingCutOff(page);
});
