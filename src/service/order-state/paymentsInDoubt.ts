// A payment that got no answer, or a 5xx, may have been recorded or not. Until that is known its order stands
// still: nothing else is paid on it, no reading ends it, and its items stay where they are.

import { create } from 'zustand';
import type { ManualPaymentRequest, SplitByItemsRequest } from '../../core/api/payment';
import { toCents } from '../../core/money/cents';
import { onOperatorLogout } from '../../core/session/sessionStore';
import type { SplitStatus } from './splitStatus';

// What stands behind a gateway that has given up may still be at work for a while.
const SERVER_AT_WORK_MS = 10_000;

/** The server works the amount out from the items; here it is only shown. */
export interface ItemsPayment extends SplitByItemsRequest {
  orderId: string;
  amount: number;
  tip?: undefined;
}

export type Payment = ManualPaymentRequest | ItemsPayment;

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

/** By order. */
export const usePaymentsInDoubt = create<Record<string, PaymentInDoubt>>(() => ({}));

export const usePaymentInDoubt = (orderId: string | null): PaymentInDoubt | undefined =>
  usePaymentsInDoubt((doubts) => (orderId ? doubts[orderId] : undefined));

export const paymentInDoubt = (orderId: string | null): PaymentInDoubt | undefined =>
  orderId ? usePaymentsInDoubt.getState()[orderId] : undefined;

export const keepInDoubt = (doubt: PaymentInDoubt): void =>
  usePaymentsInDoubt.setState({ [doubt.payment.orderId]: doubt });

export function endDoubt(orderId: string): void {
  if (paymentInDoubt(orderId)) usePaymentsInDoubt.setState(({ [orderId]: _ended, ...others }) => others, true);
}

/** So that a server which keeps failing does not lock the order. A request without an answer may yet arrive. */
export function endDoubtIfNothingPaid(orderId: string, status: SplitStatus, readingBeganAt: number): void {
  const doubt = paymentInDoubt(orderId);
  if (!doubt || doubt.serverFailedAt === null || readingBeganAt - doubt.serverFailedAt < SERVER_AT_WORK_MS) return;
  if (toCents(status.paid) <= toCents(doubt.before.paid)) endDoubt(orderId);
}

onOperatorLogout(() => usePaymentsInDoubt.setState({}, true));
