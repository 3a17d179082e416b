import { expect, it } from 'vitest';
import { type DiscountDraft, discountRequestFor } from './discountDraft';
import type { CheckoutLine } from './lines';
import {
  discountAmount,
  discountedGross,
  discountedTax,
  discountedTaxBreakdown,
  discountResult,
  itemCount,
  subtotal,
} from './lineTotals';

const line = (unitPrice: number, taxRate: number, more?: Partial<CheckoutLine>): CheckoutLine => ({
  id: 'line',
  productId: 'product',
  name: '',
  unitPrice,
  baseRate: taxRate,
  taxRate,
  quantity: 1,
  modifiers: [],
  ...more,
});

// 20.00 at 7 %, 10.00 at 19 %, and something free at a third rate.
const lines = [
  line(8.5, 0.07, { quantity: 2, modifiers: [{ groupId: 'size', optionId: 'large', name: 'groß', price: 1.5 }] }),
  line(10, 0.19),
  line(0, 0),
];
const managerPin = '1234';

it('adds up the lines with their modifiers, and their VAT by rate', () => {
  const cart = { lines, discount: null };
  expect([itemCount(cart), subtotal(cart)]).toEqual([4, 30]);
  expect(discountedTax(cart)).toBeCloseTo(2.90505, 5);
  expect(discountedTaxBreakdown(cart)).toEqual([
    { rate: 0.19, net: 8.4, tax: 1.6, gross: 10 },
    { rate: 0.07, net: 18.69, tax: 1.31, gross: 20 },
  ]);
});

it.each<[DiscountDraft, object]>([
  [
    { type: 'FIXED', amount: 3, percent: 50, reason: ' Stammgast ' },
    { type: 'FIXED', amountCents: 300, reason: 'Stammgast' },
  ],
  [
    { type: 'PERCENT', percent: 10, reason: '  ' },
    { type: 'PERCENT', percent: 10 },
  ],
  [
    { type: 'TARGET', target: 27 },
    { type: 'TARGET', targetGrossCents: 2700 },
  ],
])('takes the approved discount %j off every rate and sends it along', (draft, request) => {
  const cart = { lines, discount: { ...draft, managerPin } };
  expect([discountAmount(cart), discountedGross(cart), discountedTax(cart)]).toEqual([3, 27, 2.62]);
  expect(discountedTaxBreakdown(cart)).toEqual([
    { rate: 0.19, net: 7.56, tax: 1.44, gross: 9 },
    { rate: 0.07, net: 16.82, tax: 1.18, gross: 18 },
  ]);
  expect(discountRequestFor(discountResult(cart), cart.discount)).toEqual({ ...request, managerPin });
});

it.each<[string, CheckoutLine[], DiscountDraft]>([
  ['without a PIN', lines, { type: 'FIXED', amount: 3, managerPin: '' }],
  ['above the total', lines, { type: 'FIXED', amount: 30.01, managerPin }],
  ['on an empty cart', [], { type: 'PERCENT', percent: 10, managerPin }],
])('neither applies nor sends a discount %s', (_, lines, discount) => {
  const cart = { lines, discount };
  expect([discountAmount(cart), discountedGross(cart)]).toEqual([0, subtotal(cart)]);
  expect(discountRequestFor(discountResult(cart), discount)).toBeUndefined();
});
