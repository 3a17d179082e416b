/*
 * Times the terminal against a hand-written HTML page, once from the navigation to a painted
 * element and once from a click on a product tile to the painted frame. Both tests hand compare()
 * one measuring function for each side; it runs them in turns and divides the first median by the
 * second, so the terminal has to be listed first. The fixture serves the hand-written page from a
 * local server of its own. A page needs installStopwatch before paintedAt can be called in it.
 */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import type { Browser, Page } from '@playwright/test';
import { Hono } from 'hono';
import { listen } from '../demo/venue-server/http/listen';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { openCheckout } from '../e2e/support/checkout';
import { test as base } from '../e2e/support/fixtures';
import { storageFor } from '../e2e/support/terminal';
import { compare, installStopwatch, throttle } from './measure';

const require = createRequire(import.meta.url);
const PAGE = readFileSync(require.resolve('./handWritten.html'), 'utf8');
const FONT = readFileSync(
  require.resolve('@fontsource-variable/ibm-plex-sans/files/ibm-plex-sans-latin-wdth-normal.woff2'),
);

const test = base.extend<{ handWrittenUrl: string }>({
  handWrittenUrl: async ({ venue }, use) => {
    // Taken from the venue's state, so this server hands out the same menu of 300 products as the
    // venue holds.
    const products = `export default ${JSON.stringify(venue.state.menu.products)}`;
    const app = new Hono()
      .get('/', (c) => c.html(PAGE))
      .get('/font.woff2', (c) => c.body(FONT))
      .get('/products.js', (c) => c.body(products, 200, { 'Content-Type': 'text/javascript' }));
    const server = await listen(app.fetch, 0);
    await use(server.url);
    // Playwright comes back here from use() once the test is over.
    await server.close();
  },
});

test.use({ venueOptions: { productCount: 300 } });

/** From the navigation until the element has been painted, with nothing cached. */
async function timeToShow(browser: Browser, url: string, selector: string, apiUrl: string): Promise<number> {
  const page = await browser.newPage();
  await page.addInitScript(installStopwatch);
  await page.addInitScript(
    ({ selector, storage, apiUrl }) => {
      // A new page starts at about:blank, where this script may run too and where touching
      // localStorage throws.
      if (location.protocol === 'about:') return;
      Object.assign(localStorage, storage);
      // Set up before the page's own scripts, so that no element can appear unseen. The promise
      // keeps its value, so it may resolve long before the test asks for it.
      const shownAt = new Promise((resolve) => {
        const watcher = new MutationObserver(() => {
          if (!document.querySelector(selector)) return;
          watcher.disconnect();
          // The time counts from the start of this document's navigation, so nothing has to be
          // subtracted.
          resolve(paintedAt('next'));
        });
        watcher.observe(document, { childList: true, subtree: true });
      });
      Object.assign(window, { shownAt, __API_URL: apiUrl, __BROWSER_MODE: true });
    },
    { selector, storage: storageFor({}), apiUrl },
  );
  // Has to come before goto, or the load itself would run at full speed.
  await throttle(page);
  await page.goto(url);
  const time = await page.evaluate<number>('shownAt');
  await page.close();
  return time;
}

// Every start of an enrolled terminal ends at the PIN login.
test('the first screen', ({ browser, venue, handWrittenUrl }) =>
  compare(
    'First screen',
    { rounds: 15, target: 1.5 },
    {
      terminal: () => timeToShow(browser, '/', '.keypad', venue.url),
      'hand-written': () => timeToShow(browser, handWrittenUrl, '.product-tap', venue.url),
    },
  ));

/**
 * The rounds walk through these in a circle: round 7 taps index 7 % 5 = 2, the bruschetta.
 */
const TAPPED = [PRODUCTS.flaedlesuppe, PRODUCTS.obatzda, PRODUCTS.bruschetta, PRODUCTS.feldsalat, PRODUCTS.wurstsalat];

/** Tapped at the start of a frame, so that no waiting for one is counted. */
const timeToTap = (page: Page, round: number): Promise<number> =>
  page.getByTestId(`kasse-product-${TAPPED[round % TAPPED.length]?.id}`).evaluate(async (tile: HTMLElement) => {
    // The code after this line still runs inside the frame, before its paint, which is why the
    // click is timed with "this" and not with "next".
    await new Promise(requestAnimationFrame);
    const start = performance.now();
    tile.click();
    return (await paintedAt('this')) - start;
  });

test('a tap on a tile', async ({ page, browser, terminal, handWrittenUrl }) => {
  const handWritten = await browser.newPage();
  await openCheckout(terminal);
  await handWritten.goto(handWrittenUrl);
  // Both pages are loaded by now, so the stopwatch is put in directly; a reload would lose it.
  for (const side of [page, handWritten]) {
    await side.evaluate(installStopwatch);
    await throttle(side);
  }
  await compare(
    'Tap on a tile',
    { rounds: 200, target: 1.4 },
    {
      terminal: (round) => timeToTap(page, round),
      'hand-written': (round) => timeToTap(handWritten, round),
    },
  );
});
