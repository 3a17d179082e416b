/*
 * Loads the items of an order, lets unpaid ones be selected and charges the sum of their prices
 * through the shared bill. The items are read again after a recorded charge, and after a failed
 * one unless it is in doubt.
 */
import { useEffect, useState } from 'react';
import type { OrderItem } from '../../../../core/api/orders';
import { load } from '../../../../core/polling';
import { paymentInDoubt } from '../../../../service/order-state/orderBook';
import { readDetails, withoutCancelled } from '../../../../service/order-state/orderReading';
import { areAllPaid, isItemPaid, priceOfItems } from './splitItems';
import type { SplitMethod } from './splitStatus';
import type { SplitBill } from './useSplitBill';

const fetchItems = async (token: string, orderId: string) =>
  withoutCancelled((await readDetails(token, orderId)).items);

export function useItemSplit(bill: SplitBill) {
  const { accessToken, orderId } = bill;
  const [items, setItems] = useState<OrderItem[]>();
  const [selectedIds, setSelectedIds] = useState<string[]>([]);
  const [method, setMethod] = useState<SplitMethod>('CASH');

  useEffect(
    () => load({ read: () => fetchItems(accessToken, orderId), onValue: setItems, onError: () => setItems([]) }),
    [accessToken, orderId],
  );

  const unpaid = items?.filter((item) => !isItemPaid(item)) ?? [];
  // An id whose item has been paid meanwhile drops out here, although selectedIds may still hold
  // it.
  const selected = unpaid.filter(({ id }) => selectedIds.includes(id));
  // A failed reading becomes undefined, so that each caller can choose what to fall back on.
  const readItems = () => fetchItems(accessToken, orderId).catch(() => undefined);

  const pay = () =>
    bill.charge({
      amount: priceOfItems(selected),
      method,
      of: { itemIds: selected.map(({ id }) => id) },
      async onRecorded() {
        // Falls back on an empty list, since the old one would still offer the items just paid.
        setItems((await readItems()) ?? []);
        setSelectedIds([]);
      },
      // Here the old items are the fallback, because the failed charge gives no reason to drop
      // them.
      async onFailed() {
        // A colleague may have cashed them. Those in doubt stay as they were sent.
        if (!paymentInDoubt(orderId)) setItems((await readItems()) ?? items);
      },
      // The status has the last word: an item on the house is never paid, and shares pay for no item.
      isAllPaid: async () => areAllPaid((await readItems()) ?? []),
    });

  return {
    /** Absent while loading. */
    items,
    unpaid,
    selected,
    method,
    setMethod,
    toggle: (id: string) =>
      setSelectedIds((ids) => (ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id])),
    pay,
  };
}
