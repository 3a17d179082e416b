import { averageCents, clampCents, fromCents, roundSharesTo, toCents } from './cents';

/** What each part contributes to the price of a combined product; the shares add up to it. */
export const halfHalfPartShares = (pricesCents: readonly number[], unitCents: number): number[] =>
  roundSharesTo(
    unitCents,
    pricesCents.map((priceCents) => clampCents(priceCents) / pricesCents.length),
  );

/** A combined product costs the average of its parts. */
export function splitHalfHalfCents(pricesCents: readonly number[]) {
  const unitGrossCents = averageCents(pricesCents);
  return {
    parts: pricesCents.length,
    unitGrossCents,
    perPartGrossCents: halfHalfPartShares(pricesCents, unitGrossCents),
  };
}

export function splitHalfHalf(parts: readonly { price: number; taxRate: number }[]) {
  const split = splitHalfHalfCents(parts.map((part) => toCents(part.price)));
  return {
    parts: split.parts,
    unitPrice: fromCents(split.unitGrossCents),
    perPart: split.perPartGrossCents.map(fromCents),
  };
}

/** The same for the same parts in any order. */
export const partsKey = (parts?: readonly { productId: string }[] | null): string =>
  (parts ?? [])
    .map((part) => part.productId)
    .sort()
    .join('+');
