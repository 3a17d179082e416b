// Times depend on the machine and its load. These tests hold on to what makes the checkout fast: little work for
// a tap, and nothing left behind.

import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { openCheckout } from './support/checkout';
import { expect, test } from './support/fixtures';
import { measureMemory, watchRenders } from './support/workload';

test.use({ venueOptions: { productCount: 300 } });

test('a tap renders its tile and the lines concerned, not the grid', async ({ page, terminal }) => {
  await page.addInitScript(watchRenders);
  const checkout = await openCheckout(terminal);
  await expect(page.getByTestId(/^kasse-product-/)).toHaveCount(300);
  await checkout.tap(PRODUCTS.obatzda, PRODUCTS.bruschetta, PRODUCTS.feldsalat);

  await page.evaluate('rendered.clear()');
  await checkout.tap(PRODUCTS.obatzda);
  expect(await page.evaluate('[...rendered]')).toEqual(['tile obatzda', 'line obatzda', 'line feldsalat']);
});

/** Runs in the page: a round trip for each of thousands of taps would take minutes. */
async function sell({ sales, confirm, done }: { sales: number; confirm: string; done: string }) {
  const TAPS_PER_SALE = 17;
  const LINES_PER_SALE = 6;
  const tiles = document.querySelectorAll<HTMLElement>('.product-tile:has(.product-stepper) .product-tap');

  async function press(selector: string, text = '') {
    for (;;) {
      const buttons = [...document.querySelectorAll<HTMLElement>(`${selector}:enabled`)];
      const button = buttons.find(({ textContent }) => textContent?.startsWith(text));
      if (button) return button.click();
      await new Promise((resolve) => setTimeout(resolve));
    }
  }

  for (let sale = 0; sale < sales; sale++) {
    for (let tap = 0; tap < TAPS_PER_SALE; tap++) {
      tiles[(sale * LINES_PER_SALE + (tap % LINES_PER_SALE)) % tiles.length]?.click();
      // React draws in a microtask.
      await Promise.resolve();
    }
    await press('[data-testid="kasse-paytile-CARD"]');
    await press('[data-testid="kasse-checkout"]');
    await press('[role="dialog"] button', confirm);
    await press('[role="dialog"] button', done);
  }
}

test('5,000 taps and 300 sales leave memory where it was', async ({ page, terminal, venue }) => {
  test.setTimeout(300_000);
  const { texts } = await openCheckout(terminal);
  // Routing holds up every request.
  await page.unrouteAll();
  const session = await page.context().newCDPSession(page);
  const sellAndMeasure = async (sales: number) => {
    await page.evaluate(sell, { sales, confirm: texts.confirm, done: texts.done });
    await expect(page.getByRole('dialog')).toBeHidden();
    return measureMemory(session);
  };

  // The first sales compile code and tap every tile, of which React keeps a second copy from then on.
  const before = await sellAndMeasure(50);
  const after = await sellAndMeasure(300);
  expect(venue.books.payments).toHaveLength(350);
  // The heap levels off some 300 kB higher; one node or listener, or two kilobytes, kept by each sale would show.
  expect(after.heapKb - before.heapKb).toBeLessThan(600);
  expect(after.nodes - before.nodes).toBeLessThan(100);
  expect(after.listeners - before.listeners).toBeLessThan(100);
});
