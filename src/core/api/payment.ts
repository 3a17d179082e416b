/*
 * Records payments, sends receipts by e-mail, tells how much of an order is paid and validates
 * vouchers. `manual` takes an amount, `splitByItems` takes the items to be paid instead, and
 * `splitStatus` reports what remains.
 */
import { get, path, post } from './calls';
import type { Approval } from './orders';

export type PaymentMethod = 'CASH' | 'EXTERNAL_TERMINAL' | 'ROOM_CHARGE' | 'VOUCHER';

export interface ManualPaymentRequest extends Approval {
  orderId: string;
  /** Without the tip. */
  amount: number;
  tip?: number;
  method: PaymentMethod;
  staffId?: string;
  /** The server records one payment for each key, however often it is sent. */
  requestKey: string;
  /**
   * Nothing in the type ties this field and the next two to a `method`, so the compiler does not
   * notice when one that the method needs is left out.
   */
  hotelReservationId?: string;
  guestNameVerify?: string;
  voucherCode?: string;
}

export interface ManualPaymentAnswer {
  receiptPublicUrl?: string | null;
}

/** Euros, without tips. */
export interface SplitStatusAnswer {
  total: number;
  paidBase: number;
  remainingBase: number;
}

/**
 * Has no `requestKey`, so what is said there about repeated sending does not extend to this
 * request. It also accepts fewer methods than a manual payment.
 */
export interface SplitByItemsRequest {
  itemIds: string[];
  method: 'CASH' | 'EXTERNAL_TERMINAL';
  staffId?: string;
}

export interface VoucherValidation {
  isValid: boolean;
  balance: number;
}

export const payment = {
  // The answer can be undefined, because an empty body gives no result; the receipt's address
  // needs optional access.
  manual: (token: string, request: ManualPaymentRequest) =>
    post<ManualPaymentAnswer | undefined>('/payment/payments/manual', request, token),
  emailReceipt: (token: string, request: { orderId: string; email: string }) =>
    post('/payment/payments/email-receipt', request, token),
  splitStatus: (token: string, orderId: string) =>
    get<SplitStatusAnswer>(path`/payment/payments/order/${orderId}/split-status`, token),
  splitByItems: (token: string, orderId: string, request: SplitByItemsRequest) =>
    post(path`/payment/payments/order/${orderId}/split-by-items`, request, token),
};

export const vouchers = {
  validate: (token: string, code: string) => get<VoucherValidation>(path`/payment/vouchers/validate/${code}`, token),
};
