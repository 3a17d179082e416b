/*
 * Splits, merges and cancels orders and moves items between them. Every request extends
 * `Approval`, so the same request can be repeated with a manager's PIN added. The answers of the
 * first three may be missing altogether, and so may the id lists in them.
 */
import { path, post } from './calls';
import type { Approval } from './orders';

export interface SplitOrderRequest extends Approval {
  /** The first entry stays on the order; every further one becomes a new order. */
  splits: { tableId?: string; items: { itemId: string; quantity: number }[] }[];
}

interface MergeOrdersRequest extends Approval {
  targetOrderId: string;
  sourceOrderIds: string[];
}

interface MoveItemsRequest extends Approval {
  sourceOrderId: string;
  targetOrderId: string;
  itemIds: string[];
}

/**
 * The reason is mandatory here, while a transfer to another staff member may go without one.
 */
interface CancelOrderRequest extends Approval {
  reason: string;
}

/** Changes to booked orders that may need a manager's approval. */
export const operations = {
  // With three entries in `splits`, the first stays on `orderId` and the other two become new
  // orders.
  split: (token: string, orderId: string, request: SplitOrderRequest) =>
    post<{ childOrderIds?: string[] } | undefined>(path`/pos/orders/${orderId}/split`, request, token),
  merge: (token: string, request: MergeOrdersRequest) =>
    post<{ mergedSourceIds?: string[] } | undefined>('/pos/orders/merge', request, token),
  // An order stands in the path and two more ids in the body. The types do not tie them together,
  // so the caller has to keep them consistent.
  moveItems: (token: string, orderId: string, request: MoveItemsRequest) =>
    post<{ movedItemIds?: string[] } | undefined>(path`/pos/orders/${orderId}/move-items`, request, token),
  cancelOverride: (token: string, orderId: string, request: CancelOrderRequest) =>
    post(path`/pos/orders/${orderId}/cancel-override`, request, token),
};
