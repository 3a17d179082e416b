/*
 * Combines several products into one line that names each part with the same fraction. partnersOf
 * finds what can go with a first product, toHalfPart turns a candidate into a part, and
 * buildHalfHalfProduct joins the parts with a common name and rate. The price and its share per
 * part come from splitHalfHalf.
 */
import { splitHalfHalf } from '../../../../core/money/halfHalf';
import type { TaxClass } from '../../../../core/money/tax';
import type { HalfHalfCombo, HalfHalfPart } from './lines';

export interface HalfHalfCandidate {
  id: string;
  name: string;
  price: number;
  taxRate: number;
  categoryId: string;
  /** Only false keeps a product out. */
  isHalvable?: boolean | null;
  taxClass?: TaxClass | null;
}

const FRACTION_SIGNS: Record<number, string> = { 2: '½', 3: '⅓', 4: '¼' };

/**
 * A count without a sign of its own falls back to plain text: 5 gives "1/5".
 */
export const fractionLabel = (partCount: number): string => FRACTION_SIGNS[partCount] ?? `1/${partCount}`;

/**
 * Two parts are offered even if maxParts is lower: 0 gives [2], 3 gives [2, 3] and 6 stops at [2,
 * 3, 4].
 */
export const offeredPartCounts = (maxParts: number): number[] =>
  [2, 3, 4].filter((count) => count <= Math.max(2, maxParts));

/** The parts become one line with one VAT rate, so they must be taxed alike. */
export const canCombineHalves = (a: HalfHalfCandidate, b: HalfHalfCandidate): boolean =>
  a.categoryId === b.categoryId &&
  a.taxRate === b.taxRate &&
  (a.taxClass ?? null) === (b.taxClass ?? null) &&
  a.isHalvable !== false &&
  b.isHalvable !== false;

export const partnersOf = (base: HalfHalfCandidate, candidates: readonly HalfHalfCandidate[]): HalfHalfCandidate[] =>
  candidates.filter((candidate) => candidate.id !== base.id && canCombineHalves(base, candidate));

export const toHalfPart = ({ id, name, price, taxRate, taxClass }: HalfHalfCandidate): HalfHalfPart => ({
  productId: id,
  name,
  unitPrice: price,
  taxRate,
  taxClass: taxClass ?? null,
});

const labelledNames = (parts: readonly HalfHalfPart[]) =>
  parts.map(({ name }) => `${fractionLabel(parts.length)} ${name}`);

/**
 * The rate and tax class of the first part stand for the whole line. The parts must therefore have
 * been matched with canCombineHalves before; this is not checked here.
 */
export function buildHalfHalfProduct(parts: HalfHalfPart[]): HalfHalfCombo {
  const { unitPrice, perPart } = splitHalfHalf(parts.map((part) => ({ price: part.unitPrice, taxRate: part.taxRate })));
  return {
    parts,
    unitPrice,
    perPart,
    taxRate: parts[0]?.taxRate ?? 0,
    taxClass: parts[0]?.taxClass ?? null,
    name: labelledNames(parts).join(' / '),
  };
}

export function halfHalfReceiptParts(parts: HalfHalfPart[]): { name: string; price: number }[] {
  const { perPart } = buildHalfHalfProduct(parts);
  // Names and amounts are paired by index, so perPart has to keep the order of the parts.
  return labelledNames(parts).map((name, index) => ({ name, price: perPart[index] ?? 0 }));
}
