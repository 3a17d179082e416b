// Random sales over a network that fails at random: `SALES=1000 SEED=7 npx playwright test random-sales`.
// The seed fixes the sales and the faults of each route; which poll meets which fault also depends on timing.

import { TABLES } from '../demo/venue-server/seed/floorPlans';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import type { RunningVenue } from '../demo/venue-server/startVenue';
import type { Order } from '../demo/venue-server/state';
import type { OrderPayload } from '../src/core/api/orders';
import { sum, toCents } from '../src/core/money/cents';
import { openCheckout } from './support/checkout';
import { type Desktop, expect, test } from './support/hosts';
import { BadNetwork } from './support/randomRun/badNetwork';
import { Cashier, type Takings } from './support/randomRun/cashier';
import { createDice, type Dice } from './support/randomRun/dice';

const SALES = Number(process.env.SALES ?? 36);
const SEED = process.env.SEED ?? '1';
// Each shift has a terminal and a venue of its own, so that shifts run side by side.
const SALES_PER_SHIFT = SALES > 100 ? 25 : 12;

const MENU = [PRODUCTS.flaedlesuppe, PRODUCTS.kuerbissuppe, PRODUCTS.obatzda, PRODUCTS.feldsalat, PRODUCTS.wurstsalat];

interface Sale {
  productIds: string[];
  takings: Takings[];
}

async function sell(cashier: Cashier, venue: RunningVenue, dice: Dice): Promise<Sale> {
  const { checkout, network } = cashier;
  const someProducts = (least: number) => Array.from({ length: dice.between(least, 3) }, () => dice.pick(MENU));
  const place = dice.pick(['counter', 'counter', 'free table', 'seated table']);
  const table = dice.pick([TABLES[2], TABLES[4], TABLES[11]]);
  const earlier = place === 'seated table' ? someProducts(1) : [];
  const rungUp = someProducts(earlier.length > 0 ? 0 : 1);

  if (place !== 'counter') {
    if (earlier.length > 0) venue.openOrder({ table, items: earlier });
    await network.sparingTheWay(() => checkout.handOver(table));
    await expect(checkout.title).toHaveText(table.name);
  }
  await checkout.tap(...rungUp);
  if (place !== 'counter' && dice.chance(0.4)) await cashier.sendToKitchen();

  const products = [...earlier, ...rungUp];
  const takings: Takings[] = [];
  for (let openCents = sum(products.map(({ price }) => toCents(price))); openCents > 0; ) {
    // A voucher needs an order.
    const ways = earlier.length + takings.length > 0 ? ['dialog', 'split', 'voucher'] : ['dialog', 'split'];
    const way = dice.pick(['dialog', ...ways]);
    const taken = await (way === 'voucher'
      ? cashier.payByVoucher(openCents, venue.books)
      : way === 'split'
        ? cashier.paySplit(openCents)
        : cashier.payInDialog(openCents));
    takings.push(...taken);
    openCents -= sum(taken.map(({ amountCents }) => amountCents));
  }
  await cashier.finishSale();
  return { productIds: products.map(({ id }) => id).sort(), takings };
}

const unitsOf = (items: { productId: string; quantity: number }[]) =>
  items.flatMap(({ productId, quantity }) => Array<string>(quantity).fill(productId)).sort();

const saleInBooks = ({ books }: RunningVenue, order: Order) => ({
  productIds: unitsOf(order.items),
  takings: books.payments
    .filter(({ orderId }) => orderId === order.id)
    .map(({ method, amountCents, tipCents }) => ({ method, amountCents, tipCents })),
});

async function queuedSales(desktop: Desktop): Promise<Sale[]> {
  return (await desktop.outboxRows()).map((row) => {
    const { items, payment }: OrderPayload & { payment: Pick<Takings, 'method'> & { amount: number } } = JSON.parse(
      row.payload,
    );
    const takings = [{ method: payment.method, amountCents: toCents(payment.amount), tipCents: 0 }];
    return { productIds: unitsOf(items), takings };
  });
}

for (let first = 0; first < SALES; first += SALES_PER_SHIFT) {
  const last = Math.min(first + SALES_PER_SHIFT, SALES);

  test(`sales ${first + 1} to ${last} of seed ${SEED} leave no cent and no dish astray`, async ({
    page,
    terminal,
    venue,
    desktop,
  }) => {
    test.setTimeout((last - first) * 30_000);
    await desktop.install();
    await page.clock.install();
    const checkout = await openCheckout(terminal);
    const network = new BadNetwork(page, venue, `${SEED} ${first}`);
    const booked: Sale[] = [];
    const queued: Sale[] = [];

    for (let number = first + 1; number <= last; number++) {
      const dice = createDice(`${SEED} sale ${number}`);
      const sale = await test.step(`sale ${number}`, () => sell(new Cashier(checkout, network, dice), venue, dice));
      const wasQueued = (await desktop.outboxRows()).length > queued.length;
      // A queued sale does not carry its tip.
      if (wasQueued) queued.push({ ...sale, takings: sale.takings.map((takings) => ({ ...takings, tipCents: 0 })) });
      else booked.push(sale);
    }

    const paid = venue.books.orders.filter(({ status }) => status === 'PAID');
    const isCooked = ({ items }: Order) => items.every(({ status }) => status === 'SENT_TO_KDS');
    await network.until('the last paid order to reach the kitchen', async () => {
      await new Cashier(checkout, network, createDice(SEED)).finishSale();
      return paid.every(isCooked);
    });
    expect(paid.map((order) => saleInBooks(venue, order))).toEqual(booked);
    expect(await queuedSales(desktop)).toEqual(queued);

    // What is left are counter orders whose creation the terminal never heard of: neither paid nor cooked.
    const leftBehind = venue.books.orders.filter((order) => !paid.includes(order));
    for (const order of leftBehind) {
      expect([order.tableId, order.firedAt, saleInBooks(venue, order).takings]).toEqual([undefined, undefined, []]);
    }
    expect(network.faultCount).toBeGreaterThan(0);
    const figures = `${network.faultCount} faults in ${venue.requests.length} requests`;
    test.info().annotations.push({
      type: 'figures',
      description: `${figures}, ${queued.length} queued, ${leftBehind.length} left behind`,
    });
  });
}
