// The board is on for twelve hours: a reload does little work and leaves nothing behind.

import { expect, test } from './support/fixtures';
import { openKitchen } from './support/kitchenDisplay';
import { measureMemory, watchRenders } from './support/workload';

test.describe('with 100 tickets', () => {
  test.use({ venueOptions: { rushTickets: 100 } });

  test('a reload draws only the card that changed', async ({ page, terminal, venue }) => {
    test.slow();
    // Has to be registered before the board is opened, since init scripts run when a page loads.
    await page.addInitScript(watchRenders);
    // Tickets age, and are drawn for that, every quarter of a minute.
    await page.clock.setFixedTime(Date.now());
    const kitchen = await openKitchen(terminal);
    await expect(page.locator('.ticket')).toHaveCount(100);
    const { orderNumber, items } = venue.books.orders[1] ?? {};
    // Forgets the first drawing of all the cards, so that what is collected from here on comes
    // from the reload and the change.
    await page.evaluate('rendered.clear()');

    const reloaded = page.waitForResponse(/kds\/active/);
    await page.getByText(kitchen.texts.refresh).click();
    await reloaded;
    venue.setItemStatus(items?.[0]?.id ?? '', 'READY');
    await expect(page.locator('[data-status="READY"]')).toHaveCount(1);
    // Covers the unchanged reload too: had it redrawn any other card, the list would hold more
    // than this one ticket.
    expect(await page.evaluate('[...rendered]')).toEqual([`ticket ${orderNumber}`]);
  });
});

/** Runs in the page: one ticket arrives and one leaves with every reload. A day's round trips would take minutes. */
async function work(reloads: number) {
  // Drops the leading sign and counts on from the first ticket shown: 41 on the board gives 42, an
  // empty board gives 1.
  const firstNumber = Number(document.querySelector('.ticket-nr')?.textContent?.slice(1) ?? 0) + 1;
  const ticket = (orderNumber: number) => ({
    id: `order-${orderNumber}`,
    orderNumber,
    createdAt: new Date().toISOString(),
    items: [{ id: `item-${orderNumber}`, name: 'Suppe', quantity: 1, status: 'SENT_TO_KDS' }],
  });

  let onDrawn = (_changes: unknown) => {};
  const observer = new MutationObserver((changes) => onDrawn(changes));
  observer.observe(document.body, { childList: true, subtree: true });

  for (let number = firstNumber; number < firstNumber + reloads; number++) {
    // Neighbouring rounds share a ticket: 5 and 6 are followed by 6 and 7, so 5 leaves, 7 arrives
    // and 6 stays.
    const tickets = [ticket(number), ticket(number + 1)];
    window.fetch = async (url) => Response.json(String(url).includes('kds/active') ? tickets : []);
    await new Promise((resolve) => {
      // Set before the click, so the next change to the page ends this round.
      onDrawn = resolve;
      document.querySelector<HTMLElement>('.kds-tools button')?.click();
    });
  }
  observer.disconnect();
}

test('a day’s reloads leave memory where it was', async ({ page, terminal }) => {
  test.setTimeout(180_000);
  await openKitchen(terminal);
  const session = await page.context().newCDPSession(page);
  const workAndMeasure = async (reloads: number) => {
    await page.evaluate(work, reloads);
    // Cards still marked as new would be counted in the measurement.
    await expect(page.locator('.arrived')).toHaveCount(0);
    return measureMemory(session);
  };

  // The first 200 reloads warm the page up, so what is set up once does not count as growth.
  const before = await workAndMeasure(200);
  // Twelve hours of ticks.
  const after = await workAndMeasure(1440);
  expect(after.heapKb - before.heapKb).toBeLessThan(600);
  // A single node left behind per reload would add up to 1440.
  expect(after.nodes - before.nodes).toBeLessThan(100);
  expect(after.listeners - before.listeners).toBeLessThan(100);
});
