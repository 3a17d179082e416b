import type { SplitByItemsRequest, SplitStatusAnswer } from '../../../../core/api/payment';

export type SplitMethod = SplitByItemsRequest['method'];

/** Euros, without tips. */
export interface SplitStatus {
  total: number;
  paid: number;
  remaining: number;
}

/** Half a cent: less than this is nothing. */
const splitEpsilon = 0.005;

export const toSplitStatus = ({ total, paidBase, remainingBase }: SplitStatusAnswer): SplitStatus => ({
  total,
  paid: paidBase,
  remaining: remainingBase,
});

export const isSettled = (status: SplitStatus | undefined): boolean =>
  status !== undefined && status.remaining <= splitEpsilon;

export const paidPercent = ({ total, paid }: SplitStatus): number =>
  total > 0 ? Math.min(100, Math.max(0, (paid / total) * 100)) : 0;
