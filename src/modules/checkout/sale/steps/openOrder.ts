import type { OrderDetails, OrderItem } from '../../../../core/api/orders';
import type { SplitStatusAnswer } from '../../../../core/api/payment';
import { fromCents, sum, toCents } from '../../../../core/money/cents';
import { unroundedTax } from '../../../../core/money/tax';
import { type CheckoutLine, lineGross } from '../lines/lines';
import { type Cart, discountAmount, discountedGross } from '../lines/lineTotals';

export interface BookedItem extends OrderItem {
  /** Set while the item stands in for a line just booked: the server's id for it is not yet known. */
  line?: CheckoutLine;
}

/** What the terminal knows of a booked order. */
export interface OpenOrder {
  id: string;
  /** Without the cancelled ones. */
  bookedItems: BookedItem[];
  totalCents: number;
  /** Payments of every kind and of every terminal, without tips. */
  paidCents: number;
  tableQrToken: string | null;
  /** Of every item that the server has shown, cancelled or not. Null while nothing is known of its items. */
  knownItemIds: string[] | null;
  /** What the terminal has granted on it, for the receipt. */
  discountCents: number;
  /** The lines it was made of, as long as they are all there is: the receipt's fallback. */
  madeOf: Cart | null;
}

export const unreadOrder = (id: string): OpenOrder => ({
  id,
  bookedItems: [],
  totalCents: 0,
  paidCents: 0,
  tableQrToken: null,
  knownItemIds: null,
  discountCents: 0,
  madeOf: null,
});

export const withoutCancelled = (items: readonly OrderItem[]): OrderItem[] =>
  items.filter((item) => item.status?.toUpperCase() !== 'CANCELLED');

export const holdsBackItems = (details: OrderDetails): boolean =>
  details.items.some((item) => item.status === 'PENDING');

export const remainingCentsOf = (order: OpenOrder | null): number =>
  order ? Math.max(0, order.totalCents - order.paidCents) : 0;

export const withRemaining = (order: OpenOrder, cents: number): OpenOrder => ({
  ...order,
  paidCents: order.totalCents - cents,
});

/** The server says what is owed. When it does not, the payments known so far still count. */
export function withReading(order: OpenOrder, details: OrderDetails, status?: SplitStatusAnswer | null): OpenOrder {
  const totalCents = toCents(details.totalGross);
  const read = {
    ...order,
    bookedItems: withoutCancelled(details.items),
    totalCents,
    tableQrToken: details.table?.qrCodeToken ?? null,
    knownItemIds: details.items.map((item) => item.id),
    madeOf: totalCents === order.totalCents ? order.madeOf : null,
  };
  return status ? withRemaining(read, toCents(status.remainingBase)) : read;
}

/** Booked lines count on the order at once, so that the due is right even when the next reading is slow or fails. */
export const withBookedCart = (order: OpenOrder, cart: Cart): OpenOrder => ({
  ...order,
  bookedItems: [...order.bookedItems, ...cart.lines.map(asBookedItem)],
  totalCents: order.totalCents + toCents(discountedGross(cart)),
  discountCents: order.discountCents + toCents(discountAmount(cart)),
  madeOf: order.bookedItems.length === 0 ? { lines: cart.lines, discount: cart.discount } : null,
});

const asBookedItem = (line: CheckoutLine): BookedItem => ({
  line,
  id: line.id,
  name: line.name,
  quantity: line.quantity,
  unitPrice: line.unitPrice,
  totalPrice: fromCents(toCents(lineGross(line))),
  status: 'PENDING',
  note: line.note,
  taxRate: line.taxRate,
});

export const amountDue = (order: OpenOrder | null, cart: Cart): number =>
  fromCents(Math.max(0, remainingCentsOf(order) + toCents(discountedGross(cart))));

export const bookedTax = (items: readonly OrderItem[]): number =>
  sum(items.map((item) => unroundedTax(item.totalPrice, item.taxRate ?? 0)));

/**
 * Whether a booking that got no answer has arrived. The server books all of a request or nothing, so each line
 * must have a new item of its own: a colleague who added one of the same dishes is not taken for us.
 */
export function haveLinesArrived(lines: readonly CheckoutLine[], newItems: readonly OrderItem[]): boolean {
  const unclaimed = [...newItems];
  return lines.every((line) => {
    const index = unclaimed.findIndex((item) => isItemOf(line, item));
    return index >= 0 && unclaimed.splice(index, 1).length > 0;
  });
}

/** Items carry no product id, and the name of a combination is the server's own. */
export const isItemOf = (line: CheckoutLine, item: OrderItem): boolean =>
  item.quantity === line.quantity &&
  (item.note ?? '').trim() === (line.note ?? '').trim() &&
  (item.name === line.name || (line.parts?.some((part) => item.name.includes(part.name)) ?? false));
