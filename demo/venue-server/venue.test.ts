// @vitest-environment node

import { io } from 'socket.io-client';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { apiClient } from '../../src/core/api/client';
import type { MenuProduct } from '../../src/core/api/menu';
import type { DiscountRequest } from '../../src/core/api/orders';
import type { ManualPaymentRequest } from '../../src/core/api/payment';
import { TABLES } from './seed/floorPlans';
import { PRODUCTS } from './seed/menu';
import { ACCOUNTS, STAFF, STAYS, VENUES, VOUCHERS } from './seed/world';
import { type RunningVenue, startVenue } from './startVenue';
import type { Order } from './state';

// Read at each call, because every test starts its own server on a new port.
vi.mock('../../src/core/device/endpoints', () => ({ resolveApiUrl: () => server.url }));

const { auth, operations, orders, payment, tables, timeclock } = apiClient;
const { espresso, pils, schnitzel, honig } = PRODUCTS;
const venueId = VENUES.mixed.id;
const managerPin = STAFF.manager.pin;

let server: RunningVenue;
/**
 * The mixed venue. Calls on `server` itself act on the restaurant, which the tests use as the
 * foreign venue.
 */
let venue: ReturnType<RunningVenue['at']>;
let token: string;

const signIn = async ({ pin }: { pin: string }, id: string = venueId) => (await auth.loginPin(id, pin)).accessToken;

// A fresh seed for each test, with no open orders and the default signature delay of 500 ms; the
// token is the waiter's.
beforeEach(async () => {
  server = await startVenue();
  venue = server.at(VENUES.mixed);
  token = await signIn(STAFF.waiter);
});

afterEach(() => server.close());

/**
 * One piece at its list price in euros, as the menu gives it.
 */
const lineOf = ({ id, price, taxRate }: MenuProduct) => ({
  productId: id,
  quantity: 1,
  unitPrice: price,
  taxRate,
  modifiers: [],
});

const booking = (products: MenuProduct[], discount?: DiscountRequest) =>
  ({ venueId, type: 'TAKEAWAY', consumptionType: 'IN_HOUSE', items: products.map(lineOf), discount }) as const;

/**
 * A new request key makes each call a payment of its own. `rest` is spread last, so a test can
 * repeat a key or replace any other field, even the order.
 */
const pay = (order: Order, amount: number, rest?: Partial<ManualPaymentRequest>) =>
  payment.manual(token, { orderId: order.id, amount, method: 'CASH', requestKey: crypto.randomUUID(), ...rest });

const idsOf = (order: Order) => order.items.map(({ id }) => id);

/** The call is refused with this code and leaves the books as they were. */
async function expectRefusal(call: () => Promise<unknown>, status: number, code: string) {
  // The books are live objects, so only a deep copy can show that the refused call changed
  // nothing.
  const before = structuredClone(venue.books);
  await expect(call()).rejects.toMatchObject({ status, code });
  expect(venue.books).toEqual(before);
}

describe('booking', () => {
  it('prices modifiers and names the parts of a combined product', async () => {
    // 28.90 less 2.50 is 26.40, and three of them make 79.20. The unit price in the answer stays
    // the list price, without the modifier.
    const steak = {
      ...lineOf(PRODUCTS.rumpsteak),
      quantity: 3,
      modifiers: [{ optionId: 'ohne-beilage', price: -2.5 }],
    };
    const halves = {
      ...lineOf(PRODUCTS.margherita),
      unitPrice: 10.25,
      parts: [{ productId: 'margherita' }, { productId: 'salami' }],
    };
    // The empty booking supplies only the frame; its items are replaced. 79.20 and 10.25 add up to
    // 89.45.
    const { id } = await orders.create(token, { ...booking([]), items: [steak, halves] });
    expect(await orders.details(token, id)).toMatchObject({
      totalGross: 89.45,
      items: [
        { name: 'Rumpsteak', unitPrice: 28.9, totalPrice: 79.2 },
        { name: '½ Margherita / ½ Salami', totalPrice: 10.25 },
      ],
    });
  });

  // The three new items cost 850, 250 and 380 cents, 1480 together. A third off in the second
  // case, 33 percent, leaves 992: the shares 569.5, 167.5 and 254.6 become 570, 167 and 255.
  // Rounding each share up on its own would give 993, a cent too many.
  it.each<[DiscountRequest, number[]]>([
    [{ type: 'FIXED', amountCents: 100 }, [793, 233, 354]],
    [{ type: 'PERCENT', percent: 33 }, [570, 167, 255]],
    [{ type: 'TARGET', targetGrossCents: 1000 }, [574, 169, 257]],
  ])('spreads %o over the items of its own request, to the cent', async (discount, cents) => {
    // Booked before the discounted request, so the schnitzel keeps its full 2250 cents.
    const order = venue.openOrder({ items: [schnitzel] });
    await orders.addItems(token, order.id, booking([honig, espresso, pils], { ...discount, managerPin }));
    expect(order.items.map(({ totalCents }) => totalCents)).toEqual([2250, ...cents]);
  });

  // No PIN, the PIN of somebody whose role does not count as a manager's here, and a discount one
  // cent above the price of the pils, 380.
  it.each([
    [undefined, 100, 403, 'MANAGER_APPROVAL_REQUIRED'],
    [STAFF.admin.pin, 100, 403, 'MANAGER_PIN_INVALID'],
    [managerPin, 381, 400, 'DISCOUNT_EXCEEDS_TOTAL'],
  ])('books nothing with PIN %s and %s cents off', (pin, amountCents, status, code) =>
    expectRefusal(
      () => orders.create(token, booking([pils], { type: 'FIXED', amountCents, managerPin: pin })),
      status,
      code,
    ),
  );
});

describe('paying', () => {
  it('counts no tips, closes with the last cent, signs later and still sends to the kitchen', async () => {
    const order = venue.openOrder({ table: TABLES[2], items: [schnitzel] });
    // Of 22.50 the base of 20 is paid. Were the tip counted, the order would already be closed.
    await pay(order, 20, { tip: 5 });
    expect(await payment.splitStatus(token, order.id)).toEqual({ total: 22.5, paidBase: 20, remainingBase: 2.5 });
    // The floor plan shows what is still to pay, while the order's details keep the full 22.50.
    expect((await tables.floorPlan(token, venueId)).tables[1]?.openOrder?.totalGross).toBe(2.5);
    // One cent more than the 2.50 that remain.
    await expectRefusal(() => pay(order, 2.51), 409, 'PAYMENT_EXCEEDS_REMAINING');
    await expectRefusal(() => pay(order, 0), 400, 'PAYMENT_AMOUNT_INVALID');

    // Only Date is faked, so that requests still run on real timers while the wait for the
    // signature is under the test's control.
    vi.useFakeTimers({ toFake: ['Date'] });
    const answer = await pay(order, 2.5);
    expect(await orders.active(token, venueId)).toEqual([]);
    // The clock stands still, so the 500 ms have not begun to pass.
    expect((await orders.details(token, order.id)).tseSignature).toBeUndefined();
    vi.advanceTimersByTime(500);
    // The order is paid and no longer active, yet its items can still be sent to the kitchen.
    await orders.fire(token, order.id);
    expect(await orders.details(token, order.id)).toMatchObject({
      totalGross: 22.5,
      items: [{ status: 'SENT_TO_KDS', paidPaymentId: expect.any(String) }],
      tseSignature: { signatureCounter: 1 },
    });
    // The answer holds a path only, so the server's address goes in front.
    expect(await (await fetch(server.url + answer?.receiptPublicUrl)).text()).toContain('1 × Wiener Schnitzel');
    await expectRefusal(() => pay(order, 1), 409, 'ORDER_NOT_OPEN');
  });

  it('records one payment for a request key, and takes no other payment for it', async () => {
    const [order, other] = [venue.openOrder({ items: [pils] }), venue.openOrder({ items: [pils] })];
    const requestKey = 'key';
    // A refused payment does not use up its key: the next line pays with the same one.
    await expectRefusal(() => pay(order, 9, { requestKey }), 409, 'PAYMENT_EXCEEDS_REMAINING');
    // Sent at the same time, both calls get the same answer and the books hold one payment.
    const [first, second] = await Promise.all([pay(order, 3.8, { requestKey }), pay(order, 3.8, { requestKey })]);
    expect(second).toEqual(first);
    expect(venue.books.payments).toHaveLength(1);

    // Each round changes one detail. The order is fully paid by now, so the key must be checked
    // before the order's status, or the refusal would be ORDER_NOT_OPEN. The other order is still
    // open and unpaid, which leaves the key as the only reason there.
    for (const change of [{ amount: 1 }, { tip: 1 }, { method: 'EXTERNAL_TERMINAL' as const }, { orderId: other.id }]) {
      await expectRefusal(() => pay(order, 3.8, { requestKey, ...change }), 409, 'REQUEST_KEY_REUSED');
    }
  });

  it('redeems a voucher once and within its balance', async () => {
    const order = venue.openOrder({ items: [schnitzel] });
    // One key for all calls: the refused ones leave it free, and the second of the two equal
    // payments counts as a repetition.
    const voucher = { method: 'VOUCHER', voucherCode: VOUCHERS.small.code, requestKey: 'key' } as const;
    // The small voucher holds 500 cents, one less than asked for.
    await expectRefusal(() => pay(order, 5.01, voucher), 422, 'VOUCHER_BALANCE_TOO_LOW');
    await expectRefusal(
      () => pay(order, 1, { ...voucher, voucherCode: VOUCHERS.invalid.code }),
      422,
      'VOUCHER_INVALID',
    );
    await pay(order, 2, voucher);
    await pay(order, 2, voucher);
    // 5 euros less a single redemption of 2.
    expect(await apiClient.vouchers.validate(token, VOUCHERS.small.code)).toEqual({ isValid: true, balance: 3 });
    await expectRefusal(() => apiClient.vouchers.validate(token, 'NO/SUCH CODE'), 404, 'NOT_FOUND');
  });

  it('charges a room only for the guest who is checked in there', async () => {
    const order = venue.openOrder({ items: [pils] });
    // Returns a function, so that the same charge can be handed to `expectRefusal` or called at
    // once.
    const charge = (stay: { id: string }, guestNameVerify: string) => () =>
      pay(order, 3.8, { method: 'ROOM_CHARGE', hotelReservationId: stay.id, guestNameVerify });
    // The guest of another room, the mere end of the right surname, and a blank.
    for (const name of ['Schneider', 'ler', ' '])
      await expectRefusal(charge(STAYS.room2, name), 422, 'GUEST_NAME_MISMATCH');
    // The name is right here; the stay is refused because the guest has left.
    await expectRefusal(charge(STAYS.checkedOut, 'Jensen'), 422, 'STAY_NOT_CHECKED_IN');
    // Case and surrounding spaces do not matter, and the surname alone is enough.
    await charge(STAYS.room2, ' MÜLLER ')();
    expect(order.status).toBe('PAID');
  });

  it('lets each item be paid once, and never beyond what remains', async () => {
    const order = venue.openOrder({ items: [pils, espresso, schnitzel] });
    const payItems = (itemIds: string[]) => () => payment.splitByItems(token, order.id, { itemIds, method: 'CASH' });
    await payItems(idsOf(order).slice(0, 1))();
    // One paid item refuses the whole request, so the espresso beside it stays unpaid.
    await expectRefusal(payItems(idsOf(order).slice(0, 2)), 409, 'ITEM_ALREADY_PAID');
    await expectRefusal(payItems(['foreign']), 409, 'ITEM_NOT_OPEN');
    // This amount belongs to no item, but it lowers what remains.
    await pay(order, 5);
    // Espresso and schnitzel come to 2500 cents; after the 500 only 2000 remain, less than the
    // 2250 of the schnitzel alone.
    await expectRefusal(payItems(idsOf(order).slice(2)), 409, 'PAYMENT_EXCEEDS_REMAINING');
    expect(venue.books.payments.map(({ amountCents }) => amountCents)).toEqual([380, 500]);
  });

  it('closes an order when cancelling an item leaves nothing to pay', async () => {
    const order = venue.openOrder({ items: [pils, espresso] });
    await pay(order, 3.8);
    // Without the espresso the total falls to the 3.80 already paid, so the order closes without a
    // further payment.
    await orders.removeItem(token, order.id, idsOf(order)[1] ?? '', { reason: 'kalt' });
    expect(order).toMatchObject({ status: 'PAID', items: [{}, { status: 'CANCELLED', totalCents: 0 }] });
  });

  it("asks for a manager at another waiter's table, until that waiter's shift ends", async () => {
    // Changes the running server's own state, so no restart is needed.
    venue.state.cashingMode = 'OPENER_ONLY';
    const order = venue.openOrder({ table: TABLES[2], by: STAFF.otherWaiter, items: [schnitzel] });
    await expectRefusal(() => pay(order, 1), 403, 'MANAGER_APPROVAL_REQUIRED');
    await pay(order, 1, { managerPin });
    // The teammate shares the waiter's team, so no manager is needed even in this mode.
    await pay(venue.openOrder({ table: TABLES[4], by: STAFF.teammate, items: [pils] }), 1);
    // With the opener gone, the same payment that was refused above goes through without a
    // manager's PIN.
    await timeclock.stamp(venueId, STAFF.otherWaiter.pin, 'out');
    await pay(order, 1);
    expect(venue.books.payments).toHaveLength(3);
  });

  it('lets a guest pay the bill that the pay page showed, and no other', async () => {
    const order = venue.openOrder({ table: TABLES[2], items: [schnitzel] });
    const link = venue.payLink(TABLES[2]);
    // The offer is a hidden value in the page's form that stands for the bill as it was shown;
    // posting it back accepts that bill.
    const readOffer = async () => /name="offer" value="(.+?)"/.exec(await (await fetch(link)).text())?.[1] ?? '';
    const accept = async (offer: string) =>
      (await fetch(link, { method: 'POST', body: new URLSearchParams({ offer }) })).status;

    const outdated = await readOffer();
    await orders.addItems(token, order.id, booking([pils]));
    const offer = await readOffer();
    // The three calls run one after the other: the offer from before the pils is refused, the
    // current one pays, and its repetition finds nothing left to accept.
    expect([await accept(outdated), await accept(offer), await accept(offer)]).toEqual([409, 200, 409]);
    // 2250 for the schnitzel and 380 for the pils, which the outdated offer did not include.
    expect(venue.books.payments).toMatchObject([{ amountCents: 2630, method: 'ONLINE' }]);
  });
});

describe('operations', () => {
  // The first part, without items, stands for the order that stays; the second takes the named
  // items, to a table if one is given. The result is a function for `expectRefusal`.
  const split = (order: Order, itemIds: string[], tableId?: string) => () =>
    operations.split(token, order.id, {
      splits: [{ items: [] }, { tableId, items: itemIds.map((itemId) => ({ itemId, quantity: 1 })) }],
      managerPin,
    });

  it('splits off to a free table, all or nothing', async () => {
    const order = venue.openOrder({ table: TABLES[2], items: [pils, schnitzel], status: 'READY' });
    await pay(order, 4);
    // A reservation is enough to make the table count as taken.
    venue.reserve({ guestName: 'Hartmann', table: TABLES[7] });
    await expectRefusal(split(order, idsOf(order).slice(0, 1), TABLES[7].id), 409, 'TABLE_NOT_FREE');
    // Without the schnitzel the order would be worth 3.80, less than the 4 euros paid on it.
    await expectRefusal(split(order, idsOf(order).slice(1)), 409, 'TOTAL_BELOW_PAID');
    await split(order, idsOf(order).slice(0, 1), TABLES[4].id)();
    // The payment stays with the first order, whose total is still shown in full, and the item
    // that moved keeps its kitchen status.
    expect(await orders.active(token, venueId)).toMatchObject([
      { tableId: TABLES[2].id, totalGross: 22.5 },
      { tableId: TABLES[4].id, totalGross: 3.8, items: [{ status: 'READY' }] },
    ]);
  });

  it('merges payments with the items, and still knows their request keys', async () => {
    const target = venue.openOrder({ table: TABLES[2], items: [pils] });
    const source = venue.openOrder({ table: TABLES[4], items: [schnitzel] });
    await pay(source, 10, { requestKey: 'key' });
    const merge = { targetOrderId: target.id, sourceOrderIds: [source.id] };
    // The waiter's token alone is not enough; further down the manager's own token needs no PIN
    // besides.
    await expectRefusal(() => operations.merge(token, merge), 403, 'MANAGER_APPROVAL_REQUIRED');
    // A manager's PIN does not help here, as the money already taken would lose its order.
    await expectRefusal(
      () => operations.cancelOverride(token, source.id, { reason: 'x', managerPin }),
      409,
      'ORDER_HAS_PAYMENTS',
    );
    await operations.merge(await signIn(STAFF.manager), merge);
    // The source has been merged away, yet the repeated request is recognised by its key and adds
    // nothing: 10 euros remain paid, not 20.
    await pay(source, 10, { requestKey: 'key' });
    expect(await payment.splitStatus(token, target.id)).toEqual({ total: 26.3, paidBase: 10, remainingBase: 16.3 });
    expect(await tables.status(token, venueId)).toContainEqual({ tableId: TABLES[4].id, name: 'T4', status: 'free' });
  });

  // Without a payment every item moves and the empty order ends as merged. With the pils paid only
  // the espresso moves, and what stays behind is settled.
  it.each([
    [0, 'MERGED'],
    [1, 'PAID'],
  ])('closes an order that a move leaves with %s paid items as %s', async (paidCount, status) => {
    const [source, target] = [venue.openOrder({ items: [pils, espresso] }), venue.openOrder({ items: [pils] })];
    if (paidCount) await payment.splitByItems(token, source.id, { itemIds: idsOf(source).slice(0, 1), method: 'CASH' });
    const itemIds = idsOf(source).slice(paidCount);
    await operations.moveItems(token, source.id, {
      sourceOrderId: source.id,
      targetOrderId: target.id,
      itemIds,
      managerPin,
    });
    expect(source.status).toBe(status);
    // The target's own pils comes first; the moved items follow in their order and keep their ids.
    expect(idsOf(target).slice(1)).toEqual(itemIds);
  });
});

describe('access', () => {
  it('shows an operator nothing of another venue, and nothing for a forged token', async () => {
    // Opened in the restaurant, while the token belongs to the mixed venue. The answer is the same
    // 404 as for something that does not exist.
    const foreign = server.openOrder({ items: [pils] });
    await expectRefusal(() => orders.details(token, foreign.id), 404, 'NOT_FOUND');
    await expectRefusal(() => orders.active(token, VENUES.restaurant.id), 404, 'NOT_FOUND');
    const [header, , signature] = token.split('.');
    // The owner's payload between the waiter's header and signature: each part is genuine, so only
    // checking the signature against the payload can tell.
    const forged = [header, (await signIn(STAFF.owner)).split('.')[1], signature].join('.');
    await expectRefusal(() => orders.active(forged, venueId), 401, 'UNAUTHORIZED');
  });

  it("asks an account of two organisations which one, then opens only that one's venues", async () => {
    const { email, password } = ACCOUNTS.twoOrganizations;
    await expectRefusal(() => auth.login(email, 'wrong'), 401, 'AUTH_INVALID_CREDENTIALS');
    expect(await auth.login(email, password)).toMatchObject({ requiresOrgSelection: true, organizations: [{}, {}] });
    // Naming the organisation by its slug gets past the question. The mixed venue and the hotel
    // belong to it, the restaurant does not.
    const answer = await auth.login(email, password, VENUES.mixed.organization.slug);
    // The check also narrows the type, since an answer that still asks for an organisation carries
    // no access token.
    const { venueAccess } = await auth.me(answer.requiresOrgSelection ? '' : answer.accessToken);
    expect(venueAccess).toEqual([VENUES.mixed.id, VENUES.hotel.id]);
  });

  it('announces orders in the room of their venue, which only its own operators can join', async () => {
    const listen = (ownToken: string) => {
      // Each listener gets a connection of its own, and without reconnecting a refusal is heard
      // just once.
      const socket = io(`${server.url}/realtime`, { auth: { token: ownToken }, forceNew: true, reconnection: false });
      const heard: string[] = [];
      // `onAny` does not report connection errors, so they need their own handler.
      socket.on('connect_error', () => heard.push('refused')).onAny((event) => heard.push(event));
      // Both listeners ask for both rooms; which of them they get is up to the server.
      for (const { id } of [VENUES.restaurant, VENUES.mixed]) socket.emit('join', { room: `venue:${id}` });
      return heard;
    };
    const [stranger, operator] = [listen('no.such.token'), listen(token)];
    // Events are not kept for latecomers, so the orders wait until the operator has joined.
    await expect.poll(venue.realtimeListeners).toBe(1);
    // An order in the restaurant, which the operator of the mixed venue must not hear of.
    server.openOrder({ items: [pils] });
    venue.payOrder(venue.openOrder({ items: [pils] }));
    await expect.poll(() => [stranger, operator]).toEqual([['refused'], ['order:created', 'order:paid']]);
  });
});

it('books stamps at their own time and takes repetitions for nothing', async () => {
  // The time is sent along with the stamp, so the result does not depend on when the test runs.
  const stampAt = (action: Parameters<typeof timeclock.stamp>[2], time: string) =>
    timeclock.stamp(venueId, STAFF.cook.pin, action, `2026-03-02T${time}:00.000Z`);
  await expectRefusal(() => stampAt('break-start', '07:00'), 409, 'HR_TIME_NOT_CLOCKED_IN');
  await stampAt('in', '08:00');
  // The repeated stamp does not move the start to 09:00; the sum at the end still counts from
  // 08:00.
  expect(await stampAt('in', '09:00')).toMatchObject({ noop: true });
  await stampAt('break-start', '12:00');
  expect(await stampAt('break-end', '12:30')).toMatchObject({ breakMinutes: 30 });
  await stampAt('break-start', '15:45');
  // Clocking out also ends the break begun at 15:45: 480 minutes less 30 and 15 leave 435.
  expect(await stampAt('out', '16:00')).toMatchObject({ netMinutes: 435 });
});
