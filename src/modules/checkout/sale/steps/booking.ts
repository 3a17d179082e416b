import { apiClient } from '../../../../core/api/client';
import { ApiError, isRefusal } from '../../../../core/api/errors';
import type { OrderDetails } from '../../../../core/api/orders';
import type { SplitStatusAnswer } from '../../../../core/api/payment';
import { toCents } from '../../../../core/money/cents';
import { wait } from '../../../../core/polling';
import { useSessionStore } from '../../../../core/session/sessionStore';
import { setFireRetry } from '../../../../service/order-state/kitchenDebts';
import { useLineStore } from '../lines/lineStore';
import type { CheckoutLine } from '../lines/lines';
import { type Cart, discountAmount } from '../lines/lineTotals';
import { haveLinesArrived, type OpenOrder, unreadOrder, withBookedCart, withReading } from './openOrder';
import { buildOrderPayload } from './orderPayload';
import { currentOrder, getSale, giveTableOrder, setSale, updateOrder } from './saleStore';
import type { Till } from './step';

// A request that we gave up waiting for may still be on its way through a slow server.
const LATE_ARRIVAL_MS = 2000;

/** A booking that got no answer. Bookings carry no request key: only the order can tell whether it arrived. */
interface BookingInDoubt {
  cart: Cart;
  /** Null when it was to open the table's order. */
  orderId: string | null;
  tableId: string | undefined;
  itemIdsBefore: string[];
  /** Booked earlier and not yet read back: their items are new to us as well. */
  linesBefore: CheckoutLine[];
  isForKitchen: boolean;
  readNotBefore: number;
}

let lastDoubt: BookingInDoubt | null = null;

/** It matters as long as one of its lines could be booked a second time. */
export function bookingInDoubt(): BookingInDoubt | null {
  const { lines } = useLineStore.getState();
  return lastDoubt?.cart.lines.some((sent) => lines.some(({ id }) => id === sent.id)) ? lastDoubt : null;
}

/** Books the lines on the current order, or on a new one. Answers that order; null when there is nothing at all. */
export async function bookLines(till: Till, { isForKitchen = false } = {}): Promise<OpenOrder | null> {
  const table = getSale().currentTable;
  await settleDoubt(till);
  await learnItems(till);
  // The module was closed during these reads: the lines wait for whatever the waiter does next.
  if (getSale().currentTable?.id !== table?.id) return null;

  const order = currentOrder(getSale());
  const cart = useLineStore.getState();
  if (cart.lines.length === 0) return order;

  const guestCount = useSessionStore.getState().partySize;
  const payload = buildOrderPayload(till.venueId, cart, table ? { tableId: table.id, guestCount } : undefined);
  let booked: OpenOrder;
  try {
    if (order) {
      const { tableId: _tableId, guestCount: _guestCount, ...items } = payload;
      await apiClient.orders.addItems(till.token, order.id, items);
      booked = withBookedCart(order, cart);
    } else {
      const created = await apiClient.orders.create(till.token, payload);
      if (!created?.id) throw new Error('The server named no order.');
      booked = withBookedCart({ ...unreadOrder(created.id), knownItemIds: [] }, cart);
    }
  } catch (error) {
    if (!isRefusal(error) && (order || table)) {
      lastDoubt = {
        cart,
        orderId: order?.id ?? null,
        tableId: table?.id,
        itemIdsBefore: order?.knownItemIds ?? [],
        linesBefore: order?.bookedItems.flatMap((item) => item.line ?? []) ?? [],
        isForKitchen,
        readNotBefore: error instanceof ApiError && error.code === 'TIMEOUT' ? Date.now() + LATE_ARRIVAL_MS : 0,
      };
    }
    throw error;
  }

  lastDoubt = null;
  useLineStore.getState().removeSent(cart);
  if (order) updateOrder(order.id, () => booked);
  else if (table) giveTableOrder(table.id, booked);
  else if (useSessionStore.getState().accessToken === till.token) setSale({ counterOrder: booked });
  if (table) till.refreshTables();
  return booked;
}

/** Every reading of an order passes here, so that lines in doubt never count beside their own items. */
export function takeReading(orderId: string, details: OrderDetails, status?: SplitStatusAnswer | null): void {
  updateOrder(orderId, (order) => withReading(order, details, status));

  const doubt = lastDoubt;
  const { currentTable } = getSale();
  const tableOrderId = currentTable?.id === doubt?.tableId ? currentTable?.order?.id : undefined;
  if (!doubt || orderId !== (doubt.orderId ?? tableOrderId)) return;
  const newItems = details.items.filter((item) => !doubt.itemIdsBefore.includes(item.id));
  if (!haveLinesArrived([...doubt.linesBefore, ...doubt.cart.lines], newItems)) return;

  lastDoubt = null;
  useLineStore.getState().removeSent(doubt.cart);
  const granted = toCents(discountAmount(doubt.cart));
  updateOrder(orderId, (order) => ({ ...order, discountCents: order.discountCents + granted }));
  if (doubt.isForKitchen) setFireRetry(orderId, true);
}

async function settleDoubt({ token, venueId }: Till): Promise<void> {
  const doubt = bookingInDoubt();
  if (!doubt) return;
  if (doubt.readNotBefore > Date.now()) await wait(doubt.readNotBefore - Date.now());

  if (!doubt.orderId && doubt.tableId) {
    const opened = (await apiClient.orders.active(token, venueId)).find(({ tableId }) => tableId === doubt.tableId);
    if (!opened) return;
    doubt.orderId = opened.id;
    giveTableOrder(doubt.tableId, unreadOrder(opened.id));
  }
  if (doubt.orderId) takeReading(doubt.orderId, await apiClient.orders.details(token, doubt.orderId));
}

/** Should the answer get lost, the new items must be told from those that were there before. */
async function learnItems({ token }: Till): Promise<void> {
  const order = currentOrder(getSale());
  if (!order || order.knownItemIds || useLineStore.getState().lines.length === 0) return;
  takeReading(order.id, await apiClient.orders.details(token, order.id));
}
