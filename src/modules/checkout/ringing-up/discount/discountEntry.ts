import type { MessageKey } from '../../../../core/i18n/translator';
import type { DiscountErrorCode, DiscountType } from '../../../../core/money/discount';
import { trimmed } from '../../../../core/values';
import type { DiscountDraft } from '../../sale/lines/discountDraft';

const VALUE_FIELDS = { FIXED: 'amount', PERCENT: 'percent', TARGET: 'target' } as const;

/** The number that the text begins with, written with a comma or a point; else NaN. */
export function parseDecimalInput(text: string): number {
  const value = Number.parseFloat(text.replace(',', '.'));
  return Number.isFinite(value) ? value : Number.NaN;
}

/** Null while the text does not read as a number. */
export function enteredDiscount(type: DiscountType, text: string, reason: string): DiscountDraft | null {
  const value = parseDecimalInput(text);
  return Number.isNaN(value) ? null : { type, [VALUE_FIELDS[type]]: value, reason: trimmed(reason) };
}

export function discountErrorMessageKey(code: DiscountErrorCode, type: DiscountType): MessageKey {
  if (code === 'DISCOUNT_NEGATIVE') return 'termDiscount.errNegative';
  if (code === 'DISCOUNT_PERCENT_RANGE') return 'termDiscount.errPercentRange';
  if (code === 'DISCOUNT_EXCEEDS_TOTAL' && type === 'TARGET') return 'termDiscount.errTargetHigh';
  return 'termDiscount.errExceeds';
}
