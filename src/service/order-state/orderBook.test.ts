/*
 * Tests what the order book keeps through an operator's logout, a reload or a second window, and
 * what ends with the device's logout. Records are changed through the exported functions and read
 * back from the store, in several tests by a freshly loaded copy of the module, which has only
 * local storage to start from. Each test begins with an empty store and empty storage.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { useSessionStore } from '../../core/session/sessionStore';
import {
  attendOrder,
  counterOrderId,
  dishesMoved,
  endOrder,
  kitchenHasAll,
  openedAtCounter,
  paymentUnanswered,
  recordOf,
  sendingFailed,
  startNextSale,
  useOrderBook,
  watchOrder,
} from './orderBook';

const doubtOn = (orderId: string) => ({
  payment: { orderId, amount: 5, method: 'CASH', requestKey: 'key', managerPin: '888888' } as const,
  before: { total: 8.5, paid: 0, remaining: 8.5 },
  serverFailedAt: null,
  table: null,
});

/** Another window of the same browser, or this one after a reload. */
async function openWindow() {
  // Without the reset the import would return the module already loaded, with its store still in
  // memory.
  vi.resetModules();
  return import('./orderBook');
}

const ordersIn = (book: object) => Object.keys(book).sort();

beforeEach(() => {
  localStorage.clear();
  // Replaces the state; merging an empty object would leave the records of the test before.
  useOrderBook.setState({}, true);
});

it('keeps what is owed through a sign-out, but for payments in doubt, until the device is signed out', async () => {
  useSessionStore.setState({ venueId: 'venue', accessToken: 'token' });
  sendingFailed('unsent', { isPaid: true, isSeen: true });
  watchOrder('watched');
  openedAtCounter('counter');
  paymentUnanswered(doubtOn('counter'));
  paymentUnanswered(doubtOn('table'));
  // The PIN is part of the payment handed over and must not reach the device's storage.
  expect(JSON.stringify(localStorage)).not.toContain('888888');

  useSessionStore.getState().logoutOperator();
  // 8.5 is what was open before the payment of 5, whose outcome is unknown, so not 3.5.
  expect(recordOf('counter')).toEqual({ isAtCounter: true, tabAmount: 8.5 });
  expect(ordersIn((await openWindow()).useOrderBook.getState())).toEqual(['counter', 'unsent', 'watched']);
  useSessionStore.getState().logoutDevice();
  expect((await openWindow()).useOrderBook.getState()).toEqual({});
});

describe('two windows of one browser', () => {
  it('wipe nothing of one another’s, and bring nothing back', async () => {
    watchOrder('before');
    const other = await openWindow();
    openedAtCounter('ours');
    other.openedAtCounter('theirs');
    other.kitchenHasAll('before');
    other.sendingFailed('unsent', { isPaid: true, isSeen: true });
    attendOrder('before')();
    startNextSale();
    // 'ours' went with the next sale, and 'before', settled in the other window, must not return
    // through this window's older state.
    expect(ordersIn((await openWindow()).useOrderBook.getState())).toEqual(['theirs', 'unsent']);
  });

  it('leave one order at the counter and the other on a tab of its own', async () => {
    openedAtCounter('ours');
    (await openWindow()).openedAtCounter('theirs');
    // The second window has taken over the first one's order, and then begun a sale of its own.
    openedAtCounter('ours-again');
    const { useOrderBook: later, counterOrderId } = await openWindow();
    const [first, second] = ordersIn(later.getState());
    expect(counterOrderId()).toBe(first);
    expect(later.getState()[second ?? '']).toEqual({ tabAmount: null });
  });
});

it('keeps a changed record in its place, so that the tabs do too', () => {
  for (const orderId of ['a', 'b']) {
    openedAtCounter(orderId);
    paymentUnanswered(doubtOn(orderId));
  }
  // Removing the record and adding it again would put 'a' behind 'b'.
  watchOrder('a');
  expect(Object.keys(useOrderBook.getState())).toEqual(['a', 'b']);
});

it('has not sent what was booked while the kitchen was being told', () => {
  vi.useFakeTimers();
  watchOrder('order');
  const { watchedSince } = recordOf('order');
  vi.advanceTimersByTime(1);
  watchOrder('order');
  // Settles only what was watched at the first time, so the watch set 1 ms later stays; without a
  // time, as below, the whole debt goes.
  kitchenHasAll('order', watchedSince);
  expect(recordOf('order').watchedSince).toBeDefined();
  kitchenHasAll('order');
  expect(useOrderBook.getState()).toEqual({});
});

describe('an order split off', () => {
  const splitOff = (source: string) =>
    dishesMoved({
      from: [{ orderId: source }],
      to: ['child'],
      isMoved: () => true,
      areHeldBack: false,
      newOrderAmount: 5,
    });

  it('at the counter gets a tab of its own, until it ends', () => {
    openedAtCounter('counter');
    splitOff('counter');
    expect(recordOf('child')).toEqual({ tabAmount: 5 });
    expect(counterOrderId()).toBe('counter');
    endOrder('child');
    expect(recordOf('child')).toEqual({});
  });

  it('at a table is found there', () => {
    watchOrder('table');
    splitOff('table');
    // The amount of 5 makes no tab here, since the source is not an order at the counter.
    expect(recordOf('child')).toEqual({});
  });
});
