/*
 * Every test has a venue of its own, in its own process:
 *
 *   test.use({ venueOptions: { cashingMode: 'OPENER_ONLY' } });
 *
 *   test('…', async ({ page, terminal, venue }) => {
 *     const order = venue.openOrder({ table: TABLES[2], items: [PRODUCTS.pils] });
 *     await terminal.open();
 *     await terminal.signIn(STAFF.waiter);
 *     venue.faults.drop('payment.manual', { when: 'after' });
 *     …
 *     expect(venue.books.payments).toMatchObject([{ orderId: order.id, amountCents: 380 }]);
 *   });
 *
 * The names of the seed stand in `demo/venue-server/seed/`: `world`, `menu`, `modifiers`, `floorPlans`.
 */

import { type Browser, type BrowserContext, test as base, expect } from '@playwright/test';
import type { SeedOptions } from '../../demo/venue-server/seed/seedSuite';
import { type RunningVenue, startVenue } from '../../demo/venue-server/startVenue';
import { Terminal } from './terminal';

interface Fixtures {
  /** Unless it says otherwise: no open orders, no notes, the signature at once. */
  venueOptions: SeedOptions;
  venue: RunningVenue;
  terminal: Terminal;
  /** Another device, with a storage of its own, in the same venue. */
  secondTerminal: Terminal;
  thirdTerminal: Terminal;
  /** Uncaught errors fail the test; one that expects them takes them out. */
  pageErrors: Error[];
}

const collectErrors = (context: BrowserContext, errors: Error[]) =>
  context.on('weberror', (report) => errors.push(report.error()));

async function anotherTerminal(
  { venue, browser, pageErrors }: Pick<Fixtures, 'venue' | 'pageErrors'> & { browser: Browser },
  use: (terminal: Terminal) => Promise<void>,
) {
  const context = await browser.newContext();
  collectErrors(context, pageErrors);
  await use(new Terminal(await context.newPage(), venue));
  await context.close();
}

export const test = base.extend<Fixtures>({
  venueOptions: [{}, { option: true }],

  venue: async ({ venueOptions }, use) => {
    const venue = await startVenue({ signatureDelayMs: 0, ...venueOptions, recordRequests: true });
    await use(venue);
    await venue.close();
  },

  pageErrors: [
    async ({ context }, use) => {
      const errors: Error[] = [];
      collectErrors(context, errors);
      await use(errors);
      expect(errors, 'uncaught errors on the page').toEqual([]);
    },
    { auto: true },
  ],

  terminal: async ({ venue, page }, use) => {
    await use(new Terminal(page, venue));
    await page.unrouteAll({ behavior: 'ignoreErrors' });
  },

  secondTerminal: anotherTerminal,
  thirdTerminal: anotherTerminal,
});

export { expect };
