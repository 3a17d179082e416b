// Totals are computed, never stored. Those that give a number serve as selectors: `useLineStore(itemCount)`.

import { sum } from '../../../../core/money/cents';
import type { DiscountResult } from '../../../../core/money/discount';
import { type TaxBucket, unroundedTax } from '../../../../core/money/tax';
import { type DiscountDraft, hasManagerPin, tryApplyDiscount } from './discountDraft';
import { type CheckoutLine, isPlainLineOf, lineGross, taxBucketsByRate } from './lines';

export interface Cart {
  lines: CheckoutLine[];
  discount: DiscountDraft | null;
}

export const itemCount = ({ lines }: Cart): number => sum(lines.map((line) => line.quantity));

/** The count on a product's tile. */
export const plainQuantityOf = ({ lines }: Cart, productId: string): number =>
  lines.reduce((count, line) => (isPlainLineOf(line, productId) ? count + line.quantity : count), 0);

export const subtotal = ({ lines }: Cart): number => sum(lines.map(lineGross));

export const totalTax = ({ lines }: Cart): number =>
  sum(lines.map((line) => unroundedTax(lineGross(line), line.taxRate)));

/** Null while the discount is not approved or does not fit the lines. */
export function discountResult({ lines, discount }: Cart): DiscountResult | null {
  if (!hasManagerPin(discount)) return null;
  const buckets = taxBucketsByRate(lines);
  if (buckets.length === 0) return null;
  const attempt = tryApplyDiscount(buckets, discount);
  return attempt.ok ? attempt.result : null;
}

export const discountAmount = (cart: Cart): number => discountResult(cart)?.discount ?? 0;

export const discountedGross = (cart: Cart): number => discountResult(cart)?.totalGross ?? subtotal(cart);

export const discountedTax = (cart: Cart): number => discountResult(cart)?.totalTax ?? totalTax(cart);

export const discountedTaxBreakdown = (cart: Cart): TaxBucket[] =>
  discountResult(cart)?.byRate.map(({ rate, net, tax, gross }) => ({ rate, net, tax, gross })) ??
  taxBucketsByRate(cart.lines);
