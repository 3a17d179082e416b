// What the cashier types into the payment dialog.

const MAX_AMOUNT_LENGTH = 10;
const MAX_CASH_DIGITS = 8;

/** "12", "12,", "12,5" and "3.30" as whole cents; null for anything else. */
export function parseAmountCents(text: string): number | null {
  const match = /^(\d+)(?:[.,](\d{0,2}))?$/.exec(text.trim());
  if (!match) return null;
  const [, euros, fraction = ''] = match;
  return Number(euros) * 100 + Number(fraction.padEnd(2, '0'));
}

/** Euros as they could have been typed. */
export const typedAmount = (amount: number): string => amount.toFixed(2).replace('.', ',');

/** Keeps the digits and the first separator. */
export function filterAmountText(text: string): string {
  const kept = text.replace(/[^\d.,]/g, '');
  const fractionStart = kept.search(/[.,]/) + 1;
  return (kept.slice(0, fractionStart) + kept.slice(fractionStart).replace(/[.,]/g, '')).slice(0, MAX_AMOUNT_LENGTH);
}

/** Cash is typed in cents, as on a till: 1, 2, 5, 0 are 12,50 €. */
export const appendCashDigit = (digits: string, digit: string): string =>
  (digits + digit).replace(/^0+(?=\d)/, '').slice(0, MAX_CASH_DIGITS);
