// One waiter, several tables at once and the counter: `EVENINGS=200 STEPS=20 SEED=7 npx playwright test random-evening`.
// `EVENING=17` repeats the seventeenth alone. A failure tells every step up to it.

import { openCheckout } from './support/checkout';
import { expect, test } from './support/fixtures';
import { BadNetwork, SLOW } from './support/randomRun/badNetwork';
import { createDice } from './support/randomRun/dice';
import { Meant } from './support/randomRun/meant';
import { Waiter } from './support/randomRun/waiter';

const EVENINGS = Number(process.env.EVENINGS ?? 4);
const STEPS = Number(process.env.STEPS ?? 12);
const SEED = process.env.SEED ?? '1';
const ONLY = Number(process.env.EVENING ?? 0);

const numbers = ONLY ? [ONLY] : Array.from({ length: EVENINGS }, (_, index) => index + 1);

for (const number of numbers) {
  const seed = `${SEED} evening ${number}`;

  test(`evening ${number} of seed ${SEED} leaves no dish and no cent astray`, async ({ page, terminal, venue }) => {
    test.setTimeout(60_000 + STEPS * 10_000);
    // Playwright waits in real time, while the page's clock stands still.
    page.setDefaultTimeout(10_000);
    await page.clock.install();
    const checkout = await openCheckout(terminal);
    await page.clock.pauseAt(Date.now() + 60_000);
    const meant = new Meant(venue);
    const network = new BadNetwork(page, venue, seed, SLOW, meant.tellSlowAnswer.bind(meant));
    const waiter = new Waiter(checkout, terminal, network, createDice(seed), meant);
    meant.tell(waiter.seatGuests());
    try {
      for (let step = 1; step <= STEPS; step++) {
        const done = await waiter.step();
        meant.tell(`${step}. ${done}`);
      }
      meant.tell('Settles everything:');
      await waiter.comeToRest();
      meant.checkKitchen();
      await waiter.settleEverything();
      await network.letPass(120_000);
      await waiter.settleEverything();
      meant.checkBooks();
    } catch (failure) {
      meant.complain(String(failure));
    }
    test.info().annotations.push({ type: 'steps', description: meant.log });
    expect(meant.wrongs, meant.log).toEqual([]);
  });
}
