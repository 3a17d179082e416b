export const STANDARD_VAT_RATE = 0.19;
export const REDUCED_VAT_RATE = 0.07;

export type TaxClass = 'STANDARD' | 'ALWAYS_STANDARD' | 'ALWAYS_REDUCED' | 'REDUCED_TAKEAWAY';

const CONSUMPTION_TYPES = ['IN_HOUSE', 'TAKEAWAY', 'DELIVERY'] as const;

export type ConsumptionType = (typeof CONSUMPTION_TYPES)[number];

export const isConsumptionType = (value: unknown): value is ConsumptionType =>
  CONSUMPTION_TYPES.some((type) => type === value);

/** The share of one VAT rate, in euros. */
export interface TaxBucket {
  rate: number;
  net: number;
  tax: number;
  gross: number;
}

/** The VAT in a gross amount, in its unit and before rounding: only for sums that are shown, never booked. */
export const unroundedTax = (gross: number, rate: number): number => (gross * rate) / (1 + rate);

/** VAT contained in a gross amount, in cents; net and tax always add up to it. */
export function taxFromGross(grossCents: number, rate: number): { tax: number; net: number } {
  const taxCents = Math.round(unroundedTax(grossCents, rate)) || 0;
  return { tax: taxCents, net: grossCents - taxCents };
}

export function taxRateForClass(
  taxClass: TaxClass | null | undefined,
  consumptionType?: ConsumptionType | null,
): number | undefined {
  switch (taxClass) {
    case 'ALWAYS_STANDARD':
      return STANDARD_VAT_RATE;
    case 'ALWAYS_REDUCED':
      return REDUCED_VAT_RATE;
    case 'REDUCED_TAKEAWAY':
      return (consumptionType ?? 'IN_HOUSE') === 'IN_HOUSE' ? STANDARD_VAT_RATE : REDUCED_VAT_RATE;
    default:
      return undefined;
  }
}

export const effectiveTaxRate = (line: {
  taxClass?: TaxClass | null;
  consumptionType?: ConsumptionType | null;
  baseRate: number;
}): number => taxRateForClass(line.taxClass, line.consumptionType) ?? line.baseRate;
