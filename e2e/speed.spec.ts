// Times depend on the machine and its load. These tests hold on to what makes the checkout fast: little work for
// a tap, and nothing left behind.

import type { CDPSession } from '@playwright/test';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { openCheckout } from './support/checkout';
import { expect, test } from './support/fixtures';

test.use({ venueOptions: { productCount: 300 } });

interface Fiber {
  type: unknown;
  flags: number;
  memoizedProps: { product?: { id: string }; line?: { productId: string } } | null;
  child: Fiber | null;
  sibling: Fiber | null;
  alternate: Fiber | null;
}

/** Runs in the page. React tells its developer tools of each commit; the tiles and lines that it rendered are noted. */
function watchRenders(): void {
  const PERFORMED_WORK = 1;
  const rendered = new Set<string>();

  function visit(fiber: Fiber | null): void {
    for (; fiber; fiber = fiber.sibling) {
      const { product, line } = fiber.memoizedProps ?? {};
      if (fiber.flags & PERFORMED_WORK && product) rendered.add(`tile ${product.id}`);
      if (fiber.flags & PERFORMED_WORK && line) rendered.add(`line ${line.productId}`);
      if (fiber.child !== fiber.alternate?.child) visit(fiber.child);
    }
  }

  Object.assign(window, {
    rendered,
    __REACT_DEVTOOLS_GLOBAL_HOOK__: {
      supportsFiber: true,
      inject: () => 1,
      onCommitFiberRoot: (_: number, root: { current: Fiber }) => visit(root.current),
    },
  });
}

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

async function measureMemory(session: CDPSession) {
  // What the first collection finalises is freed by the second.
  await session.send('HeapProfiler.collectGarbage');
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  const { nodes, jsEventListeners } = await session.send('Memory.getDOMCounters');
  return { heapKb: Math.round(usedSize / 1024), nodes, listeners: jsEventListeners };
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
