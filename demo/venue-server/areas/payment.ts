/*
 * Lets venue staff settle orders, ask what is still open, and check vouchers and receipt
 * addresses. The handlers look up the order or voucher within the operator's own venue, leave the
 * booking of money to the rules modules and shape the answer. The rules count in cents, and
 * fromCents converts only on the way out.
 */
import type { ManualPaymentAnswer, SplitStatusAnswer, VoucherValidation } from '../../../src/core/api/payment';
import { fromCents } from '../../../src/core/money/cents';
import { operatorRoute } from '../http/route';
import { paidCents, priceCents, remainingCents } from '../rules/balance';
import { findOrder } from '../rules/orders';
import { findVoucher, payItems, payManually } from '../rules/payments';
import { Refusal } from '../rules/refusal';

const ORDER_PATH = '/payment/payments/order/:orderId';

export const paymentRoutes = {
  'payment.manual': operatorRoute('POST', '/payment/payments/manual', (operator, { body }) => {
    const order = findOrder(operator.venue, body.text('orderId'));
    // All fields are read before payManually starts, so a malformed one ends the request with 400
    // while nothing has been booked. Amount and tip are handed on as sent, without conversion to
    // cents here.
    payManually(operator, order, {
      amount: body.number('amount'),
      tip: body.optional('number', 'tip'),
      method: body.oneOf('method', ['CASH', 'EXTERNAL_TERMINAL', 'ROOM_CHARGE', 'VOUCHER']),
      staffId: body.optional('text', 'staffId'),
      requestKey: body.optional('text', 'requestKey'),
      hotelReservationId: body.optional('text', 'hotelReservationId'),
      guestNameVerify: body.optional('text', 'guestNameVerify'),
      voucherCode: body.optional('text', 'voucherCode'),
      managerPin: body.optional('text', 'managerPin'),
    });
    // The path has no host. It has to keep the prefix under which api.ts mounts the receipt pages.
    return { receiptPublicUrl: `/receipts/${order.receiptToken}` } satisfies ManualPaymentAnswer;
  }),

  'payment.splitStatus': operatorRoute('GET', `${ORDER_PATH}/split-status`, ({ venue }, { param }) => {
    const order = findOrder(venue, param('orderId'));
    return {
      total: fromCents(priceCents(order.items)),
      paidBase: fromCents(paidCents(venue, order)),
      remainingBase: fromCents(remainingCents(venue, order)),
    } satisfies SplitStatusAnswer;
  }),

  'payment.splitByItems': operatorRoute('POST', `${ORDER_PATH}/split-by-items`, (operator, { param, body }) => {
    // The order is looked up before the item ids and the method are read. Nothing is returned, so
    // the answer is a 204.
    payItems(operator, findOrder(operator.venue, param('orderId')), {
      itemIds: body.texts('itemIds'),
      method: body.oneOf('method', ['CASH', 'EXTERNAL_TERMINAL']),
      staffId: body.optional('text', 'staffId'),
    });
  }),

  /** Sends nothing and keeps no address. */
  'payment.emailReceipt': operatorRoute('POST', '/payment/payments/email-receipt', ({ venue }, { body }) => {
    // The result is dropped: the lookup is there only to fail for an order the venue does not
    // have.
    findOrder(venue, body.text('orderId'));
    // A missing or non-text email has already been refused by text() with VALIDATION;
    // EMAIL_INVALID is for text without an @.
    if (!body.text('email').includes('@')) throw new Refusal(400, 'EMAIL_INVALID', 'Die E-Mail-Adresse ist ungültig.');
  }),

  'vouchers.validate': operatorRoute('GET', '/payment/vouchers/validate/:code', ({ venue }, { param }) => {
    const { isValid, balanceCents } = findVoucher(venue, param('code'));
    return { isValid, balance: fromCents(balanceCents) } satisfies VoucherValidation;
  }),
};
