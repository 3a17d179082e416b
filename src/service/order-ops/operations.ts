// The four operations, each with what follows from it here: what is owed to the kitchen goes where the items go.

import { apiClient } from '../../core/api/client';
import { isRefusal } from '../../core/api/errors';
import type { SplitOrderRequest } from '../../core/api/operations';
import { forgetCounterOrder } from '../order-state/counterOrder';
import { dropKitchenDebts, isOwedToKitchen, setFireRetry } from '../order-state/kitchenDebts';
import { readDetails } from '../order-state/orderReading';
import { holdsBackItems } from '../order-state/sending';
import type { OrderOpsItem } from './orderOps';

interface OperatedOrder {
  token: string;
  venueId: string;
  orderId: string;
  items: readonly OrderOpsItem[];
}

const { operations, orders } = apiClient;

/** `otherOrderIds` were there before: the new order is none of them. */
export function splitOrder(order: OperatedOrder, request: SplitOrderRequest, otherOrderIds: string[]) {
  const itemIds = request.splits.slice(1).flatMap(({ items }) => items.map(({ itemId }) => itemId));
  return unlessRefused(operations.split(order.token, order.orderId, request), async (answer) => {
    if (!areOwed(order, itemIds)) return;
    const childIds = answer?.childOrderIds ?? (await findOrdersWith(order, itemIds, otherOrderIds).catch(() => []));
    await passDebtOn(order, childIds);
  });
}

export function moveItems(order: OperatedOrder, itemIds: string[], targetOrderId: string, managerPin?: string) {
  const request = { sourceOrderId: order.orderId, targetOrderId, itemIds, managerPin };
  return unlessRefused(operations.moveItems(order.token, order.orderId, request), async () => {
    if (areOwed(order, itemIds)) await passDebtOn(order, [targetOrderId]);
  });
}

export async function mergeOrders({ token, orderId }: OperatedOrder, sourceOrderIds: string[], managerPin?: string) {
  const request = { targetOrderId: orderId, sourceOrderIds, managerPin };
  const answer = await unlessRefused(operations.merge(token, request), () => {
    if (sourceOrderIds.some(isOwedToKitchen)) setFireRetry(orderId, true);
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

const areOwed = ({ orderId, items }: OperatedOrder, itemIds: string[]): boolean =>
  isOwedToKitchen(orderId) && items.some(({ id, status }) => status === 'PENDING' && itemIds.includes(id));

/** The old order stays owed unless it is seen to hold nothing back any more. */
async function passDebtOn({ token, orderId }: OperatedOrder, heirIds: string[]): Promise<void> {
  for (const heirId of heirIds) setFireRetry(heirId, true);
  const isStillOwed = await readDetails(token, orderId)
    .then(holdsBackItems)
    .catch(() => true);
  if (!isStillOwed) setFireRetry(orderId, false);
}

async function findOrdersWith({ token, venueId, orderId }: OperatedOrder, itemIds: string[], ruledOut: string[]) {
  const found: string[] = [];
  for (const { id } of await orders.active(token, venueId)) {
    if (id === orderId || ruledOut.includes(id)) continue;
    if ((await readDetails(token, id)).items.some((item) => itemIds.includes(item.id))) found.push(id);
  }
  return found;
}

function forgetOrder(orderId: string): void {
  dropKitchenDebts(orderId);
  forgetCounterOrder(orderId);
}
