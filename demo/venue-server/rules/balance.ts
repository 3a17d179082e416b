/*
 * Works out what an order costs, what has been paid and what remains, and closes it once nothing
 * does. No balance is stored: the price comes from the items and the paid sum from the venue's
 * payments, so moving either to another order changes both balances at once.
 */
import { sum } from '../../../src/core/money/cents';
import type { Item, Order, Payment, Venue } from '../state';

export const isLive = ({ status }: Item): boolean => status !== 'CANCELLED' && status !== 'COMPED';

export const priceCents = (items: readonly Item[]): number => sum(items.map((item) => item.totalCents));

export const paymentsOf = (venue: Venue, order: Order): Payment[] =>
  venue.books.payments.filter(({ orderId }) => orderId === order.id);

/** Without tips. */
export const paidCents = (venue: Venue, order: Order): number =>
  sum(paymentsOf(venue, order).map((payment) => payment.amountCents));

/**
 * Items of 2000 with 2500 paid give 0, not -500.
 */
export const remainingCents = (venue: Venue, order: Order): number =>
  Math.max(0, priceCents(order.items) - paidCents(venue, order));

/** Runs after every change: the terminal cannot confirm a due of 0, so such an order would stay open for good. */
export function closeWhenPaid(venue: Venue, order: Order): void {
  const lastPayment = paymentsOf(venue, order).at(-1);
  // Without any payment an order stays open even at 0, as a new one without items must.
  if (order.status !== 'OPEN' || !lastPayment || remainingCents(venue, order) > 0) return;
  order.status = 'PAID';
  // Items that were paid singly keep their own payment; the others are put down to the last one.
  for (const item of order.items) item.paidPaymentId ??= lastPayment.id;
  // This order has no signing yet while it is counted: after two signed orders it gets 3.
  order.signing = { counter: venue.books.orders.filter(({ signing }) => signing).length + 1, startedAt: Date.now() };
  venue.announce('order:paid', { orderId: order.id });
}
