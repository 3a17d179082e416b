import { expect, it } from 'vitest';
import { partsKey, splitHalfHalf } from './halfHalf';

it.each([
  [[9.95, 12.5], 11.23, [4.98, 6.25]],
  [[10, 10, 10], 10, [3.34, 3.33, 3.33]],
  [[10, 10, 10.01], 10, [3.33, 3.33, 3.34]],
  [[], 0, []],
])('parts of %j cost %d together', (prices, unitPrice, perPart) => {
  const parts = prices.map((price) => ({ price, taxRate: 0.19 }));
  expect(splitHalfHalf(parts)).toEqual({ parts: prices.length, unitPrice, perPart });
});

it('gives the same parts the same key in any order', () => {
  expect(partsKey([{ productId: 'b' }, { productId: 'a' }, { productId: 'Z' }])).toBe('Z+a+b');
  expect(partsKey(undefined)).toBe('');
});
