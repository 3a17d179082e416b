/*
 * Splits, merges and cancels orders and moves items between them, all behind an approval.
 * approvedRoute puts the check in front; then the handler reads the body, finds the orders in the
 * operator's venue, leaves the change to the rules and answers with the ids concerned.
 */
import { type Call, operatorRoute } from '../http/route';
import { requireApproval } from '../rules/access';
import { mergeOrders, moveItems, splitOrder } from '../rules/operations';
import { cancelOrder, findOrder } from '../rules/orders';
import type { Venue } from '../state';

const approvedRoute = (path: string, handle: (venue: Venue, call: Call) => object) =>
  operatorRoute('POST', path, (operator, call) => {
    // Comes before the handler, so without approval no order is looked up or changed. The PIN may
    // be missing; requireApproval decides by the operator then.
    requireApproval(operator, call.body.optional('text', 'managerPin'));
    return handle(operator.venue, call);
  });

export const operationRoutes = {
  'operations.split': approvedRoute('/pos/orders/:orderId/split', (venue, { param, body }) => {
    const splits = body.records('splits').map((split) => ({
      tableId: split.optional('text', 'tableId'),
      items: split.records('items').map((item) => ({ itemId: item.text('itemId'), quantity: item.count('quantity') })),
    }));
    return { childOrderIds: splitOrder(venue, findOrder(venue, param('orderId')), splits).map(({ id }) => id) };
  }),

  'operations.merge': approvedRoute('/pos/orders/merge', (venue, { body }) => {
    const sourceIds = body.texts('sourceOrderIds');
    // All sources and the target are looked up before the merge starts, so it never begins with
    // only some of them.
    const sources = sourceIds.map((id) => findOrder(venue, id));
    mergeOrders(venue, findOrder(venue, body.text('targetOrderId')), sources);
    return { mergedSourceIds: sourceIds };
  }),

  'operations.moveItems': approvedRoute('/pos/orders/:orderId/move-items', (venue, { param, body }) => {
    const itemIds = body.texts('itemIds');
    moveItems(venue, findOrder(venue, param('orderId')), findOrder(venue, body.text('targetOrderId')), itemIds);
    return { movedItemIds: itemIds };
  }),

  'operations.cancelOverride': approvedRoute('/pos/orders/:orderId/cancel-override', (venue, { param, body }) => {
    const order = findOrder(venue, param('orderId'));
    cancelOrder(venue, order, body.text('reason'));
    // Read after the cancellation, so the answer carries the status that it left.
    return { id: order.id, status: order.status };
  }),
};
