import { apiClient } from '../../core/api/client';
import { clampCents, fromCents, toCents } from '../../core/money/cents';

/** What is paid and open on an order, by every kind of payment and every terminal. Euros, without tips. */
export interface SplitStatus {
  total: number;
  paid: number;
  remaining: number;
}

/** The one reader of an order's status. An answer that lacks a figure fails: it would pass for "nothing open". */
export async function readSplitStatus(token: string, orderId: string): Promise<SplitStatus> {
  const answer = await apiClient.payment.splitStatus(token, orderId);
  const status = { total: answer?.total, paid: answer?.paidBase, remaining: answer?.remainingBase };
  if (!Object.values(status).every(Number.isFinite)) throw new Error('The server named no amounts.');
  return status;
}

/** The status once this much is known to be paid. One that counts it already stays as it is. */
export function withPaidAtLeast(status: SplitStatus, paid: number): SplitStatus {
  const uncountedCents = toCents(paid) - toCents(status.paid);
  if (uncountedCents <= 0) return status;
  return { ...status, paid, remaining: fromCents(clampCents(toCents(status.remaining) - uncountedCents)) };
}

/** The status once the order's total has changed and its payments have not. */
export const withTotal = ({ paid }: SplitStatus, totalCents: number): SplitStatus => ({
  total: fromCents(totalCents),
  paid,
  remaining: fromCents(clampCents(totalCents - toCents(paid))),
});
