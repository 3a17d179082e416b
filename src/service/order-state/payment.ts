import type { ManualPaymentRequest, SplitByItemsRequest } from '../../core/api/payment';
import type { SplitStatus } from './splitStatus';

/** The server works the amount out from the items; here it is only shown. */
export interface ItemsPayment extends SplitByItemsRequest {
  orderId: string;
  amount: number;
  tip?: undefined;
}

export type Payment = ManualPaymentRequest | ItemsPayment;

/**
 * A payment that got no answer, or a 5xx: it may have been recorded or not. Until that is known its order stands
 * still: nothing else is paid on it, no reading ends it, and its items stay where they are.
 */
export interface PaymentInDoubt {
  /** As it was sent, and as it is repeated. */
  payment: Payment;
  /** The order's status before it was first sent. */
  before: SplitStatus;
  /** When its last sending was answered 5xx; null while that has no answer. */
  serverFailedAt: number | null;
  /** The way back to the order: once that is paid, the floor plan shows its table as free. */
  table: { id: string; name: string } | null;
}
