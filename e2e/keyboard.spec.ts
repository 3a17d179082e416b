/*
 * Exercises the on-screen keyboard by tapping its keys as a finger would, and checks what reaches
 * the field, when the keyboard shows or hides, and what stays visible above it. The helpers build
 * on one another: the keyboard's root is located first, keys are looked up inside it, and text is
 * tapped out character by character. Layout checks compare the box of an element with that of the
 * keyboard. A field must have the focus before text is typed, since the typing helper taps keys
 * and leaves the field alone.
 */
import type { Locator, Page } from '@playwright/test';
import { TABLES } from '../demo/venue-server/seed/floorPlans';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { ACCOUNTS } from '../demo/venue-server/seed/world';
import { openCheckout } from './support/checkout';
import { expect, test } from './support/hosts';
import { expectNothingCutOff, PHONE, SMALL_PHONE } from './support/layout';
import { textsOf } from './support/texts';

test.use({ hasTouch: true });

const keyboardOf = (page: Page) => page.locator('[data-osk-root]');
const keyOf = (page: Page, name: string) => keyboardOf(page).getByRole('button', { name, exact: true }).first();

async function typeOnScreen(page: Page, text: string) {
  await expect(keyboardOf(page)).toBeVisible();
  for (const character of text) {
    // A locator is resolved anew at each use, so it may name a key that appears only after the
    // shift or layer key below has been tapped.
    const key = keyOf(page, character === ' ' ? 'Leerzeichen' : character);
    // A capital is what differs from its own lower case: "Z" needs the shift key first, while "ß",
    // "!" and "5" do not.
    if (character !== character.toLowerCase()) await keyOf(page, 'Umschalten').tap();
    // isVisible answers at once instead of waiting, so a key missing from the current layer leads
    // straight to the layer key.
    if (!(await key.isVisible())) await keyOf(page, 'Zeichen').tap();
    await key.tap();
  }
}

async function boxOf(locator: Locator) {
  // The rectangle is in viewport coordinates, which raw taps and clicks take too. The x and y
  // handed back are the centre: a box at x 100 with width 40 gives 120.
  const { x, y, width, height } = await locator.evaluate((element) => element.getBoundingClientRect().toJSON());
  return { top: y, bottom: y + height, x: x + width / 2, y: y + height / 2 };
}

async function expectAboveKeyboard(locator: Locator) {
  const { top } = await boxOf(keyboardOf(locator.page()));
  // Polled, because the page may still be scrolling when the keyboard has just opened. An element
  // scrolled out at the top would pass this too, hence the viewport check that follows.
  await expect.poll(async () => (await boxOf(locator)).bottom).toBeLessThanOrEqual(top);
  await expect(locator).toBeInViewport({ ratio: 0.95 });
}

test('the owner enrols with the on-screen keyboard alone; the PIN login has none', async ({ page, terminal }) => {
  await terminal.open({ enrolled: false });
  await page.getByLabel('E-Mail').tap();
  await typeOnScreen(page, ACCOUNTS.oneVenue.email);
  await page.getByLabel('Passwort', { exact: true }).tap();
  // One character too many is typed and then deleted, so enrolment succeeds only if the delete key
  // removes exactly one.
  await typeOnScreen(page, `${ACCOUNTS.oneVenue.password}x`);
  await keyOf(page, 'Löschen').tap();
  await page.getByRole('button', { name: 'Anmelden' }).tap();

  await expect(page.getByLabel('E-Mail')).toBeHidden();
  await expect(keyboardOf(page)).toBeHidden();
  await expect(page.locator('.pos-login')).toHaveCSS('height', '768px');
});

for (const pointer of ['finger', 'mouse'] as const) {
  test(`a dialog’s own field opens it, and the ${pointer} that hides it still hits the dialog’s button`, async ({
    page,
    terminal,
    venue,
  }) => {
    venue.openOrder({ table: TABLES[2], items: [PRODUCTS.pils] });
    const checkout = await openCheckout(terminal);
    await checkout.goToTable(TABLES[2]);
    // The text field itself is never tapped: the typing below waits for a keyboard that the
    // dialog's own focus has to bring up.
    await checkout.bookedItems.getByRole('button').tap();
    await typeOnScreen(page, 'Zu süß!');
    await expect(page.getByRole('dialog').getByRole('textbox')).toHaveValue('Zu süß!');

    const cancel = page.getByRole('dialog').getByRole('button', { name: checkout.texts.cancel });
    await expectAboveKeyboard(cancel);
    const { x, y } = await boxOf(cancel);
    // A raw tap or click goes to the point measured beforehand, without the waiting a locator
    // would do. The mouse stays down for 100 ms, so a layout that moves on the press would make
    // the release miss the button.
    await (pointer === 'finger' ? page.touchscreen.tap(x, y) : page.mouse.click(x, y, { delay: 100 }));
    await expect(page.getByRole('dialog')).toBeHidden();
    await expect(keyboardOf(page)).toBeHidden();
  });
}

test('the finger that closes it presses nothing beneath', async ({ page, terminal }) => {
  const checkout = await openCheckout(terminal);
  // The handle keeps the array alive in the page, where the listener goes on filling it until its
  // content is read after both rounds.
  const clicks = await page.evaluateHandle(() => {
    const seen: string[] = [];
    document.addEventListener('click', ({ target }) => seen.push((target as Element).localName));
    return seen;
  });
  for (const name of ['Fertig', 'Eingabe']) {
    // Focus is set by script, because a tap on the field would itself leave a click in the list.
    await page.getByTestId('kasse-search').focus();
    const { x, y } = await boxOf(keyOf(page, name));
    await page.touchscreen.tap(x, y);
    await expect(keyboardOf(page)).toBeHidden();
  }
  expect(await clicks.jsonValue()).toEqual([]);

  // An ordinary tap must work again afterwards: one pils makes 3.80 due.
  await checkout.tile(PRODUCTS.pils).tap();
  await checkout.expectDue(3.8);
});

test('it lies above the desktop’s settings, types at the caret, and leaves number fields alone', async ({
  page,
  terminal,
  desktop,
}) => {
  await desktop.install();
  await terminal.open();
  await terminal.signIn();
  const settings = await terminal.openSettings();
  await settings.getByLabel('Anschlussart').selectOption('NETWORK_ESCPOS');
  const host = settings.getByLabel('Drucker-IP');
  await host.tap();
  await typeOnScreen(page, '10.7');
  // The caret now stands before the 7, so "10." + "0.0." + "7" gives 10.0.0.7. Typing at the end
  // would give 10.70.0. instead.
  await page.keyboard.press('ArrowLeft');
  await typeOnScreen(page, '0.0.');
  await expect(host).toHaveValue('10.0.0.7');
  await expectAboveKeyboard(host);

  await host.fill('the-printer-behind-the-counter.example');
  // The view is moved back to the start of a name meant to be longer than the field, so typing has
  // to scroll it to the caret.
  await host.evaluate((field) => field.scrollTo(0, 0));
  await typeOnScreen(page, 's');
  await expect(host, 'what is typed stays in sight').not.toHaveJSProperty('scrollLeft', 0);

  await settings.getByLabel('Port').tap();
  await expect(keyboardOf(page)).toBeHidden();

  await settings.getByRole('switch', { description: 'Bildschirmtastatur' }).tap();
  await host.tap();
  // Focus is checked first: a tap that missed the field would leave the keyboard hidden as well.
  await expect(host).toBeFocused();
  await expect(keyboardOf(page)).toBeHidden();
});

for (const viewport of [PHONE, { width: 844, height: 390 }]) {
  test(`at ${viewport.width} × ${viewport.height} the field being typed into stays in sight`, async ({
    page,
    terminal,
  }) => {
    const checkout = await openCheckout(terminal, { locale: 'ar' });
    await checkout.tap(PRODUCTS.pils);
    await checkout.action('lineNote');
    await page.setViewportSize(viewport);
    const note = page.getByRole('dialog').getByRole('textbox');
    await note.tap();
    await expectAboveKeyboard(note);
    await expectNothingCutOff(page);
    // The page is in Arabic, written from right to left, yet the Latin keys must keep their order
    // with q left of w.
    expect((await boxOf(keyOf(page, 'q'))).x).toBeLessThan((await boxOf(keyOf(page, 'w'))).x);
  });
}

for (const viewport of [{ width: 1024, height: 768 }, SMALL_PHONE]) {
  test(`at ${viewport.width} × ${viewport.height} what comes of an amount stays in sight`, async ({
    page,
    terminal,
    venue,
  }) => {
    const { termDiscount, termPayment } = textsOf('de');
    const dialog = page.getByRole('dialog');
    async function expectOutcome(field: string, outcome: Locator) {
      await page.setViewportSize(viewport);
      await dialog.getByLabel(field).tap();
      await typeOnScreen(page, '5');
      await expectAboveKeyboard(outcome);
    }

    venue.openOrder({ table: TABLES[2], items: [PRODUCTS.schnitzel] });
    const checkout = await openCheckout(terminal);
    await checkout.tap(PRODUCTS.schnitzel);
    await checkout.action('discount');
    await expectOutcome(termDiscount.amountLabel, dialog.getByRole('status'));

    // The first half left the window at the tested size and a dialog open. A wider window and a
    // reload give the second half a fresh start, so sign-in and table have to be repeated.
    await page.setViewportSize({ width: 1366, height: 768 });
    await page.reload();
    await terminal.signIn();
    await checkout.goToTable(TABLES[2]);
    await page.getByTestId('kasse-split').click();
    await dialog.getByRole('button', { name: termPayment.splitTabFree }).click();
    await expectOutcome(termPayment.splitFreeModeAmount, dialog.locator('.split-preview'));
  });
}

test('a phone keeps its own keyboard', async ({ page, terminal, phone }) => {
  await phone.install();
  await terminal.open({ enrolled: false });
  await page.getByLabel('E-Mail').tap();
  await expect(page.getByLabel('E-Mail')).toBeFocused();
  await expect(keyboardOf(page)).toBeHidden();
});
