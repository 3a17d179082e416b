import type { OrderItem, TseSignature } from '../../../../core/api/orders';
import type { PaymentMethod } from '../../../../core/api/payment';
import { hasHttpScheme, resolveApiUrl } from '../../../../core/device/endpoints';
import type { ReceiptItem, ReceiptPrintJob, ReceiptTse } from '../../../../core/host/bridge';
import type { Translator } from '../../../../core/i18n/translator';
import { fromCents, toCents } from '../../../../core/money/cents';
import { trimmed } from '../../../../core/values';
import { halfHalfReceiptParts } from '../lines/halfHalf';
import { type Cart, discountedGross, discountedTaxBreakdown } from '../lines/lineTotals';

/** What was sold. The header and the printer are added when it is printed. */
export interface ReceiptContent
  extends Pick<
    ReceiptPrintJob,
    'orderId' | 'orderNumber' | 'items' | 'total' | 'taxBreakdown' | 'paymentMethod' | 'tse'
  > {
  discountCents: number;
}

/** From the terminal's own lines, for when the server cannot tell. */
export const receiptOfCart = (cart: Cart): Pick<ReceiptContent, 'items' | 'total' | 'taxBreakdown'> => ({
  items: cart.lines.map((line) => ({
    name: line.name,
    quantity: line.quantity,
    unitPrice: line.unitPrice,
    modifiers: line.modifiers.map(({ name, price }) => ({ name, price })),
    parts: line.parts && halfHalfReceiptParts(line.parts),
    note: line.note || undefined,
  })),
  total: fromCents(toCents(discountedGross(cart))),
  taxBreakdown: discountedTaxBreakdown(cart),
});

export const receiptItemOf = (item: OrderItem): ReceiptItem => ({
  name: item.name,
  quantity: item.quantity,
  // With modifiers and discount in it, unlike the item's list price.
  unitPrice: item.quantity > 0 ? fromCents(toCents(item.totalPrice) / item.quantity) : item.unitPrice,
  modifiers: [],
  note: item.note || undefined,
});

export const receiptTseOf = (signature: TseSignature): ReceiptTse =>
  Object.fromEntries(
    Object.entries({
      transactionNumber: signature.fiskalyTxId,
      serialNumber: signature.serialNumber,
      signatureCounter: signature.signatureCounter,
      signatureValue: signature.signatureValue,
      startTime: signature.startTime,
      endTime: signature.endTime,
    }).filter(([, value]) => value !== undefined && value !== null),
  );

const METHOD_KEYS = { CASH: 'cash', EXTERNAL_TERMINAL: 'card', ROOM_CHARGE: 'room', VOUCHER: 'voucher' } as const;

export const paymentMethodLabel = (t: Translator, method: PaymentMethod): string =>
  t(`suite.kasse.method.${METHOD_KEYS[method]}`);

/** The server may name the guest's receipt by its path alone. */
export function absoluteReceiptUrl(text?: string | null): string | undefined {
  const address = trimmed(text);
  if (!address || hasHttpScheme(address)) return address;
  return `${resolveApiUrl()}${address.startsWith('/') ? '' : '/'}${address}`;
}
