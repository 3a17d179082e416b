// Orders also change behind the terminal's back: colleagues add to them, guests pay them, answers get lost.

import { apiClient } from '../../core/api/client';
import { isRefusal } from '../../core/api/errors';
import type { OrderDetails, OrderItem } from '../../core/api/orders';
import { toCents } from '../../core/money/cents';
import { hasNoTable, recordOf, statusRead } from './orderBook';
import { readSplitStatus, type SplitStatus } from './splitStatus';

export const ORDER_POLL_MS = 6000;

export interface VenueAccess {
  token: string;
  venueId: string;
}

interface OrderReading {
  details: OrderDetails;
  /** Null when it could not be read. */
  status: SplitStatus | null;
  /** Paid, given away at the counter, merged or cancelled. */
  hasEnded: boolean;
}

export const withoutCancelled = (items: readonly OrderItem[]): OrderItem[] =>
  items.filter((item) => item.status?.toUpperCase() !== 'CANCELLED');

export const isNotFound = (error: unknown): boolean => isRefusal(error) && error.status === 404;

/** An answer without items or total fails: it would pass for an order with nothing to pay and nothing to cook. */
export async function readDetails(token: string, orderId: string): Promise<OrderDetails> {
  const details = await apiClient.orders.details(token, orderId);
  if (!Array.isArray(details?.items) || !Number.isFinite(details.totalGross))
    throw new Error('The server described no order.');
  return details;
}

export async function readOrder(access: VenueAccess, orderId: string): Promise<OrderReading> {
  const [details, status] = await Promise.all([readDetails(access.token, orderId), readStatus(access, orderId)]);
  // Without the status only an empty order is known to owe nothing.
  if (!(status ? toCents(status.remaining) <= 0 : details.totalGross === 0))
    return { details, status, hasEnded: false };
  // No payment will ever come to send it to the kitchen.
  const isFreeCounterSale = hasNoTable(recordOf(orderId)) && withoutCancelled(details.items).length > 0;
  // Nothing owed and nothing paid: its items may just have been cancelled one by one, with the guests still there.
  const hasEnded = toCents(status?.paid ?? 0) > 0 || isFreeCounterSale || !(await isActive(access, orderId));
  return { details, status, hasEnded };
}

async function readStatus({ token }: VenueAccess, orderId: string): Promise<SplitStatus | null> {
  const beganAt = Date.now();
  const status = await readSplitStatus(token, orderId).catch(() => null);
  if (status) statusRead(orderId, status, beganAt);
  return status;
}

const isActive = ({ token, venueId }: VenueAccess, orderId: string): Promise<boolean> =>
  apiClient.orders
    .active(token, venueId)
    .then((orders) => orders.some(({ id }) => id === orderId))
    .catch(() => true);
