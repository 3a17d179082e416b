/*
 * Takes an order from its creation through firing to cancellation, and provides the checks that
 * the other rules run before they change one. Orders are changed in place and the changes then
 * announced to the venue. Cancelling needs an open order, firing does not. Refusals are thrown
 * before anything is written, so a refused request leaves the order as it was.
 */
import type { OrderDerivedStatus } from '../../../src/core/api/tables';
import type { Item, Order, Venue } from '../state';
import { closeWhenPaid, isLive, paymentsOf } from './balance';
import { byId, Refusal } from './refusal';
import { newId } from './secrets';
import { findTable } from './tables';

const FIRST_ORDER_NUMBER = 1001;

const CLOSED_MESSAGES = {
  PAID: 'Die Bestellung ist bereits bezahlt.',
  CANCELLED: 'Die Bestellung wurde storniert.',
  MERGED: 'Die Bestellung wurde mit einer anderen zusammengelegt.',
};

type NewOrder = Pick<Order, 'type' | 'tableId' | 'guestCount' | 'items' | 'openedByStaffId'>;

export const findOrder = (venue: Venue, orderId: string): Order => byId(venue.books.orders, orderId, 'Bestellung');

export function requireOpen({ status }: Order): void {
  if (status !== 'OPEN') throw new Refusal(409, 'ORDER_NOT_OPEN', CLOSED_MESSAGES[status]);
}

function requireUnpaid(items: readonly Item[]): void {
  const paid = items.find((item) => item.paidPaymentId);
  if (paid) throw new Refusal(409, 'ITEM_ALREADY_PAID', `„${paid.name}“ ist bereits bezahlt.`);
}

/** The items that a request names, each once; all must be on the order, neither cancelled nor paid. */
export function pickOpenItems(order: Order, itemIds: readonly string[]): Item[] {
  // The result follows the sequence of the order, not of the request. Comparing the counts below
  // catches unknown, cancelled and repeated ids alike: naming one item twice finds one item for
  // two ids.
  const items = order.items.filter((item) => isLive(item) && itemIds.includes(item.id));
  // An empty request would pass the comparison below, as 0 equals 0.
  if (itemIds.length === 0) throw new Refusal(400, 'NO_ITEMS', 'Es ist kein Artikel gewählt.');
  if (items.length !== itemIds.length) {
    throw new Refusal(409, 'ITEM_NOT_OPEN', 'Ein gewählter Artikel steht nicht mehr auf dieser Bestellung.');
  }
  requireUnpaid(items);
  return items;
}

/**
 * The items array is taken over, not copied, and later additions are pushed into it, so the caller
 * should pass one that nothing else uses.
 */
export function createOrder(venue: Venue, fields: NewOrder): Order {
  if (fields.tableId) findTable(venue, fields.tableId);
  // The number follows from the count of orders: with four in the books the next is 1005. Numbers
  // stay unique only while no order is removed from the list; cancelled and merged ones just
  // change their status.
  const order: Order = {
    ...fields,
    id: newId('order'),
    orderNumber: FIRST_ORDER_NUMBER + venue.books.orders.length,
    status: 'OPEN',
    servingStaffId: fields.openedByStaffId,
    createdAt: new Date().toISOString(),
    receiptToken: newId('receipt'),
  };
  venue.books.orders.push(order);
  venue.announce('order:created', { orderId: order.id });
  return order;
}

const isInKitchen = ({ status }: Item) => status === 'SENT_TO_KDS' || status === 'PREPARING';

/** Also for a paid order: a counter sale goes to the kitchen after its payment. */
export function fireOrder(venue: Venue, order: Order, items = order.items): void {
  const pending = items.filter(({ status }) => status === 'PENDING');
  if (pending.length === 0) return;
  // The firing time restarts only when nothing from an earlier round is still in the kitchen. This
  // must be asked before the next line, after which the fired items themselves would count as
  // being there.
  if (!order.firedAt || !order.items.some(isInKitchen)) order.firedAt = new Date().toISOString();
  for (const item of pending) item.status = 'SENT_TO_KDS';
  venue.announce('order:item.fired', { orderId: order.id, itemIds: pending.map(({ id }) => id) });
}

export function announceItems(venue: Venue, order: Order, items: readonly Item[]): void {
  for (const { id, status } of items) {
    venue.announce('order:item.status_changed', { orderId: order.id, itemId: id, status });
  }
}

function withdraw(venue: Venue, order: Order, items: Item[], reason: string | undefined): void {
  for (const item of items) {
    item.status = 'CANCELLED';
    // priceCents adds up items whatever their status, so a cancelled one would still be owed if it
    // kept its price.
    item.totalCents = 0;
    item.cancelReason = reason;
  }
  announceItems(venue, order, items);
}

export function cancelItem(venue: Venue, order: Order, itemId: string, reason?: string): void {
  const item = byId(order.items, itemId, 'Artikel');
  // Asked before requireOpen, because the first cancellation may itself have closed the order and
  // a repeat should still succeed.
  if (item.status === 'CANCELLED') return;
  requireOpen(order);
  requireUnpaid([item]);
  withdraw(venue, order, [item], reason);
  // Dropping a price can settle the order: with 3000 in items and 2000 paid, cancelling an unpaid
  // item of 1000 leaves 0, and the order becomes PAID.
  closeWhenPaid(venue, order);
}

export function cancelOrder(venue: Venue, order: Order, reason: string): void {
  requireOpen(order);
  if (paymentsOf(venue, order).length > 0) {
    throw new Refusal(409, 'ORDER_HAS_PAYMENTS', 'Auf die Bestellung wurde bereits gezahlt.');
  }
  order.status = 'CANCELLED';
  order.cancelReason = reason;
  // Leaves out items that are already cancelled or comped, so they keep their status and reason.
  withdraw(venue, order, order.items.filter(isLive), reason);
}

/**
 * The sequence of the checks matters. An order without live items is NEW, because every holds for
 * an empty list. READY and SERVED together make READY, READY and PREPARING make PARTIALLY_READY,
 * and PENDING with PREPARING makes IN_KITCHEN.
 */
export function derivedStatusOf(order: Order): OrderDerivedStatus {
  const items = order.items.filter(isLive);
  const isDone = ({ status }: Item) => status === 'READY' || status === 'SERVED';
  if (items.every(({ status }) => status === 'PENDING')) return 'NEW';
  if (items.every(({ status }) => status === 'SERVED')) return 'SERVED';
  if (items.every(isDone)) return 'READY';
  return items.some(isDone) ? 'PARTIALLY_READY' : 'IN_KITCHEN';
}
