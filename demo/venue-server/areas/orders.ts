/*
 * Takes orders from the terminal, adds to, changes and fires them, and answers with them in the
 * terminal's form. Requests pass from readLine and readDiscount through readItems to priceItems,
 * which makes the items that an order holds. On the way out itemOf and summaryOf turn the cents of
 * the books into amounts. New items take the same path whether the order is new or already open,
 * including the PIN for a discount and the automatic firing.
 */
import type { ActiveOrder, OrderDetails, OrderItem, OrderPayloadItem } from '../../../src/core/api/orders';
import { fromCents } from '../../../src/core/money/cents';
import type { DiscountSpecCents } from '../../../src/core/money/discount';
import type { Fields } from '../http/fields';
import { operatorRoute } from '../http/route';
import { requireApproval, requireManagerPin } from '../rules/access';
import { isLive, priceCents } from '../rules/balance';
import { cancelItem, createOrder, findOrder, fireOrder, requireOpen } from '../rules/orders';
import { priceItems } from '../rules/pricing';
import { byId } from '../rules/refusal';
import { signatureOf } from '../rules/signature';
import { tableOf } from '../rules/tables';
import type { Item, Order, Venue } from '../state';

const readLine = (line: Fields): OrderPayloadItem => ({
  productId: line.text('productId'),
  quantity: line.count('quantity'),
  unitPrice: line.number('unitPrice'),
  taxRate: line.number('taxRate'),
  modifiers: line.records('modifiers').map((one) => ({ optionId: one.text('optionId'), price: one.number('price') })),
  note: line.optional('text', 'note'),
  parts: line.optional('records', 'parts')?.map((part) => ({ productId: part.text('productId') })),
});

/**
 * Reads only the value that belongs to the type: of { type: 'PERCENT', percent: 10, amountCents:
 * 500 } the amountCents is ignored. FIXED and TARGET are given in cents, unlike the prices in
 * readLine.
 */
function readDiscount(discount: Fields): DiscountSpecCents {
  const type = discount.oneOf('type', ['FIXED', 'PERCENT', 'TARGET']);
  if (type === 'FIXED') return { type, amountCents: discount.number('amountCents') };
  if (type === 'PERCENT') return { type, percent: discount.number('percent') };
  return { type, targetGrossCents: discount.number('targetGrossCents') };
}

/** A discount needs a manager's PIN, whoever is signed in. */
function readItems(venue: Venue, body: Fields): Item[] {
  const discount = body.optional('record', 'discount');
  // The check comes before the pricing. The PIN is part of the discount itself, and readDiscount
  // does not pass it on.
  if (discount) requireManagerPin(venue, discount.optional('text', 'managerPin'));
  return priceItems(venue.menu, body.records('items').map(readLine), discount && readDiscount(discount));
}

const itemOf = ({ id, name, quantity, totalCents, unitCents, status, note, taxRate, paidPaymentId }: Item) =>
  ({
    id,
    name,
    quantity,
    totalPrice: fromCents(totalCents),
    unitPrice: fromCents(unitCents),
    status,
    note,
    taxRate,
    paidPaymentId,
  }) satisfies OrderItem;

/**
 * Lists only the live items, while orders.details sends all of them. The total is computed from
 * the full list in both.
 */
const summaryOf = ({ id, orderNumber, tableId, items }: Order) =>
  ({
    id,
    orderNumber,
    tableId,
    totalGross: fromCents(priceCents(items)),
    items: items.filter(isLive).map(itemOf),
  }) satisfies ActiveOrder;

export const orderRoutes = {
  'orders.create': operatorRoute('POST', '/pos/orders', ({ venue, staff }, { body }) => {
    // The items are read and priced before createOrder is called, so a refused PIN or an
    // unreadable line leaves no order behind.
    const order = createOrder(venue, {
      type: body.oneOf('type', ['DINE_IN', 'TAKEAWAY']),
      tableId: body.optional('text', 'tableId'),
      guestCount: body.optional('count', 'guestCount'),
      items: readItems(venue, body),
      openedByStaffId: staff.id,
    });
    // Fires before the summary is made, so the answer shows the items as firing left them.
    if (venue.kitchen.autoFire) fireOrder(venue, order);
    return summaryOf(order);
  }),

  // Before `details`, which would take "active" for an id.
  'orders.active': operatorRoute('GET', '/pos/orders/active', ({ venue }) =>
    venue.books.orders.filter(({ status }) => status === 'OPEN').map(summaryOf),
  ),

  'orders.details': operatorRoute('GET', '/pos/orders/:orderId', ({ venue }, { param }) => {
    // Finds the order whatever its status, unlike the list of active ones.
    const order = findOrder(venue, param('orderId'));
    const table = tableOf(venue, order);
    return {
      orderNumber: order.orderNumber,
      totalGross: fromCents(priceCents(order.items)),
      items: order.items.map(itemOf),
      table: table && { qrCodeToken: table.qrCodeToken },
      tseSignature: signatureOf(venue, order),
      guestCount: order.guestCount,
      note: order.note,
    } satisfies OrderDetails;
  }),

  'orders.addItems': operatorRoute('POST', '/pos/orders/:orderId/items', ({ venue }, { param, body }) => {
    const order = findOrder(venue, param('orderId'));
    requireOpen(order);
    // readItems finishes before the push, so a refusal adds none of the items.
    order.items.push(...readItems(venue, body));
    // Fires the whole order, not just the items added.
    if (venue.kitchen.autoFire) fireOrder(venue, order);
  }),

  'orders.updateDetails': operatorRoute('PATCH', '/pos/orders/:orderId/details', ({ venue }, { param, body }) => {
    const order = findOrder(venue, param('orderId'));
    // A field missing from the body keeps its value; one that is present but empty clears it. The
    // note is read before the guest count is written, so a note that cannot be read leaves both as
    // they were.
    const note = body.has('note') ? body.optional('text', 'note') : order.note;
    if (body.has('guestCount')) order.guestCount = body.optional('count', 'guestCount');
    order.note = note;
  }),

  'orders.fire': operatorRoute('POST', '/pos/orders/:orderId/fire', ({ venue }, { param }) =>
    fireOrder(venue, findOrder(venue, param('orderId'))),
  ),

  'orders.removeItem': operatorRoute('DELETE', '/pos/orders/:orderId/items/:itemId', ({ venue }, { param, body }) =>
    cancelItem(venue, findOrder(venue, param('orderId')), param('itemId'), body.optional('text', 'reason')),
  ),

  'orders.transfer': operatorRoute('POST', '/pos/orders/:orderId/transfer', (operator, { param, body }) => {
    const order = findOrder(operator.venue, param('orderId'));
    requireOpen(order);
    requireApproval(operator, body.optional('text', 'managerPin'));
    // The colleague is looked up among the venue's staff, and only then is the order changed. It
    // changes who serves; openedByStaffId is not touched here.
    order.servingStaffId = byId(operator.venue.staff, body.text('toStaffId'), 'Mitarbeiter').id;
  }),
};
