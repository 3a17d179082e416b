import { useEffect } from 'react';
import { getVenueId } from '../../core/device/device';
import { poll } from '../../core/polling';
import { useSessionStore } from '../../core/session/sessionStore';
import {
  endOrder,
  hasNoTable,
  kitchenHasAll,
  type OrderRecord,
  recordOf,
  stopWatching,
  useOrderBook,
} from './orderBook';
import { isNotFound, ORDER_POLL_MS, readOrder, type VenueAccess } from './orderReading';
import { holdsBackItems, sendHeldBack } from './sending';

// A payment that has not arrived after this long never will.
const WATCH_MS = 60_000;
// A guest with a phone takes longer, and the dishes that the order holds back wait for that payment.
const HELD_BACK_WATCH_MS = 60 * 60_000;

/** Whichever module is open: looks after the orders that may be paid elsewhere, and sends the paid ones. */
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

const watchedOrderIds = () => Object.keys(useOrderBook.getState()).filter((orderId) => isWatched(recordOf(orderId)));

const isWatched = (record: OrderRecord): boolean =>
  !record.isOnScreen &&
  !record.isBeingSent &&
  (record.watchedSince !== undefined || record.unsent === 'unpaid' || record.doubt !== undefined || hasNoTable(record));

async function checkOrder(access: VenueAccess, orderId: string): Promise<void> {
  const beganAt = Date.now();
  try {
    const { details, status, hasEnded } = await readOrder(access, orderId);
    const record = recordOf(orderId);
    if (!isWatched(record)) return;
    if (hasEnded) {
      const sending = sendHeldBack(access.token, orderId, details);
      // Whose payment has closed the order, only the repetition can tell.
      if (!record.doubt) endOrder(orderId);
      return await sending;
    }
    const watchMs = holdsBackItems(details) ? HELD_BACK_WATCH_MS : WATCH_MS;
    if (status && beganAt - (record.watchedSince ?? beganAt) > watchMs) stopWatching(orderId);
  } catch (error) {
    if (!isNotFound(error)) return;
    endOrder(orderId);
    kitchenHasAll(orderId);
  }
}
