// Amounts travel as euros; whatever is divided, taxed or compared is worked in whole cents.

const formats = new Map<string, Intl.NumberFormat>();

/** German euro format, whatever the language of the interface. */
export function formatMoney(amount: number, currency = 'EUR', locale = 'de-DE'): string {
  const key = locale + currency;
  let format = formats.get(key);
  if (!format) {
    format = new Intl.NumberFormat(locale, { style: 'currency', currency });
    formats.set(key, format);
  }
  // What is left of a subtraction must not read "-0,00 €".
  return format.format(Math.abs(amount) >= 0.005 ? amount : 0);
}

/** A surcharge or a reduction: "+1,50 €", "-0,50 €". */
export const formatSignedMoney = (amount: number): string => (amount > 0 ? '+' : '') + formatMoney(amount);

/** Halves round towards positive infinity; adding 0 turns the negative zero of tiny debts into a plain one. */
const roundFinite = (value: number) => (Number.isFinite(value) ? Math.round(value) + 0 : 0);

export const toCents = (euros: number): number => roundFinite(euros * 100);

export const fromCents = (cents: number): number => cents / 100;

export const clampCents = (cents: number): number => Math.max(0, roundFinite(cents));

export const roundRate = (rate: number): number => roundFinite(rate * 1_000_000) / 1_000_000;

/** The quotient of whole numbers, halves rounded up. */
export const roundDiv = (total: number, count: number): number =>
  count > 0 ? Math.floor((2 * total + count) / (2 * count)) : 0;

export const sum = (values: readonly number[]): number => values.reduce((total, value) => total + value, 0);

export const averageCents = (pricesCents: readonly number[]): number =>
  roundDiv(sum(pricesCents.map(clampCents)), pricesCents.length);

/** Rounds the shares down, then hands what is missing from `target` to the largest fractions, ties to the first. */
export function roundSharesTo(target: number, shares: readonly number[]): number[] {
  const missing = target - sum(shares.map(Math.floor));
  const favoured = shares
    .map((share, index) => ({ index, fraction: share - Math.floor(share) }))
    .sort((a, b) => b.fraction - a.fraction)
    .slice(0, Math.max(0, missing))
    .map(({ index }) => index);
  return shares.map((share, index) => Math.floor(share) + (favoured.includes(index) ? 1 : 0));
}

/** Divides the total in proportion to the weights, to the cent; nobody gets more than their weight. */
export function allocateLargestRemainder(weightsCents: readonly number[], totalCents: number): number[] {
  const cleanCents = weightsCents.map(clampCents);
  const weightSumCents = sum(cleanCents);
  const sharedCents = Math.min(clampCents(totalCents), weightSumCents);
  if (sharedCents === 0) return cleanCents.map(() => 0);
  return roundSharesTo(
    sharedCents,
    cleanCents.map((weightCents) => (sharedCents * weightCents) / weightSumCents),
  );
}
