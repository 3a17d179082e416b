import { expect, it } from 'vitest';
import { applyDiscount, type DiscountSpec } from './discount';

const bill = [
  { rate: 0.19, gross: 11.9 },
  { rate: 0.07, gross: 10.7 },
];

it('spreads a discount over the rates and works out their tax anew', () => {
  expect(applyDiscount(bill, { type: 'FIXED', amount: 3 })).toEqual({
    discount: 3,
    originalGross: 22.6,
    totalGross: 19.6,
    totalNet: 17.34,
    totalTax: 2.26,
    byRate: [
      { rate: 0.19, gross: 10.32, net: 8.67, tax: 1.65, discount: 1.58 },
      { rate: 0.07, gross: 9.28, net: 8.67, tax: 0.61, discount: 1.42 },
    ],
  });
});

it.each<[DiscountSpec, number[], number]>([
  [{ type: 'PERCENT', percent: 10 }, [1.19, 1.07], 20.34],
  [{ type: 'PERCENT', percent: 33.333 }, [3.96, 3.57], 15.07],
  [{ type: 'PERCENT', percent: 100 }, [11.9, 10.7], 0],
  [{ type: 'TARGET', targetGross: 20 }, [1.37, 1.23], 20],
  [{ type: 'TARGET', targetGross: 22.6 }, [0, 0], 22.6],
  [{ type: 'FIXED', amount: 22.6 }, [11.9, 10.7], 0],
  [{ type: 'FIXED', amount: Number.NaN }, [0, 0], 22.6],
])('grants %j', (spec, shares, totalGross) => {
  expect(applyDiscount(bill, spec)).toMatchObject({ totalGross, byRate: shares.map((discount) => ({ discount })) });
});

it('joins equal rates, leaves out empty ones and lays an odd cent on the rate listed first', () => {
  const rows = [
    { rate: 0.07, gross: 5 },
    { rate: 0, gross: 0 },
    { rate: 0.19, gross: 2 },
    { rate: 0.190000001, gross: 3 },
  ];
  expect(applyDiscount(rows, { type: 'FIXED', amount: 0.01 }).byRate).toMatchObject([
    { rate: 0.19, gross: 5 },
    { rate: 0.07, gross: 4.99 },
  ]);
});

it.each<[DiscountSpec, string, string]>([
  [{ type: 'FIXED', amount: -0.01 }, 'DISCOUNT_NEGATIVE', 'Rabatt darf nicht negativ sein.'],
  [{ type: 'FIXED', amount: 22.61 }, 'DISCOUNT_EXCEEDS_TOTAL', 'Rabatt darf die Summe nicht überschreiten.'],
  [{ type: 'PERCENT', percent: 100.0001 }, 'DISCOUNT_PERCENT_RANGE', 'Prozent-Rabatt muss zwischen 0 und 100 liegen.'],
  [
    { type: 'PERCENT', percent: Number.NaN },
    'DISCOUNT_PERCENT_RANGE',
    'Prozent-Rabatt muss zwischen 0 und 100 liegen.',
  ],
  [{ type: 'TARGET', targetGross: -1 }, 'DISCOUNT_INVALID', 'Zielsumme ist ungültig.'],
  [{ type: 'TARGET', targetGross: 22.61 }, 'DISCOUNT_EXCEEDS_TOTAL', 'Zielsumme liegt über der aktuellen Summe.'],
])('refuses %j', (spec, code, message) => {
  expect(() => applyDiscount(bill, spec)).toThrow(expect.objectContaining({ name: 'DiscountError', code, message }));
});
