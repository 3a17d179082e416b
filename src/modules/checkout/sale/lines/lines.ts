import { randomChars } from '../../../../core/ids';
import { fromCents, roundRate, sum, toCents } from '../../../../core/money/cents';
import { partsKey } from '../../../../core/money/halfHalf';
import {
  type ConsumptionType,
  effectiveTaxRate,
  type TaxBucket,
  type TaxClass,
  taxFromGross,
} from '../../../../core/money/tax';

/** Something rung up and not yet booked. */
export interface CheckoutLine {
  id: string;
  /** On a half-and-half line, that of the first part. */
  productId: string;
  name: string;
  /** Gross, without the modifiers. */
  unitPrice: number;
  /** The product's own VAT rate. */
  baseRate: number;
  taxClass?: TaxClass | null;
  /** The rate under the present consumption type. */
  taxRate: number;
  quantity: number;
  modifiers: PickedModifier[];
  note?: string;
  parts?: HalfHalfPart[];
}

export interface PickedModifier {
  groupId: string;
  optionId: string;
  name: string;
  price: number;
}

export interface HalfHalfPart {
  productId: string;
  name: string;
  unitPrice: number;
  taxRate: number;
  taxClass?: TaxClass | null;
}

export interface HalfHalfCombo {
  parts: HalfHalfPart[];
  unitPrice: number;
  taxRate: number;
  taxClass?: TaxClass | null;
  name: string;
  /** Each part's share of `unitPrice`. */
  perPart: number[];
}

export const newLineId = (): string => `line_${Date.now()}_${randomChars()}`;

/** Lines with the same key become one. A line with a note has none: the note is meant for those units alone. */
export function lineMergeKey(line: Pick<CheckoutLine, 'productId' | 'modifiers' | 'note' | 'parts'>): string | null {
  if (line.note?.trim()) return null;
  const optionIds = line.modifiers.map((modifier) => modifier.optionId).sort();
  return [line.productId, optionIds.join(','), partsKey(line.parts)].join('|');
}

export const unitGross = ({ unitPrice, modifiers }: Pick<CheckoutLine, 'unitPrice' | 'modifiers'>): number =>
  unitPrice + sum(modifiers.map((modifier) => modifier.price ?? 0));

export const lineGross = (line: CheckoutLine): number => unitGross(line) * line.quantity;

export const resolveLineTaxRate = (
  line: Pick<CheckoutLine, 'taxClass' | 'taxRate'> & { baseRate?: number | null },
  consumptionType: ConsumptionType,
): number => effectiveTaxRate({ taxClass: line.taxClass, baseRate: line.baseRate ?? line.taxRate, consumptionType });

/** Highest rate first. */
export function taxBucketsByRate(lines: readonly CheckoutLine[]): TaxBucket[] {
  const centsByRate = new Map<number, number>();
  for (const line of lines) {
    const rate = roundRate(line.taxRate);
    centsByRate.set(rate, (centsByRate.get(rate) ?? 0) + toCents(lineGross(line)));
  }
  return [...centsByRate]
    .filter(([, grossCents]) => grossCents !== 0)
    .map(([rate, grossCents]) => {
      const { net: netCents, tax: taxCents } = taxFromGross(grossCents, rate);
      return { rate, net: fromCents(netCents), tax: fromCents(taxCents), gross: fromCents(grossCents) };
    })
    .sort((a, b) => b.rate - a.rate);
}

/** The lines that a product's tile counts and its minus reduces. A half of the product is not the product. */
export const isPlainLineOf = (line: CheckoutLine, productId: string): boolean =>
  line.productId === productId && line.modifiers.length === 0 && !line.note && !line.parts;
