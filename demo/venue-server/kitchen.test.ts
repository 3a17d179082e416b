// @vitest-environment node

import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { apiClient } from '../../src/core/api/client';
import { TABLES } from './seed/floorPlans';
import { STATIONS } from './seed/kitchen';
import { CATEGORIES, PRODUCTS } from './seed/menu';
import { STAFF, VENUES } from './seed/world';
import { type RunningVenue, startVenue } from './startVenue';

// Vitest hoists this above the imports, so venue may be read only inside the function. By the time
// a request asks for the address, beforeEach has set it.
vi.mock('../../src/core/device/endpoints', () => ({ resolveApiUrl: () => venue.url }));

const { auth, kds, kdsStations, orders, tables } = apiClient;
const { pils, schnitzel, espresso, honig } = PRODUCTS;
const venueId = VENUES.restaurant.id;

let venue: RunningVenue;
let token: string;

const signIn = async ({ pin }: { pin: string }) => (await auth.loginPin(venueId, pin)).accessToken;

// Every test gets its own server and state, so switches such as autoFire do not leak into the
// next. The cook's token is the default; tests that need other rights sign in again.
beforeEach(async () => {
  venue = await startVenue();
  token = await signIn(STAFF.cook);
});

afterEach(() => {
  // A faked Date left in place would carry over into the following tests. Returning the promise
  // makes Vitest wait until the server is closed.
  vi.useRealTimers();
  return venue.close();
});

it('shows an order from its firing until five minutes after it is ready, paid or not', async () => {
  const order = venue.openOrder({ items: [schnitzel] });
  venue.payOrder(order);
  // Payment alone does not bring an order to the board; firing does.
  expect(await kds.active(token, venueId)).toEqual([]);
  await orders.fire(token, order.id);
  expect(await kds.active(token, venueId)).toMatchObject([{ id: order.id, recentlyCompleted: false }]);
  await kds.bumpAll(token, order.id);
  await kds.bumpAll(token, order.id);
  expect(await kds.active(token, venueId)).toMatchObject([{ recentlyCompleted: true }]);
  // 300,000 ms are the five minutes. The order was ready at or before Date.now(), so at least that
  // much time has passed. Only Date is faked, because real timers must keep running for the
  // requests to complete.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 300_000 });
  expect(await kds.active(token, venueId)).toEqual([]);
});

it('takes a served order off the board and has its table cashed', async () => {
  const order = venue.openTicket({ table: TABLES[2], items: [schnitzel, pils] });
  for (const { id } of order.items) await kds.setItemStatus(token, id, 'SERVED');
  expect(await kds.active(token, venueId)).toEqual([]);
  const plan = await tables.floorPlan(token, venueId);
  // Leaving the board does not close the order: it has to remain the table's open order, now with
  // the status derived from its served items.
  expect(plan.tables.find(({ id }) => id === TABLES[2].id)?.openOrder?.derivedStatus).toBe('SERVED');
});

// Each row holds the item's present status, the wanted one and the expected code. ITEM_NOT_FIRED
// stands for too early, ITEM_NOT_OPEN for an item already cancelled or comped.
it.each([
  ['PENDING', 'READY', 'ITEM_NOT_FIRED'],
  ['CANCELLED', 'PREPARING', 'ITEM_NOT_OPEN'],
  ['COMPED', 'CANCELLED', 'ITEM_NOT_OPEN'],
] as const)('refuses to make a %s item %s', async (status, wanted, code) => {
  const [item] = venue.openTicket({ items: [{ ...pils, status }] }).items;
  await expect(kds.setItemStatus(token, item?.id ?? '', wanted)).rejects.toMatchObject({ status: 409, code });
});

it('routes by station, else by the older routing, and lets only the owner’s token change it', async () => {
  venue.openTicket({ items: [schnitzel, espresso, honig] });
  const stationsOn = async (station?: string) =>
    (await kds.active(token, venueId, station)).flatMap(({ items }) => items.map((item) => item.printStation));
  // One product for each case: schnitzel goes to the stove, espresso to the bar, and honig has no
  // station but is still listed, with null.
  expect(await stationsOn()).toEqual([STATIONS.stove.name, STATIONS.bar.name, null]);

  const managerToken = await signIn(STAFF.manager);
  // Functions rather than promises: each request starts only when its turn comes, so its rejection
  // is awaited at once and never goes unhandled.
  for (const change of [
    () => kdsStations.assignCategory(managerToken, CATEGORIES.coffee.id, STATIONS.stove.id),
    () => kdsStations.update(managerToken, STATIONS.stove.id, { isActive: false }),
    () => kdsStations.create(managerToken, { venueId, name: 'wok' }),
  ]) {
    await expect(change()).rejects.toMatchObject({ status: 403 });
  }
  await kdsStations.assignCategory(await signIn(STAFF.owner), CATEGORIES.coffee.id, STATIONS.stove.id);
  // The ticket was opened before the change, so this also shows that items already on the board
  // follow the new station: schnitzel and espresso are both at the stove, and the bar is left
  // empty.
  expect(await stationsOn(STATIONS.stove.name)).toEqual([STATIONS.stove.name, STATIONS.stove.name]);
  expect(await stationsOn(STATIONS.bar.name)).toEqual([]);
});

it('fires what is booked where the venue fires by itself', async () => {
  venue.state.kitchen.autoFire = true;
  const items = [{ productId: pils.id, quantity: 1, unitPrice: pils.price, taxRate: pils.taxRate, modifiers: [] }];
  const booking = { venueId, type: 'TAKEAWAY', consumptionType: 'TAKEAWAY', items } as const;
  // The same booking is sent twice, once to create the order and once to add to it. That gives two
  // items of quantity 1, and both must be fired without any call to fire.
  await orders.addItems(token, (await orders.create(token, booking)).id, booking);
  expect(await kds.active(token, venueId)).toMatchObject([
    { items: [{ status: 'SENT_TO_KDS' }, { status: 'SENT_TO_KDS' }] },
  ]);
});
