import { clampCents, fromCents, toCents } from '../../../../core/money/cents';

export const voucherCodeMinLength = 4;

/** What a voucher pays of the open amount. Euros. */
export const voucherRedeemAmount = (balance: number, openAmount: number): number =>
  fromCents(clampCents(Math.min(toCents(balance), toCents(openAmount))));

/** What is left to pay in another way. Euros. */
export const stillOpenAfterVoucher = (balance: number, openAmount: number): number =>
  fromCents(clampCents(toCents(openAmount) - toCents(voucherRedeemAmount(balance, openAmount))));
