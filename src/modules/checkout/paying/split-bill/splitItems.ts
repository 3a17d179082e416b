/*
 * Tells which items are paid and adds up prices in cents.
 */
import type { OrderItem } from '../../../../core/api/orders';
import { fromCents, sum, toCents } from '../../../../core/money/cents';

export const isItemPaid = (item: OrderItem): boolean => Boolean(item.paidPaymentId);

/**
 * An empty list, which useItemSplit passes after a failed reading, must not count as paid.
 */
export const areAllPaid = (items: readonly OrderItem[]): boolean => items.length > 0 && items.every(isItemPaid);

/** Euros. */
export const priceOfItems = (items: readonly OrderItem[]): number =>
  fromCents(sum(items.map(({ totalPrice }) => toCents(totalPrice))));
