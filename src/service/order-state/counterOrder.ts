// No table leads to an order at the counter. Its id is kept on the device, or what is still open on it could not be
// collected after a reload.

import { create } from 'zustand';
import { keepIfSame } from '../../core/polling';
import { onDeviceLogout } from '../../core/session/sessionStore';
import { readText, removeKey, writeText } from '../../core/storage';

const STORAGE_KEY = 'pos.checkout.counterOrderId';

export const useCounterOrderId = create<string | null>(() => readText(STORAGE_KEY) || null);

useCounterOrderId.subscribe((orderId) => (orderId ? writeText(STORAGE_KEY, orderId) : removeKey(STORAGE_KEY)));

/**
 * Orders at the counter on which a payment was in doubt, and the euros open on each as last known. When the next sale
 * begins they get tabs of their own, until they are paid or ended.
 */
export const useKeptCounterOrders = create<Record<string, number>>(() => ({}));

export const keepCounterOrder = (orderId: string, open: number): void =>
  useKeptCounterOrders.setState((orders) => keepIfSame(orders, { ...orders, [orderId]: open }));

export const isKeptCounterOrder = (orderId: string): boolean => orderId in useKeptCounterOrders.getState();

/** For one that has ended. Has no effect on any other. */
export function forgetCounterOrder(orderId: string): void {
  if (useCounterOrderId.getState() === orderId) useCounterOrderId.setState(null);
  useKeptCounterOrders.setState(({ [orderId]: _ended, ...others }) => others, true);
}

onDeviceLogout(() => {
  useCounterOrderId.setState(null);
  useKeptCounterOrders.setState({}, true);
});
