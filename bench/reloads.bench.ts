/*
 * Compares the main-thread time of one change in a full view with that of building the same view
 * anew, for 100 kitchen tickets and for 200 tables. The view is opened and complete before the
 * stopwatch is attached. Then until() reads the browser's task counter, triggers the cause, waits
 * for an exact number of painted elements and reads the counter again. The rounds build on each
 * other: a change adds one more match, so round 0 waits for 1 and round 6 for 7.
 */
import type { Page } from '@playwright/test';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { STAFF } from '../demo/venue-server/seed/world';
import { expect, test } from '../e2e/support/fixtures';
import { openFloor } from '../e2e/support/floor';
import { openKitchen } from '../e2e/support/kitchenDisplay';
import { compare, installStopwatch, throttle } from './measure';

/**
 * One change should cost at most a fifth of a rebuild. With 7 rounds the median is the fourth of
 * the sorted times.
 */
const PLAN = { rounds: 7, target: 0.2 };

// What pulses would count as work.
test.use({ reducedMotion: 'reduce', viewport: { width: 1920, height: 1080 } });

/** Runs in the page. Waiting from outside would keep the page busy with looking. */
async function painted({ selector, count }: { selector: string; count: number }): Promise<void> {
  await new Promise<void>((resolve) => {
    const watcher = new MutationObserver(look);
    function look() {
      if (document.querySelectorAll(selector).length !== count) return;
      watcher.disconnect();
      resolve();
    }
    // Attributes are watched too, because a new data-status need not add or remove any element.
    watcher.observe(document.body, { childList: true, subtree: true, attributes: true });
    // The cause has run before this watcher exists, so the count may be reached already and no
    // further mutation may follow.
    look();
  });
  // Waits for the paint, so that layout and drawing are part of the measured work.
  await paintedAt('next');
}

/** Times the page's main thread, so that the wait for a poll or for the server does not count. */
async function stopwatchOn(page: Page) {
  await page.evaluate(installStopwatch);
  await throttle(page);
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable');
  // The counter is in seconds and keeps growing: 0.25 becomes 250 ms, and only the difference of
  // two readings means anything.
  const busyMs = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return Number(metrics.find(({ name }) => name === 'TaskDuration')?.value) * 1000;
  };

  async function until(selector: string, count: number, cause: () => unknown): Promise<number> {
    // The garbage of the step before, and the frames that follow it, are not this one's.
    await session.send('HeapProfiler.collectGarbage');
    await page.waitForTimeout(500);
    const before = await busyMs();
    await cause();
    await page.evaluate(painted, { selector, count });
    return (await busyMs()) - before;
  }

  const press = (selector: string) =>
    page.evaluate((one) => document.querySelector<HTMLElement>(one)?.click(), selector);
  // Leaves the view first and waits until none of its elements remain. That step's time is
  // dropped; the way back in is what counts.
  async function anew(moduleId: string, selector: string, count: number): Promise<number> {
    await until(selector, 0, () => press('.rail-logo button'));
    return until(selector, count, () => press(`[data-module="${moduleId}"]`));
  }

  return { until, anew };
}

test.describe(() => {
  test.use({ venueOptions: { rushTickets: 100 } });

  test('100 tickets', async ({ page, terminal, venue }) => {
    await openKitchen(terminal);
    await expect(page.locator('.ticket')).toHaveCount(100);
    const { until, anew } = await stopwatchOn(page);
    // Round 3 finishes the first dish of the fourth order, after which exactly 4 elements must be
    // ready. A dish that was ready from the start would make the wait endless.
    const finishDish = (round: number) => venue.setItemStatus(venue.books.orders[round]?.items[0]?.id ?? '', 'READY');
    await compare('100 tickets', PLAN, {
      'one change': (round) => until('[data-status="READY"]', round + 1, () => finishDish(round)),
      anew: () => anew('kds', '.ticket', 100),
    });
  });
});

test.describe(() => {
  test.use({ venueOptions: { tableCount: 200 } });

  test('200 tables', async ({ page, terminal, venue }) => {
    const floor = await openFloor(terminal, { staff: STAFF.manager });
    await expect(floor.names).toHaveCount(200);
    const { until, anew } = await stopwatchOn(page);
    // Rounds 0 to 6 use table-20 to table-26, a fresh table each time, so the number of cards with
    // an amount grows by one.
    const seatGuests = (round: number) =>
      venue.openOrder({ table: { id: `table-${20 + round}` }, items: [PRODUCTS.pils] });
    await compare('200 tables', PLAN, {
      'one change': (round) => until('.table-card .money', round + 1, () => seatGuests(round)),
      anew: () => anew('tische', '.table-card', 200),
    });
  });
});
