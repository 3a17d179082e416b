import type { SplitByItemsRequest } from '../../../../core/api/payment';
import type { SplitStatus } from '../../../../service/order-state/splitStatus';

export type SplitMethod = SplitByItemsRequest['method'];

/** Half a cent: less than this is nothing. */
const splitEpsilon = 0.005;

export const isSettled = (status: SplitStatus | undefined): boolean =>
  status !== undefined && status.remaining <= splitEpsilon;

/** Nothing is open either on an order that a colleague has merged into another, or that was given away. */
export const isPaidInFull = (status: SplitStatus | undefined): boolean =>
  status !== undefined && isSettled(status) && status.paid > 0;

export const paidPercent = ({ total, paid }: SplitStatus): number =>
  total > 0 ? Math.min(100, Math.max(0, (paid / total) * 100)) : 0;
