/*
 * Takes payments for an order, by amount or by items at the terminal, or directly from elsewhere
 * such as the guest's page. Each way checks that the order is open and the amount fits the
 * remainder, and the terminal's ways also check the operator's right to cash. All end in record,
 * which enters the payment in the books and lets the balance rules close the order. Tips are kept
 * beside the amount and do not reduce what is owed.
 */
import type { ManualPaymentRequest, SplitByItemsRequest } from '../../../src/core/api/payment';
import { formatMoney, fromCents, toCents } from '../../../src/core/money/cents';
import type { Order, Payment, Venue, Voucher } from '../state';
import { type Operator, requireCashingRight } from './access';
import { closeWhenPaid, priceCents, remainingCents } from './balance';
import { pickOpenItems, requireOpen } from './orders';
import { found, Refusal } from './refusal';
import { newId } from './secrets';

type NewPayment = Omit<Payment, 'id' | 'orderId'>;

type PaymentRequest = Omit<ManualPaymentRequest, 'orderId' | 'requestKey'> & { requestKey?: string };

export function findVoucher(venue: Venue, code: string | undefined): Voucher {
  // Input is trimmed and put in upper case, so " ab12 " finds AB12. Stored codes must be in upper
  // case to be found.
  const voucher = venue.books.vouchers.find((candidate) => candidate.code === code?.trim().toUpperCase());
  return found(voucher, 'Gutschein');
}

/** Nothing here waits, so two sends of one request key can never both be recorded. */
export function payManually(operator: Operator, order: Order, request: PaymentRequest): Payment {
  const { venue } = operator;
  const { method, staffId, requestKey, voucherCode, hotelReservationId } = request;
  // The request keeps its own order id because a merge rewrites the payment's orderId. A repeat is
  // then still recognised by the order it was first sent for.
  const payment: NewPayment = {
    amountCents: toCents(request.amount),
    tipCents: toCents(request.tip ?? 0),
    method,
    staffId,
    request: requestKey ? { key: requestKey, orderId: order.id } : undefined,
    voucherCode,
    hotelReservationId,
  };
  // Comes before requireOpen: the first send may have paid the order in full, and its repeat
  // should get that payment back, not a refusal.
  const earlier = findEarlier(venue, payment);
  if (earlier) return earlier;

  requireOpen(order);
  requireCashingRight(operator, order, request.managerPin);
  requirePayable(venue, order, payment);
  if (method === 'ROOM_CHARGE') requireGuestOfStay(venue, request);
  // Redeeming lowers the voucher's balance, so it comes after every other check; a later refusal
  // would leave the voucher charged without a payment.
  if (method === 'VOUCHER') redeem(findVoucher(venue, voucherCode), payment.amountCents);
  return record(venue, order, payment);
}

export function payItems(operator: Operator, order: Order, { itemIds, method, staffId }: SplitByItemsRequest): Payment {
  requireOpen(order);
  // This request carries no manager PIN, so an operator without the right to cash is refused
  // outright.
  requireCashingRight(operator, order, undefined);
  const items = pickOpenItems(order, itemIds);
  const amountCents = priceCents(items);
  // Payments by amount may already cover part of these items. Two items of 1500 with 2000 paid
  // leave 1000, so neither can be paid singly any more.
  requireWithinRemaining(operator.venue, order, amountCents);
  const payment = record(operator.venue, order, { amountCents, tipCents: 0, method, staffId });
  // While the order stays open, this mark is what keeps the items from being paid again or
  // cancelled. If record has just closed the order, they already carry this same id.
  for (const item of items) item.paidPaymentId = payment.id;
  return payment;
}

/** A payment that does not come through this terminal: the guest's, or a colleague's. */
export function payDirectly(venue: Venue, order: Order, amountCents: number, method: Payment['method']): Payment {
  // Neither a right to cash nor a request key is checked here, so guarding against a double send
  // is up to the caller, as the guest's page does with its offer.
  const payment = { amountCents, tipCents: 0, method };
  requireOpen(order);
  requirePayable(venue, order, payment);
  return record(venue, order, payment);
}

function findEarlier(venue: Venue, { request, amountCents, tipCents, method }: NewPayment): Payment | undefined {
  // Searches all payments of the venue, so a key that was used for another order is noticed.
  // Without a key, each send counts as a new payment.
  const earlier = request && venue.books.payments.find((payment) => payment.request?.key === request.key);
  if (!earlier) return undefined;
  const isSame =
    earlier.request?.orderId === request.orderId &&
    earlier.amountCents === amountCents &&
    earlier.tipCents === tipCents &&
    earlier.method === method;
  if (isSame) return earlier;
  throw new Refusal(409, 'REQUEST_KEY_REUSED', 'Diese Zahlungskennung gehört bereits zu einer anderen Zahlung.');
}

function requirePayable(venue: Venue, order: Order, { amountCents, tipCents }: NewPayment): void {
  if (amountCents <= 0 || tipCents < 0) throw new Refusal(400, 'PAYMENT_AMOUNT_INVALID', 'Der Betrag ist ungültig.');
  requireWithinRemaining(venue, order, amountCents);
}

function requireWithinRemaining(venue: Venue, order: Order, amountCents: number): void {
  const openCents = remainingCents(venue, order);
  if (amountCents <= openCents) return;
  const message = `Der Betrag übersteigt den offenen Rest von ${formatMoney(fromCents(openCents))}.`;
  throw new Refusal(409, 'PAYMENT_EXCEEDS_REMAINING', message);
}

/** The whole name or the surname, in any case. */
function requireGuestOfStay(venue: Venue, { hotelReservationId, guestNameVerify = '' }: PaymentRequest): void {
  const stay = venue.stays.find(({ id, status }) => id === hotelReservationId && status === 'CHECKED_IN');
  if (!stay) throw new Refusal(422, 'STAY_NOT_CHECKED_IN', 'Der Gast ist nicht eingecheckt.');
  // The leading spaces make the match begin at a word: for "Max Muster", both "muster" and "max
  // muster" pass, but "uster" does not.
  if (!` ${stay.guestName.toLowerCase()}`.endsWith(` ${guestNameVerify.trim().toLowerCase()}`)) {
    throw new Refusal(422, 'GUEST_NAME_MISMATCH', 'Der Gastname passt nicht zu diesem Zimmer.');
  }
}

function redeem(voucher: Voucher, amountCents: number): void {
  if (!voucher.isValid) throw new Refusal(422, 'VOUCHER_INVALID', 'Der Gutschein ist nicht gültig.');
  if (voucher.balanceCents < amountCents) {
    throw new Refusal(422, 'VOUCHER_BALANCE_TOO_LOW', 'Das Guthaben des Gutscheins reicht nicht aus.');
  }
  voucher.balanceCents -= amountCents;
}

function record(venue: Venue, order: Order, fields: NewPayment): Payment {
  const payment = { ...fields, id: newId('payment'), orderId: order.id };
  // Must come before closeWhenPaid, which reads the paid sum and the last payment from the books.
  venue.books.payments.push(payment);
  closeWhenPaid(venue, order);
  return payment;
}
