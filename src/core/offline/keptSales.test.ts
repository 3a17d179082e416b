/*
 * Checks that sales kept on the device come back into the session store's list. Sales are stored
 * through enqueuePendingOrder, the list is then overwritten, and keepSalesListed has to add what
 * is lacking. It relists without being awaited, so the first test polls the store.
 */
import { IDBFactory } from 'fake-indexeddb';
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { writeStored } from '../secrets/secretStore';
import { putSecret } from '../secrets/secrets';
import { useSessionStore } from '../session/sessionStore';
import { keepSalesListed } from './keptSales';
import { enqueuePendingOrder } from './orderOutbox';

const sell = (clientGeneratedId: string, venueId: string, paidAt: number) =>
  enqueuePendingOrder({ clientGeneratedId, payload: { venueId, payment: { paidAt } } });

const listed = () =>
  useSessionStore.getState().pendingOrders.map((order) => [order.clientGeneratedId, order.createdAt]);

beforeEach(() => {
  vi.stubGlobal('indexedDB', new IDBFactory());
  vi.spyOn(console, 'warn').mockReturnValue();
});

it('lists the kept sales of the venue in force again, by the time of their payment', async () => {
  await sell('a', 'v1', 30);
  await sell('b', 'v1', 20);
  await sell('c', 'v1', 10);
  await sell('elsewhere', 'v2', 40);
  // Whatever reading this entry gives, no matching venue comes out of it: it stays off the list
  // and must not hide the others.
  await writeStored('secrets', 'pos.offlineSale.damaged', 'sealed:');
  await putSecret('pos.pairingToken', '{"venueId":"v1"}');
  // Its time differs from the payment time 10 of the same sale: the 11 expected below proves that
  // a listed entry is not overwritten.
  const stillListed = { clientGeneratedId: 'c', status: 'queued', retries: 0, createdAt: 11 } as const;
  useSessionStore.setState({ venueId: 'v1', pendingOrders: [stillListed] });

  onTestFinished(keepSalesListed());
  await expect.poll(listed).toEqual([
    ['c', 11],
    ['b', 20],
    ['a', 30],
  ]);

  useSessionStore.getState().logoutDevice();
  useSessionStore.getState().setAuth({ venueId: 'v2' });
  await expect.poll(listed).toEqual([['elsewhere', 40]]);
});

it('asks the browser to keep its storage, and keeps the sale also when that fails', async () => {
  const persist = vi.fn().mockRejectedValue(new Error('no'));
  vi.stubGlobal('navigator', { storage: { persist } });
  await sell('a', 'v1', 1);
  expect(persist).toHaveBeenCalledOnce();
});
