/*
 * Turns the text typed for a free payment into euros, or into the reason why it yields none. Both
 * modes share the checks of the text itself and then reckon in cents against the remaining amount.
 */
import { clampCents, fromCents, toCents } from '../../../../core/money/cents';

export type FreeMode = 'amount' | 'percent';
type FreeSplitError = 'empty' | 'nan' | 'nonpositive' | 'exceeds';

/** Euros, or the reason why there are none. */
export type FreeSplitAmount = { amount: number; error?: undefined } | { amount?: undefined; error: FreeSplitError };

const PERCENT_TOLERANCE = 1e-9;

/** "12,50", ",5" and "-3" are numbers; "12," and "1.2.3" are not. */
export function parseAmountInput(text: string): number {
  // Replaces the first comma only: "1,2,3" becomes "1.2,3" and fails the pattern.
  const normal = text.trim().replace(',', '.');
  return /^-?(\d+|\d*\.\d+)$/.test(normal) ? Number(normal) : Number.NaN;
}

export function validateFreeSplitAmount(mode: FreeMode, text: string, remaining: number): FreeSplitAmount {
  if (text.trim() === '') return { error: 'empty' };
  const value = parseAmountInput(text);
  if (Number.isNaN(value)) return { error: 'nan' };
  if (value <= 0) return { error: 'nonpositive' };

  const remainingCents = clampCents(toCents(remaining));
  if (mode === 'amount') {
    // Rounded before it is compared: with 20 open, "20,004" passes as 20.
    return toCents(value) > remainingCents ? { error: 'exceeds' } : { amount: fromCents(toCents(value)) };
  }
  if (value > 100 + PERCENT_TOLERANCE || remainingCents === 0) return { error: 'exceeds' };
  // The minimum holds back a value that the tolerance let through just above 100.
  const amountCents = Math.min(remainingCents, Math.round((remainingCents * value) / 100));
  return amountCents > 0 ? { amount: fromCents(amountCents) } : { error: 'nonpositive' };
}
