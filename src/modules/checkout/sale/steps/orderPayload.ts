import type { OrderPayload } from '../../../../core/api/orders';
import type { ConsumptionType } from '../../../../core/money/tax';
import { discountRequestFor } from '../lines/discountDraft';
import { type Cart, discountResult } from '../lines/lineTotals';

export function buildOrderPayload(
  venueId: string,
  cart: Cart & { consumptionType: ConsumptionType },
  table?: { tableId: string; guestCount: number },
): OrderPayload {
  return {
    venueId,
    type: table ? 'DINE_IN' : 'TAKEAWAY',
    consumptionType: cart.consumptionType,
    ...table,
    items: cart.lines.map((line) => ({
      productId: line.productId,
      quantity: line.quantity,
      unitPrice: line.unitPrice,
      taxRate: line.taxRate,
      modifiers: line.modifiers.map(({ optionId, price }) => ({ optionId, price })),
      note: line.note || undefined,
      parts: line.parts?.map(({ productId }) => ({ productId })),
    })),
    discount: discountRequestFor(discountResult(cart), cart.discount),
  };
}
