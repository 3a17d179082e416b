// No tab and no table leads to an order at the counter. Its id is kept on the device, or what is still open on
// it could not be collected after a reload.

import { create } from 'zustand';
import { onDeviceLogout } from '../../core/session/sessionStore';
import { readText, removeKey, writeText } from '../../core/storage';

const STORAGE_KEY = 'pos.checkout.counterOrderId';

export const useCounterOrderId = create<string | null>(() => readText(STORAGE_KEY) || null);

useCounterOrderId.subscribe((orderId) => (orderId ? writeText(STORAGE_KEY, orderId) : removeKey(STORAGE_KEY)));

/** Has no effect when another order is at the counter. */
export function forgetCounterOrder(orderId: string): void {
  if (useCounterOrderId.getState() === orderId) useCounterOrderId.setState(null);
}

onDeviceLogout(() => useCounterOrderId.setState(null));
