import { expect, it } from 'vitest';
import { effectiveTaxRate, taxFromGross } from './tax';

it.each([
  [1190, 0.19, 190],
  [1000, 0.07, 65],
  [3, 0.2, 1],
  [-1, 0.19, 0],
])('%i cents at %d contain %i cents of VAT', (grossCents, rate, taxCents) => {
  expect(taxFromGross(grossCents, rate)).toEqual({ tax: taxCents, net: grossCents - taxCents });
});

it.each([
  ['REDUCED_TAKEAWAY', undefined, 0.19],
  ['REDUCED_TAKEAWAY', 'IN_HOUSE', 0.19],
  ['REDUCED_TAKEAWAY', 'TAKEAWAY', 0.07],
  ['REDUCED_TAKEAWAY', 'DELIVERY', 0.07],
  ['ALWAYS_STANDARD', 'TAKEAWAY', 0.19],
  ['ALWAYS_REDUCED', 'IN_HOUSE', 0.07],
  ['STANDARD', 'TAKEAWAY', 0.1],
  [null, 'IN_HOUSE', 0.1],
] as const)('taxes the class %s, consumed %s, at %d', (taxClass, consumptionType, rate) => {
  expect(effectiveTaxRate({ taxClass, consumptionType, baseRate: 0.1 })).toBe(rate);
});
