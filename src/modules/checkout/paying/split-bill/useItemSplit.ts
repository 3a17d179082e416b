import { useEffect, useRef, useState } from 'react';
import { apiClient } from '../../../../core/api/client';
import { isRefusal } from '../../../../core/api/errors';
import type { OrderItem } from '../../../../core/api/orders';
import { load } from '../../../../core/polling';
import { watchOrder } from '../../../../service/order-state/kitchenDebts';
import { withoutCancelled } from '../../sale/steps/openOrder';
import { areAllPaid, isItemPaid, priceOfItems } from './splitItems';
import { isSettled, type SplitMethod } from './splitStatus';
import type { SplitBill } from './useSplitBill';

const fetchItems = async (token: string, orderId: string) =>
  withoutCancelled((await apiClient.orders.details(token, orderId)).items);

export function useItemSplit(bill: SplitBill) {
  const { accessToken, orderId, staffId } = bill;
  const [items, setItems] = useState<OrderItem[]>();
  const [selectedIds, setSelectedIds] = useState<string[]>([]);
  const [method, setMethod] = useState<SplitMethod>('CASH');
  /** The items of requests that may have been recorded without our hearing of it. */
  const idsInDoubt = useRef(new Set<string>());

  useEffect(
    () => load({ read: () => fetchItems(accessToken, orderId), onValue: setItems, onError: () => setItems([]) }),
    [accessToken, orderId],
  );

  const unpaid = items?.filter((item) => !isItemPaid(item)) ?? [];
  const selected = unpaid.filter(({ id }) => selectedIds.includes(id));
  const readItems = () => fetchItems(accessToken, orderId).catch(() => undefined);

  /** The request carries no key, so only the items can tell whether one without an answer was recorded. */
  async function record(itemIds: string[]): Promise<OrderItem[] | undefined> {
    watchOrder(orderId);
    try {
      await apiClient.payment.splitByItems(accessToken, orderId, { itemIds, method, staffId });
      return await readItems();
    } catch (failure) {
      if (!isRefusal(failure)) for (const id of itemIds) idsInDoubt.current.add(id);
      const fresh = await readItems();
      if (fresh) setItems(fresh);
      const isPaidByUs = (id: string) =>
        idsInDoubt.current.has(id) && fresh?.some((item) => item.id === id && isItemPaid(item));
      if (itemIds.every(isPaidByUs)) return fresh;
      throw failure;
    }
  }

  async function pay(): Promise<void> {
    const fresh = await record(selected.map(({ id }) => id));
    setSelectedIds([]);
    setItems(fresh ?? []);
    bill.notePayment(priceOfItems(selected), bill.open);
    // The status has the last word: an item on the house is never paid, and shares pay for no item.
    const status = await bill.readStatus();
    if (status ? isSettled(status) : areAllPaid((await readItems()) ?? [])) await bill.finish();
  }

  return {
    /** Absent while loading. */
    items,
    unpaid,
    selected,
    method,
    setMethod,
    toggle: (id: string) =>
      setSelectedIds((ids) => (ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id])),
    pay: () => bill.attempt(pay),
  };
}
