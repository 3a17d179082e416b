/*
 * Drives the voucher dialog through its field and buttons, with spies in place of the voucher
 * check and the payment. A shared helper renders it with 12.50 open, enters a code and asks for
 * the check, so each test starts from there. The cases range from refused codes and partial
 * balances to redemptions that are refused or whose outcome is unknown.
 */
import { screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { apiClient } from '../../../../core/api/client';
import { ApiError } from '../../../../core/api/errors';
import type { VoucherValidation } from '../../../../core/api/payment';
import { button, doubleTap, field, fill, press, settle, textOf } from '../../../../testing/controls';
import { renderScreen } from '../../../../testing/renderScreen';
import { forgetPaymentAttempts } from '../../sale/steps/paymentAttempts';
import { VoucherPayDialog } from './VoucherPayDialog';

const CODE = 'Voucher-Code';

// The tests share one order, and a payment left in doubt by one would otherwise lock the dialog of
// the next.
afterEach(() => forgetPaymentAttempts('order'));

/**
 * The check is answered by the function passed in, which may also fail or hold its answer back.
 * Payments succeed unless a test replaces that behaviour afterwards.
 */
async function check(code: string, answer: () => Promise<VoucherValidation>) {
  const validate = vi.spyOn(apiClient.vouchers, 'validate').mockImplementation(answer);
  const manual = vi.spyOn(apiClient.payment, 'manual').mockResolvedValue({ receiptPublicUrl: '/receipt' });
  const callbacks = { onCancel: vi.fn(), onRedeemed: vi.fn(), onBusyChange: vi.fn() };
  // Derives paid and remaining from the open amount, so the status still adds up to 12.50 after a
  // rerender.
  const dialog = (openAmount: number) => (
    <VoucherPayDialog
      token="token"
      orderId="order"
      staffId="anna"
      openAmount={openAmount}
      status={{ total: 12.5, paid: 12.5 - openAmount, remaining: openAmount }}
      {...callbacks}
    />
  );
  const { rerender } = renderScreen(dialog(12.5));
  fill(CODE, code);
  await press('Pruefen');
  return { validate, manual, ...callbacks, setOpenAmount: (amount: number) => rerender(dialog(amount)) };
}

const worth = (balance: number) => async () => ({ isValid: true, balance });
const failing = (status: number) => () => Promise.reject(new ApiError('NO', 'no', status));

it.each([
  [' ABC ', worth(20), 'Voucher-Code zu kurz'],
  ['ABCD', async () => ({ isValid: false, balance: 20 }), 'Voucher ungueltig'],
  ['ABCD', failing(404), 'Voucher nicht gefunden'],
  ['ABCD', failing(500), 'Validierung fehlgeschlagen'],
  ['ABCD', async () => undefined as unknown as VoucherValidation, 'Validierung fehlgeschlagen'],
  ['ABCD', async () => ({ isValid: true }) as VoucherValidation, 'Validierung fehlgeschlagen'],
])('refuses "%s" (case %#) and forgets that when the code is edited', async (code, answer, error) => {
  await check(code, answer);
  expect(textOf('alert')).toBe(error);
  fill(CODE, 'OTHER');
  expect(screen.queryByRole('alert')).toBeNull();
});

// The lesser of balance and open amount is redeemed: 20 gives 12.50, and 5 gives 5. With -3 there
// is nothing to redeem, so no payment goes out.
it.each([
  [20, 'Guthaben: 20,00 €Deckt die Rechnung komplett.', [12.5]],
  [5, 'Guthaben: 5,00 €Voucher deckt nur teilweise. Noch offen: 7,50 €', [5]],
  [-3, 'Guthaben: -3,00 €Voucher deckt nur teilweise. Noch offen: 12,50 €', []],
])('a balance of %s € says "%s" and redeems %o', async (balance, text, amounts) => {
  const { manual } = await check('GIFT', worth(balance));
  expect(textOf('status')).toBe(text);
  // Two quick taps must lead to one payment at most.
  await doubleTap(button('Einloesen'));
  expect(manual.mock.calls.map(([, { amount }]) => amount)).toEqual(amounts);
});

it('drops the balance of a code that has been edited meanwhile', async () => {
  // Takes hold of the resolver, so that the answer can arrive after the edit.
  let answer = (_validation: VoucherValidation) => {};
  await check('GIFT', () => new Promise((resolve) => (answer = resolve)));
  fill(CODE, 'GIFT-2');
  answer({ isValid: true, balance: 20 });
  await settle();
  expect(screen.queryByRole('status')).toBeNull();
  expect(button('Pruefen').disabled).toBe(false);
});

it.each([
  ['no answer', new TypeError('Failed to fetch'), 'Voucher konnte nicht eingeloest werden'],
  ['a 502', new ApiError('HTTP_ERROR', 'Bad Gateway', 502), 'Bad Gateway'],
])('repeats a redemption that got %s exactly, although the open amount has fallen', async (_name, failure, text) => {
  const { manual, onRedeemed, onBusyChange, setOpenAmount } = await check(' GIFT/1 ', worth(20));
  manual.mockRejectedValueOnce(failure);
  await press('Einloesen');
  expect(textOf('alert')).toBe(text);
  expect(field(CODE).disabled).toBe(true);

  // Acts as if the first attempt had been booked after all. The repetition must send 12.50
  // nevertheless.
  setOpenAmount(0);
  await press('Einloesen');
  const [first, second] = manual.mock.calls.map(([, request]) => request);
  expect(first).toMatchObject({ amount: 12.5, method: 'VOUCHER', voucherCode: 'GIFT/1', staffId: 'anna' });
  // Compares the whole request, so no part of it may be made anew for the repetition.
  expect(second).toEqual(first);
  expect(onRedeemed.mock.calls).toEqual([[12.5, { receiptPublicUrl: '/receipt' }]]);
  // One pair of true and false for each attempt.
  expect(onBusyChange.mock.calls.flat()).toEqual([true, false, true, false]);
});

it('ends a redemption in doubt with the server’s own refusal', async () => {
  const { manual } = await check('GIFT', worth(20));
  manual.mockRejectedValueOnce(new TypeError('Failed to fetch'));
  // The same kind of refusal on a first attempt would get the dialog's general text; here it
  // answers a repetition, so its own message is shown.
  manual.mockRejectedValueOnce(new ApiError('ORDER_NOT_OPEN', 'Schon bezahlt', 409));
  await press('Einloesen');
  await press('Einloesen');
  expect(textOf('alert')).toBe('Schon bezahlt');
});

it('keeps the balance and frees the code after a refusal', async () => {
  const { manual, onRedeemed } = await check('GIFT', worth(20));
  // A 403 on the first attempt settles the matter: nothing is in doubt, so the field is free again
  // and the balance still allows another try.
  manual.mockImplementation(failing(403));
  await press('Einloesen');
  expect(onRedeemed).not.toHaveBeenCalled();
  expect(textOf('alert')).toBe('Voucher konnte nicht eingeloest werden');
  expect([field(CODE).disabled, button('Einloesen').disabled]).toEqual([false, false]);
});
