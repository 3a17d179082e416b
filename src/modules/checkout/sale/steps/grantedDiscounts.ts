// What the discounts granted here have taken off each dish. A receipt names it for the dishes on it, wherever they were
// moved, and whoever was cancelled beside them. Only the booked items tell, and these are read after the booking.

import type { OrderItem } from '../../../../core/api/orders';
import { clampCents, sum, toCents } from '../../../../core/money/cents';
import { onDeviceLogout } from '../../../../core/session/sessionStore';
import { type CheckoutLine, lineGross } from '../lines/lines';
import { type Cart, discountAmount } from '../lines/lineTotals';
import { isItemOf } from './openOrder';

interface Booked {
  lines: readonly CheckoutLine[];
  hasDiscount: boolean;
}

interface UnreadBooking extends Booked {
  orderId: string;
  itemIdsBefore: readonly string[];
}

let unread: UnreadBooking[] = [];
const centsByItem = new Map<string, number>();

onDeviceLogout(() => {
  unread = [];
  centsByItem.clear();
});

export function noteBooking(orderId: string, cart: Cart, itemIdsBefore: readonly string[]): void {
  unread.push({ orderId, lines: cart.lines, hasDiscount: discountAmount(cart) > 0, itemIdsBefore });
}

/** With each reading of an order. */
export function noteItems(orderId: string, items: readonly OrderItem[]): void {
  for (const booking of unread.filter((each) => each.orderId === orderId)) {
    noteDiscounts(
      booking,
      items.filter(({ id }) => !booking.itemIdsBefore.includes(id)),
    );
  }
  unread = unread.filter((booking) => booking.orderId !== orderId);
}

/** Items stand in the order of their lines: that tells apart those with the same name. */
export function noteDiscounts({ lines, hasDiscount }: Booked, items: readonly OrderItem[]): void {
  const unclaimed = items.filter(({ id }) => !centsByItem.has(id));
  for (const line of lines) {
    const index = unclaimed.findIndex((item) => isItemOf(line, item));
    const [item] = index < 0 ? [] : unclaimed.splice(index, 1);
    const takenOffCents = item && hasDiscount ? toCents(lineGross(line)) - toCents(item.totalPrice) : 0;
    if (item) centsByItem.set(item.id, clampCents(takenOffCents));
  }
}

/** On dishes that were never read back, it shows in the total alone. */
export function discountCentsOn(items: readonly OrderItem[], total: number): number {
  const paidItems = items.filter(({ status }) => status !== 'COMPED');
  const itemsCents = sum(items.map(({ totalPrice }) => toCents(totalPrice)));
  return sum(paidItems.map(({ id }) => centsByItem.get(id) ?? 0)) + clampCents(itemsCents - toCents(total));
}
