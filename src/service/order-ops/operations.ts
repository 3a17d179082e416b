// The four operations, each with what follows from it here: the order book learns where the dishes went.

import { apiClient } from '../../core/api/client';
import { isRefusal } from '../../core/api/errors';
import type { SplitOrderRequest } from '../../core/api/operations';
import { fromCents, sum, toCents } from '../../core/money/cents';
import { dishesMoved, endOrder, kitchenHasAll, recordOf } from '../order-state/orderBook';
import { readDetails } from '../order-state/orderReading';
import { holdsBackItems, logUnsent, sendToKitchen } from '../order-state/sending';
import type { OrderOpsItem } from './orderOps';

interface OperatedOrder {
  token: string;
  venueId: string;
  orderId: string;
  items: readonly OrderOpsItem[];
  /** Of all open orders, this one among them. */
  tableIds: Record<string, string | null | undefined>;
}

const { operations, orders } = apiClient;

export function splitOrder(order: OperatedOrder, request: SplitOrderRequest) {
  const [, ...splits] = request.splits;
  const itemIds = splits.flatMap(({ items }) => items.map(({ itemId }) => itemId));
  const newOrderAmount = splits.some(({ tableId }) => tableId) ? undefined : priceOf(order, itemIds);
  return unlessRefused(operations.split(order.token, order.orderId, request), async (answer) => {
    const childIds = answer?.childOrderIds ?? (await findNewOrdersWith(order, itemIds).catch(() => []));
    await passOn(order, itemIds, childIds, newOrderAmount);
  });
}

export function moveItems(order: OperatedOrder, itemIds: string[], targetOrderId: string, managerPin?: string) {
  const request = { sourceOrderId: order.orderId, targetOrderId, itemIds, managerPin };
  return unlessRefused(operations.moveItems(order.token, order.orderId, request), () =>
    passOn(order, itemIds, [targetOrderId]),
  );
}

export async function mergeOrders(order: OperatedOrder, sourceOrderIds: string[], managerPin?: string) {
  const { token, orderId, items, tableIds } = order;
  const request = { targetOrderId: orderId, sourceOrderIds, managerPin };
  const answer = await unlessRefused(operations.merge(token, request), () => {
    dishesMoved({
      from: sourceOrderIds.map((sourceId) => ({ orderId: sourceId, tableId: tableIds[sourceId] })),
      to: [orderId],
      isMoved: (itemId) => !items.some(({ id }) => id === itemId),
      // Nobody has looked at them.
      areHeldBack: true,
    });
    sendOn(token, sourceOrderIds, [orderId]);
  });
  for (const sourceId of answer?.mergedSourceIds ?? sourceOrderIds) forgetOrder(sourceId);
  return answer;
}

export async function cancelOrder({ token, orderId }: OperatedOrder, reason: string, managerPin?: string) {
  await operations.cancelOverride(token, orderId, { reason, managerPin });
  forgetOrder(orderId);
}

/** Also after a lost answer or a 5xx: sending an order once too often is the lesser harm. */
async function unlessRefused<T>(call: Promise<T>, follow: (answer?: T) => void | Promise<void>): Promise<T> {
  const answer = await call.catch(async (failure) => {
    if (!isRefusal(failure)) await follow();
    throw failure;
  });
  await follow(answer);
  return answer;
}

const priceOf = ({ items }: OperatedOrder, itemIds: string[]): number =>
  fromCents(sum(items.filter(({ id }) => itemIds.includes(id)).map(({ totalPrice }) => toCents(totalPrice))));

/** What the old order owes to the kitchen it owes on, unless it is seen to hold nothing back any more. */
async function passOn(order: OperatedOrder, itemIds: string[], heirIds: string[], newOrderAmount?: number) {
  const { token, orderId, items, tableIds } = order;
  const isMoved = (itemId: string) => itemIds.includes(itemId);
  const areHeldBack = items.some(({ id, status }) => status === 'PENDING' && isMoved(id));
  const from = [{ orderId, tableId: tableIds[orderId] }];
  dishesMoved({ from, to: heirIds, isMoved, areHeldBack, newOrderAmount });
  if (areHeldBack) sendOn(token, [orderId], heirIds);
  if (!areHeldBack || !recordOf(orderId).unsent) return;
  const isStillOwed = await readDetails(token, orderId)
    .then(holdsBackItems)
    .catch(() => true);
  if (!isStillOwed) kitchenHasAll(orderId);
}

/** Dishes that were on their way to the kitchen when they were moved: their old order is sent without them. */
function sendOn(token: string, sourceIds: string[], heirIds: string[]): void {
  if (!sourceIds.some((sourceId) => recordOf(sourceId).isBeingSent)) return;
  for (const heirId of heirIds) void sendToKitchen(token, heirId, { isPaid: false, isSeen: true }).catch(logUnsent);
}

/** None of those that were there before. */
async function findNewOrdersWith({ token, venueId, tableIds }: OperatedOrder, itemIds: string[]) {
  const found: string[] = [];
  for (const { id } of await orders.active(token, venueId)) {
    if (id in tableIds) continue;
    if ((await readDetails(token, id)).items.some((item) => itemIds.includes(item.id))) found.push(id);
  }
  return found;
}

function forgetOrder(orderId: string): void {
  endOrder(orderId);
  kitchenHasAll(orderId);
}
