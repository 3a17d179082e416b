// A counter sale goes to the kitchen only after its payment. Whatever comes between the two, a lost answer, a
// reload or a sign-out, the order must still be cooked: so the ids of such orders are kept on the device.

import { create } from 'zustand';
import { onDeviceLogout } from '../../core/session/sessionStore';
import { readJson, removeKey, writeJson } from '../../core/storage';
import { isRecord } from '../../core/values';

const STORAGE_KEY = 'pos.checkout.kitchenDebts';

interface KitchenDebts {
  /** Orders whose sending failed; the resend button sends them all. */
  fireRetryOrderIds: string[];
  /** Those of them that are paid: only of these may the cashier be told so. */
  paidOrderIds: string[];
  /** Orders on which a payment was started, with its time: to be sent as soon as they turn out to be paid. */
  watchedSince: Record<string, number>;
}

function loadDebts(): KitchenDebts {
  const stored = readJson(STORAGE_KEY);
  const { fireRetryOrderIds, paidOrderIds, watchedSince } = isRecord(stored) ? stored : ({} as Record<string, unknown>);
  return {
    fireRetryOrderIds: Array.isArray(fireRetryOrderIds) ? fireRetryOrderIds : [],
    paidOrderIds: Array.isArray(paidOrderIds) ? paidOrderIds : [],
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

export const isWatched = (orderId: string): boolean => orderId in useKitchenDebts.getState().watchedSince;

export function unwatchOrder(orderId: string): void {
  useKitchenDebts.setState(({ watchedSince: { [orderId]: _since, ...watchedSince } }) => ({ watchedSince }));
}

export const isOwedToKitchen = (orderId: string): boolean =>
  useKitchenDebts.getState().fireRetryOrderIds.includes(orderId);

export function setFireRetry(orderId: string, isOwed: boolean, { isPaid = false } = {}): void {
  const listed = (ids: string[], isIn: boolean) => [...ids.filter((id) => id !== orderId), ...(isIn ? [orderId] : [])];
  useKitchenDebts.setState(({ fireRetryOrderIds, paidOrderIds }) => ({
    fireRetryOrderIds: listed(fireRetryOrderIds, isOwed),
    paidOrderIds: listed(paidOrderIds, isOwed && isPaid),
  }));
}

/** The order has nothing left to cook. */
export function dropKitchenDebts(orderId: string): void {
  setFireRetry(orderId, false);
  unwatchOrder(orderId);
}

onDeviceLogout(() => useKitchenDebts.setState({ fireRetryOrderIds: [], paidOrderIds: [], watchedSince: {} }));
