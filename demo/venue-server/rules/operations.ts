// All or nothing: each operation checks everything before it changes anything.

import type { SplitOrderRequest } from '../../../src/core/api/operations';
import type { Item, Order, Venue } from '../state';
import { closeWhenPaid, isLive, paymentsOf, priceCents, remainingCents } from './balance';
import { announceItems, createOrder, pickOpenItems, requireOpen } from './orders';
import { Refusal } from './refusal';
import { findTable, tableStatus } from './tables';

/** The first entry stays on the order; every further one becomes a new order. */
export function splitOrder(venue: Venue, order: Order, [, ...splits]: SplitOrderRequest['splits']): Order[] {
  requireOpen(order);
  const wanted = splits.flatMap(({ items }) => items);
  // Checks all leaving items together, so their joint price is held against the remainder, and an
  // item named in two splits is refused.
  const leaving = pickLeavingItems(venue, order, idsOf(wanted));
  // Of an item with quantity 3, a wish for 2 is refused.
  if (
    leaving.some((item) => !wanted.some(({ itemId, quantity }) => itemId === item.id && quantity === item.quantity))
  ) {
    throw new Refusal(400, 'SPLIT_PARTIAL_QUANTITY', 'Es lassen sich nur ganze Positionen abtrennen.');
  }
  // Only prepares the children. If the second split is refused, the first must not exist yet, so
  // nothing is created until all have passed. A split without a table stays at the order's own,
  // which therefore need not be free.
  const children = splits.map(({ tableId, items }) => {
    if (tableId && tableStatus(venue, findTable(venue, tableId)) !== 'free') {
      throw new Refusal(409, 'TABLE_NOT_FREE', 'Der gewählte Tisch ist nicht mehr frei.');
    }
    return { tableId: tableId ?? order.tableId, items: pickOpenItems(order, idsOf(items)) };
  });

  return children.map(({ tableId, items }) => {
    const type = tableId ? 'DINE_IN' : order.type;
    // Starts empty because handOver must take the items off the source as well as add them here.
    const child = createOrder(venue, { type, tableId, items: [], openedByStaffId: order.openedByStaffId });
    child.servingStaffId = order.servingStaffId;
    handOver(venue, order, child, items);
    return child;
  });
}

export function moveItems(venue: Venue, source: Order, target: Order, itemIds: string[]): void {
  requireDistinctOpen([source, target]);
  handOver(venue, source, target, pickLeavingItems(venue, source, itemIds));
}

export function mergeOrders(venue: Venue, target: Order, sources: Order[]): void {
  if (sources.length === 0) throw new Refusal(400, 'NO_ORDERS', 'Es ist keine Bestellung gewählt.');
  requireDistinctOpen([target, ...sources]);
  for (const source of sources) {
    // Payments move along with the items, or the target would ask again for money already
    // received. A source of 3000 with 1000 paid, merged into a target of 2000, makes 5000 with
    // 4000 remaining.
    for (const payment of paymentsOf(venue, source)) payment.orderId = target.id;
    handOver(venue, source, target, source.items);
  }
}

const idsOf = (items: { itemId: string }[]) => items.map(({ itemId }) => itemId);

function requireDistinctOpen(orders: Order[]): void {
  if (new Set(orders).size < orders.length) {
    throw new Refusal(400, 'SAME_ORDER', 'Quelle und Ziel müssen verschiedene Bestellungen sein.');
  }
  orders.forEach(requireOpen);
}

function pickLeavingItems(venue: Venue, order: Order, itemIds: string[]): Item[] {
  const items = pickOpenItems(order, itemIds);
  // What stays must still cover what has been paid. An order of 5000 with 2000 paid has 3000
  // remaining, so items worth 3500 may not leave: 1500 would stay against 2000 paid.
  if (priceCents(items) > remainingCents(venue, order)) {
    throw new Refusal(409, 'TOTAL_BELOW_PAID', 'Auf die Bestellung wurde schon mehr gezahlt, als auf ihr bliebe.');
  }
  return items;
}

/** Items keep their id, kitchen status and price. An order left without any closes and frees its table. */
function handOver(venue: Venue, source: Order, target: Order, items: Item[]): void {
  // Builds a new array instead of emptying the old one, since mergeOrders passes source.items
  // itself as the list to move.
  source.items = source.items.filter((item) => !items.includes(item));
  target.items.push(...items);
  // Pending items bring no firing time, as firedAt alone would put the target on the kitchen
  // board. A time that the target already has is kept.
  if (items.some((item) => isLive(item) && item.status !== 'PENDING')) target.firedAt ??= source.firedAt;
  // Set before closeWhenPaid, which touches open orders only, so an emptied source ends as MERGED
  // and not as PAID. A source that keeps items may close there: 5000 with 2000 paid is settled
  // once 3000 has left.
  if (!source.items.some(isLive)) source.status = 'MERGED';
  closeWhenPaid(venue, source);
  announceItems(venue, target, items);
}
