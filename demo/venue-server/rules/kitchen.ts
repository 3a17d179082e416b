// What cooks do to an order. Terminals repeat a request after a time-out: a result that already stands is no refusal.

import type { ItemStatus } from '../../../src/core/api/orders';
import type { Item, Order, Venue } from '../state';
import { isLive } from './balance';
import { announceItems, cancelItem, fireOrder } from './orders';
import { byId, found, Refusal } from './refusal';

const withStatus = (items: Item[], ...statuses: ItemStatus[]) =>
  items.filter(({ status }) => statuses.includes(status));

const courseOf = (order: Order, course: number) =>
  order.items.filter(({ courseNumber = 1 }) => courseNumber === course);

/**
 * Also stamps workedOnAt, from which the kitchen board counts how long a finished order stays.
 * Returning first on an empty selection keeps a repeated request from extending that time or
 * announcing anything.
 */
function move(venue: Venue, order: Order, items: Item[], status: ItemStatus): void {
  if (items.length === 0) return;
  for (const item of items) item.status = status;
  order.workedOnAt = new Date().toISOString();
  announceItems(venue, order, items);
}

export function setItemStatus(venue: Venue, itemId: string, status: ItemStatus): void {
  const holder = venue.books.orders.find(({ items }) => items.some(({ id }) => id === itemId));
  const order = found(holder, 'Artikel');
  const item = byId(order.items, itemId, 'Artikel');
  // Comes before the checks, so that cancelling an item twice succeeds quietly instead of being
  // refused as no longer on the order.
  if (item.status === status) return;
  if (!isLive(item)) throw new Refusal(409, 'ITEM_NOT_OPEN', `„${item.name}“ steht nicht mehr auf der Bestellung.`);
  // Cancelling takes its own way, even for a pending item, because it clears the price and may
  // close the order. It needs an open order and an unpaid item, while the other changes also work
  // after payment.
  if (status === 'CANCELLED') cancelItem(venue, order, itemId, 'In der Küche storniert');
  else if (item.status !== 'PENDING') move(venue, order, [item], status);
  else throw new Refusal(409, 'ITEM_NOT_FIRED', `„${item.name}“ ist noch nicht gefeuert.`);
}

export const bumpAll = (venue: Venue, order: Order): void =>
  move(venue, order, withStatus(order.items, 'PENDING', 'SENT_TO_KDS', 'PREPARING'), 'READY');

/**
 * Served items come back too, and all return as PREPARING, not as newly sent.
 */
export const recall = (venue: Venue, order: Order): void =>
  move(venue, order, withStatus(order.items, 'READY', 'SERVED'), 'PREPARING');

export const fireCourse = (venue: Venue, order: Order, course: number): void =>
  fireOrder(venue, order, courseOf(order, course));

/**
 * Only items that nobody has started go back; one in PREPARING stays. As PENDING they can be fired
 * again by fireCourse.
 */
export const holdCourse = (venue: Venue, order: Order, course: number): void =>
  move(venue, order, withStatus(courseOf(order, course), 'SENT_TO_KDS'), 'PENDING');
