import { useEffect } from 'react';
import { getVenueId } from '../../core/device/device';
import { poll } from '../../core/polling';
import { useSessionStore } from '../../core/session/sessionStore';
import { forgetCounterOrder, useCounterOrderId, useKeptCounterOrders } from './counterOrder';
import { isOwedToKitchen, unwatchOrder, useKitchenDebts } from './kitchenDebts';
import { isNotFound, ORDER_POLL_MS, readOrder, type VenueAccess } from './orderReading';
import { endDoubt, paymentInDoubt, usePaymentsInDoubt } from './paymentsInDoubt';
import { holdsBackItems, isBeingSent, sendHeldBack } from './sending';

// A payment that has not arrived after this long never will.
const WATCH_MS = 60_000;
// A guest with a phone takes longer, and the dishes that the order holds back wait for that payment.
const HELD_BACK_WATCH_MS = 60 * 60_000;

let attendedOrderId: string | null = null;

/** The watch leaves this order to the screen that shows it, until the returned function is called. */
export function attendOrder(orderId: string): () => void {
  attendedOrderId = orderId;
  return () => {
    attendedOrderId = null;
  };
}

/** Whichever module is open: looks after the orders on which a payment was started, and sends the paid ones. */
export function useOrderWatch(token: string): void {
  const venueId = useSessionStore((session) => session.venueId) ?? getVenueId();
  useEffect(() => {
    if (!venueId) return;
    return poll({
      everyMs: ORDER_POLL_MS,
      read: () => Promise.all(watchedOrderIds().map((orderId) => checkOrder({ token, venueId }, orderId))),
      onValue() {},
    });
  }, [token, venueId]);
}

function watchedOrderIds(): string[] {
  const orderIds = new Set([
    ...Object.keys(useKitchenDebts.getState().watchedSince),
    ...Object.keys(usePaymentsInDoubt.getState()),
    ...Object.keys(useKeptCounterOrders.getState()),
    useCounterOrderId.getState(),
  ]);
  return [...orderIds].filter((id): id is string => id !== null && id !== attendedOrderId && !isBeingSent(id));
}

async function checkOrder(access: VenueAccess, orderId: string): Promise<void> {
  const beganAt = Date.now();
  try {
    const { details, status, hasEnded } = await readOrder(access, orderId);
    if (!watchedOrderIds().includes(orderId)) return;
    if (hasEnded) {
      await sendHeldBack(access.token, orderId, details);
      // One that could not be sent is tried again with the next reading.
      if (!isOwedToKitchen(orderId) && !paymentInDoubt(orderId)) forgetCounterOrder(orderId);
      return;
    }
    const watchedSince = useKitchenDebts.getState().watchedSince[orderId];
    const watchMs = holdsBackItems(details) ? HELD_BACK_WATCH_MS : WATCH_MS;
    if (status && watchedSince && beganAt - watchedSince > watchMs && !paymentInDoubt(orderId)) unwatchOrder(orderId);
  } catch (error) {
    if (!isNotFound(error)) return;
    unwatchOrder(orderId);
    endDoubt(orderId);
    forgetCounterOrder(orderId);
  }
}
