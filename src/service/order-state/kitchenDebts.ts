// A counter sale goes to the kitchen only after its payment. Whatever comes between the two, a lost answer, a
// reload or a sign-out, the order must still be cooked: so the ids of such orders are kept on the device.

import { create } from 'zustand';
import { readJson, removeKey, writeJson } from '../../core/storage';
import { isRecord } from '../../core/values';

const STORAGE_KEY = 'pos.checkout.kitchenDebts';

interface KitchenDebts {
  /** Orders whose sending failed; the resend button sends them all. */
  fireRetryOrderIds: string[];
  /** Orders on which a payment was started, with its time: to be sent as soon as they turn out to be paid. */
  watchedSince: Record<string, number>;
}

function loadDebts(): KitchenDebts {
  const stored = readJson(STORAGE_KEY);
  const { fireRetryOrderIds, watchedSince } = isRecord(stored) ? stored : ({} as Record<string, unknown>);
  return {
    fireRetryOrderIds: Array.isArray(fireRetryOrderIds) ? fireRetryOrderIds : [],
    watchedSince: isRecord(watchedSince) ? (watchedSince as Record<string, number>) : {},
  };
}

export const useKitchenDebts = create<KitchenDebts>(loadDebts);

useKitchenDebts.subscribe((debts) => {
  if (debts.fireRetryOrderIds.length > 0 || Object.keys(debts.watchedSince).length > 0) writeJson(STORAGE_KEY, debts);
  else removeKey(STORAGE_KEY);
});

export function watchOrder(orderId: string): void {
  useKitchenDebts.setState(({ watchedSince }) => ({ watchedSince: { ...watchedSince, [orderId]: Date.now() } }));
}

export function unwatchOrder(orderId: string): void {
  useKitchenDebts.setState(({ watchedSince: { [orderId]: _since, ...watchedSince } }) => ({ watchedSince }));
}

export function setFireRetry(orderId: string, isOwed: boolean): void {
  useKitchenDebts.setState(({ fireRetryOrderIds }) => {
    const others = fireRetryOrderIds.filter((id) => id !== orderId);
    return { fireRetryOrderIds: isOwed ? [...others, orderId] : others };
  });
}
