import type { DiscountRequest } from '../../../../core/api/orders';
import { sum } from '../../../../core/money/cents';
import {
  applyDiscount,
  DiscountError,
  type DiscountErrorCode,
  type DiscountResult,
  type DiscountSpec,
  type DiscountType,
  discountSpecToCents,
} from '../../../../core/money/discount';
import { trimmed } from '../../../../core/values';

/** A discount that waits for the booking of its lines. Only the server can judge the PIN. */
export interface DiscountDraft {
  type: DiscountType;
  /** Beside a target: what was granted to reach it, and so the most that it takes off. */
  amount?: number;
  percent?: number;
  target?: number;
  reason?: string;
  managerPin?: string;
}

type DiscountAttempt = { ok: true; result: DiscountResult } | { ok: false; code: DiscountErrorCode };

export const hasManagerPin = (draft: DiscountDraft | null): draft is DiscountDraft => Boolean(draft?.managerPin);

export function discountDraftToEngine(draft: DiscountDraft): DiscountSpec {
  if (draft.type === 'FIXED') return { type: 'FIXED', amount: draft.amount ?? 0 };
  if (draft.type === 'PERCENT') return { type: 'PERCENT', percent: draft.percent ?? 0 };
  return { type: 'TARGET', targetGross: draft.target ?? 0 };
}

/** What is rung up after a target total was granted must not come free with it. */
function withinGranted(draft: DiscountDraft, buckets: readonly { gross: number }[]): DiscountDraft {
  const { type, target = 0, amount } = draft;
  if (type !== 'TARGET' || amount === undefined) return draft;
  return { ...draft, target: Math.max(target, sum(buckets.map(({ gross }) => gross)) - amount) };
}

export function tryApplyDiscount(
  buckets: readonly { rate: number; gross: number }[],
  draft: DiscountDraft,
): DiscountAttempt {
  try {
    return { ok: true, result: applyDiscount(buckets, discountDraftToEngine(withinGranted(draft, buckets))) };
  } catch (error) {
    if (error instanceof DiscountError) return { ok: false, code: error.code };
    throw error;
  }
}

export const discountDraftToRequest = (draft: DiscountDraft): DiscountRequest => ({
  ...discountSpecToCents(discountDraftToEngine(draft)),
  reason: trimmed(draft.reason),
  managerPin: draft.managerPin || undefined,
});

/** A discount is sent only when it is approved and fits the lines. */
export const discountRequestFor = (
  result: DiscountResult | null,
  draft: DiscountDraft | null,
): DiscountRequest | undefined =>
  result && hasManagerPin(draft) ? discountDraftToRequest({ ...draft, target: result.totalGross }) : undefined;
