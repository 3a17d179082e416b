/*
 * Turns the lines of a booking into priced order items that wait as PENDING. Each line's product,
 * parts and options are looked up in the menu, and an unknown one stops the whole booking. A
 * discount is taken off the items' own totals, so later sums, splits and payments need to know
 * nothing about it.
 */
import type { OrderPayloadItem } from '../../../src/core/api/orders';
import { allocateLargestRemainder, roundRate, sum, toCents } from '../../../src/core/money/cents';
import { applyDiscountCents, DiscountError, type DiscountSpecCents } from '../../../src/core/money/discount';
import type { Item, Menu } from '../state';
import { byId, Refusal } from './refusal';
import { newId } from './secrets';

const PART_SIGNS: Record<number, string> = { 2: '½', 3: '⅓', 4: '¼' };

/** The items of one booking. Its discount covers these alone, never what was booked before. */
export function priceItems(menu: Menu, lines: OrderPayloadItem[], discount?: DiscountSpecCents): Item[] {
  if (lines.length === 0) throw new Refusal(400, 'ORDER_EMPTY', 'Die Bestellung enthält keine Artikel.');
  const items = lines.map((line) => priceItem(menu, line));
  if (discount) spreadDiscount(items, discount);
  return items;
}

function priceItem(menu: Menu, line: OrderPayloadItem): Item {
  const product = byId(menu.products, line.productId, 'Produkt');
  const parts = (line.parts ?? []).map(({ productId }) => byId(menu.products, productId, 'Produkt'));
  // Includes the options of every part, so an extra that only one half offers can be chosen too.
  const options = [product, ...parts].flatMap((part) => part.modifierGroups ?? []).flatMap((group) => group.options);
  // Three parts are named with ⅓ each, five fall back to 1/5. With fewer than two parts the sign
  // goes unused and the product's own name stands.
  const sign = PART_SIGNS[parts.length] ?? `1/${parts.length}`;
  const unitCents = toCents(line.unitPrice);
  // Modifiers count per piece: 1200 with an extra of 150, ordered twice, makes 2700. A modifier
  // may lower the price as long as the total does not fall below 0.
  const totalCents = (unitCents + sum(line.modifiers.map(({ price }) => toCents(price)))) * line.quantity;
  if (totalCents < 0) throw new Refusal(400, 'PRICE_NEGATIVE', 'Der Preis darf nicht negativ sein.');
  return {
    id: newId('item'),
    productId: product.id,
    name: parts.length > 1 ? parts.map(({ name }) => `${sign} ${name}`).join(' / ') : product.name,
    quantity: line.quantity,
    unitCents,
    totalCents,
    taxRate: roundRate(line.taxRate),
    modifiers: line.modifiers.map(({ optionId }) => byId(options, optionId, 'Option').name),
    note: line.note,
    status: 'PENDING',
  };
}

/** First over the VAT rates, highest first as the terminal does it, then over each rate's items. */
function spreadDiscount(items: Item[], discount: DiscountSpecCents): void {
  // A separate list, so that sorting it leaves the items in the sequence in which they were
  // booked.
  const rows = items.map((item) => ({ rate: item.taxRate, grossCents: item.totalCents }));
  rows.sort((a, b) => b.rate - a.rate);
  try {
    for (const { rate, discountCents } of applyDiscountCents(rows, discount).byRate) {
      const atRate = items.filter((item) => item.taxRate === rate);
      const weightsCents = atRate.map((item) => item.totalCents);
      // Shares are whole cents that add up to the discount: 100 over items of 1000 and 500 gives
      // 67 and 33, leaving 933 and 467. Rounding each share by itself could lose or add a cent.
      const sharesCents = allocateLargestRemainder(weightsCents, discountCents);
      for (const [index, item] of atRate.entries()) item.totalCents -= sharesCents[index] ?? 0;
    }
  } catch (failure) {
    // A discount that the money code rejects becomes a refusal with the same code and message;
    // other errors pass through unchanged.
    throw failure instanceof DiscountError ? new Refusal(400, failure.code, failure.message) : failure;
  }
}
