// What reaches the kitchen from the suite's other applications, and what the cooks at other screens do.

import type { MenuProduct } from '../../src/core/api/menu';
import type { ItemStatus } from '../../src/core/api/orders';
import { openOrder } from './actions';
import { setItemStatus } from './rules/kitchen';
import type { Item, Order, Venue } from './state';

type Dish = MenuProduct &
  Partial<Pick<Item, 'quantity' | 'note' | 'status' | 'modifiers' | 'courseNumber' | 'prepSeconds'>>;

export interface TicketWish extends Partial<Pick<Order, 'type' | 'source' | 'guestName' | 'guestCount'>> {
  table?: { id: string };
  /** `[{ ...PRODUCTS.schnitzel, courseNumber: 2, status: 'PENDING' }]`; without a status an item has just been fired. */
  items: Dish[];
  /** Default: 0. */
  minutesAgo?: number;
}

export function openTicket(venue: Venue, { table, items, minutesAgo = 0, ...details }: TicketWish): Order {
  const order = openOrder(venue, { table, items, status: 'SENT_TO_KDS' });
  const firedAt = new Date(Date.now() - minutesAgo * 60_000).toISOString();
  order.items = order.items.map((item, index) => {
    const { name = item.name, modifiers = [], courseNumber, prepSeconds } = items[index] ?? {};
    return { ...item, name, modifiers, courseNumber, prepSeconds };
  });
  return Object.assign(order, details, { createdAt: firedAt, firedAt });
}

export const kitchenActionsAt = (venue: Venue) => ({
  /** An order that is in the kitchen. Like that of `openOrder`, it follows every later change. */
  openTicket: (wish: TicketWish) => openTicket(venue, wish),
  setItemStatus: (itemId: string, status: ItemStatus) => setItemStatus(venue, itemId, status),
});
