import { allocateLargestRemainder, clampCents, fromCents, roundRate, sum, toCents } from './cents';
import { type TaxBucket, taxFromGross } from './tax';

export type DiscountSpec =
  { type: 'FIXED'; amount: number } | { type: 'PERCENT'; percent: number } | { type: 'TARGET'; targetGross: number };

export type DiscountSpecCents =
  | { type: 'FIXED'; amountCents: number }
  | { type: 'PERCENT'; percent: number }
  | { type: 'TARGET'; targetGrossCents: number };

export type DiscountType = DiscountSpec['type'];

export interface DiscountResult {
  discount: number;
  originalGross: number;
  totalGross: number;
  totalNet: number;
  totalTax: number;
  /** After the discount, highest rate first. */
  byRate: (TaxBucket & { discount: number })[];
}

export interface DiscountResultCents {
  discountCents: number;
  originalGrossCents: number;
  totalGrossCents: number;
  totalNetCents: number;
  totalTaxCents: number;
  byRate: { rate: number; grossCents: number; netCents: number; taxCents: number; discountCents: number }[];
}

export type DiscountErrorCode =
  'DISCOUNT_NEGATIVE' | 'DISCOUNT_EXCEEDS_TOTAL' | 'DISCOUNT_PERCENT_RANGE' | 'DISCOUNT_INVALID';

export class DiscountError extends Error {
  override readonly name = 'DiscountError';
  readonly code: DiscountErrorCode;

  constructor(code: DiscountErrorCode, message: string) {
    super(message);
    this.code = code;
  }
}

const isAmount = (value: number) => Number.isFinite(value) && value >= 0;

export function discountAmountCents(spec: DiscountSpecCents, grossTotalCents: number): number {
  const totalCents = clampCents(grossTotalCents);
  switch (spec.type) {
    case 'FIXED': {
      if (!isAmount(spec.amountCents)) throw new DiscountError('DISCOUNT_NEGATIVE', 'Rabatt darf nicht negativ sein.');
      const amountCents = clampCents(spec.amountCents);
      if (amountCents > totalCents) {
        throw new DiscountError('DISCOUNT_EXCEEDS_TOTAL', 'Rabatt darf die Summe nicht überschreiten.');
      }
      return amountCents;
    }
    case 'PERCENT': {
      if (!isAmount(spec.percent) || spec.percent > 100) {
        throw new DiscountError('DISCOUNT_PERCENT_RANGE', 'Prozent-Rabatt muss zwischen 0 und 100 liegen.');
      }
      return Math.min(totalCents, clampCents((totalCents * spec.percent) / 100));
    }
    case 'TARGET': {
      if (!isAmount(spec.targetGrossCents)) throw new DiscountError('DISCOUNT_INVALID', 'Zielsumme ist ungültig.');
      const targetCents = clampCents(spec.targetGrossCents);
      if (targetCents > totalCents) {
        throw new DiscountError('DISCOUNT_EXCEEDS_TOTAL', 'Zielsumme liegt über der aktuellen Summe.');
      }
      return totalCents - targetCents;
    }
  }
}

/** Spreads the discount over the VAT rates by their gross, then works out each rate's tax anew. */
export function applyDiscountCents(
  rows: readonly { rate: number; grossCents: number }[],
  spec: DiscountSpecCents,
): DiscountResultCents {
  const centsByRate = new Map<number, number>();
  for (const row of rows) {
    const rate = roundRate(row.rate);
    centsByRate.set(rate, (centsByRate.get(rate) ?? 0) + clampCents(row.grossCents));
  }
  const weightsCents = [...centsByRate.values()];
  const originalGrossCents = sum(weightsCents);
  const discountCents = discountAmountCents(spec, originalGrossCents);
  const sharesCents = allocateLargestRemainder(weightsCents, discountCents);

  const byRate = [...centsByRate]
    .map(([rate, originalCents], index) => {
      const shareCents = sharesCents[index] ?? 0;
      const grossCents = originalCents - shareCents;
      const { net: netCents, tax: taxCents } = taxFromGross(grossCents, rate);
      return { rate, grossCents, netCents, taxCents, discountCents: shareCents };
    })
    .filter((row) => row.grossCents > 0 || row.discountCents > 0)
    .sort((a, b) => b.rate - a.rate);

  return {
    discountCents,
    originalGrossCents,
    totalGrossCents: sum(byRate.map((row) => row.grossCents)),
    totalNetCents: sum(byRate.map((row) => row.netCents)),
    totalTaxCents: sum(byRate.map((row) => row.taxCents)),
    byRate,
  };
}

export function discountSpecToCents(spec: DiscountSpec): DiscountSpecCents {
  if (spec.type === 'FIXED') return { type: 'FIXED', amountCents: toCents(spec.amount) };
  if (spec.type === 'TARGET') return { type: 'TARGET', targetGrossCents: toCents(spec.targetGross) };
  return spec;
}

/** `applyDiscountCents` in euros. */
export function applyDiscount(rows: readonly { rate: number; gross: number }[], spec: DiscountSpec): DiscountResult {
  const result = applyDiscountCents(
    rows.map(({ rate, gross }) => ({ rate, grossCents: toCents(gross) })),
    discountSpecToCents(spec),
  );
  return {
    discount: fromCents(result.discountCents),
    originalGross: fromCents(result.originalGrossCents),
    totalGross: fromCents(result.totalGrossCents),
    totalNet: fromCents(result.totalNetCents),
    totalTax: fromCents(result.totalTaxCents),
    byRate: result.byRate.map((row) => ({
      rate: row.rate,
      gross: fromCents(row.grossCents),
      net: fromCents(row.netCents),
      tax: fromCents(row.taxCents),
      discount: fromCents(row.discountCents),
    })),
  };
}
