import { apiClient } from '../../../../core/api/client';
import { ApiError, isRefusal } from '../../../../core/api/errors';
import type { OrderDetails } from '../../../../core/api/orders';
import { toCents } from '../../../../core/money/cents';
import { wait } from '../../../../core/polling';
import { onOperatorLogout, useSessionStore } from '../../../../core/session/sessionStore';
import { setFireRetry, watchOrder } from '../../../../service/order-state/kitchenDebts';
import { readDetails } from '../../../../service/order-state/orderReading';
import type { SplitStatus } from '../../../../service/order-state/splitStatus';
import { useLineStore } from '../lines/lineStore';
import type { CheckoutLine } from '../lines/lines';
import { discountAmount } from '../lines/lineTotals';
import { haveLinesArrived, newOrder, type OpenOrder, unreadOrder, withBookedCart, withReading } from './openOrder';
import { buildOrderPayload } from './orderPayload';
import {
  closeDialog,
  currentOrder,
  getSale,
  giveTableOrder,
  isAtTable,
  openDialog,
  setSale,
  updateOrder,
} from './saleStore';
import { runStep, type Till } from './step';

// A request that we gave up waiting for may still be on its way through a slow server.
const LATE_ARRIVAL_MS = 2000;

/** A booking that got no answer. Bookings carry no request key: only the order can tell whether it arrived. */
interface BookingInDoubt {
  lines: CheckoutLine[];
  /** Only the amount: the manager's PIN is kept nowhere but beside the lines. */
  discountCents: number;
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

onOperatorLogout(() => {
  lastDoubt = null;
});

/** It matters as long as one of its lines could be booked a second time. */
export function bookingInDoubt(): BookingInDoubt | null {
  const { lines } = useLineStore.getState();
  return lastDoubt?.lines.some((sent) => lines.some(({ id }) => id === sent.id)) ? lastDoubt : null;
}

/** Books the lines on the current order, or on a new one. Answers that order; null when there is nothing at all. */
export async function bookLines(till: Till, { isForKitchen = false } = {}): Promise<OpenOrder | null> {
  const isForTable = isAtTable(getSale());
  try {
    const order = await book(till, isForKitchen);
    // Whatever comes of the payment here, the guests can pay by phone.
    if (order && isForTable && !isForKitchen) watchOrder(order.id);
    return order;
  } finally {
    useLineStore.getState().unlockLines();
  }
}

async function book(till: Till, isForKitchen: boolean): Promise<OpenOrder | null> {
  lockLines();
  const table = getSale().currentTable;
  await settleDoubt(till);
  await learnItems(till);
  // The module was closed during these reads: the lines wait for whatever the waiter does next.
  if (getSale().currentTable?.id !== table?.id) return null;

  const order = currentOrder(getSale());
  const cart = useLineStore.getState();
  if (cart.lines.length === 0) return order;
  // Again, for what was rung up during those reads.
  lockLines();

  const guestCount = useSessionStore.getState().partySize;
  const seat = table && isAtTable(getSale()) ? { tableId: table.id, guestCount } : undefined;
  const payload = buildOrderPayload(till.venueId, cart, seat);
  let booked: OpenOrder;
  try {
    if (order) {
      const { tableId: _tableId, guestCount: _guestCount, ...items } = payload;
      await apiClient.orders.addItems(till.token, order.id, items);
      booked = withBookedCart(order, cart);
    } else {
      const created = await apiClient.orders.create(till.token, payload);
      if (!created?.id) throw new Error('The server named no order.');
      booked = withBookedCart(newOrder(created.id), cart);
    }
  } catch (error) {
    if (!isRefusal(error) && (order || table)) {
      lastDoubt = {
        lines: cart.lines,
        discountCents: toCents(discountAmount(cart)),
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
  useLineStore.getState().removeSent(cart.lines);
  if (order) updateOrder(order.id, () => booked);
  else if (table) giveTableOrder(table.id, booked);
  else if (useSessionStore.getState().accessToken === till.token) setSale({ counterOrder: booked });
  if (table) till.refreshTables();
  return booked;
}

function lockLines(): void {
  if (getSale().dialog?.kind === 'lineNote') closeDialog();
  useLineStore.getState().lockLines();
}

/** A line in doubt is looked for first: if it has arrived, a note on it would never reach the kitchen. */
export async function openLineNote(till: Till, lineId: string): Promise<void> {
  const open = () => {
    const { lines, lockedLineIds } = useLineStore.getState();
    const isEditable = lines.some(({ id }) => id === lineId) && !lockedLineIds.includes(lineId);
    if (isEditable) openDialog({ kind: 'lineNote', lineId });
  };
  if (!bookingInDoubt()?.lines.some(({ id }) => id === lineId)) return open();
  await runStep(till, () => settleDoubt(till).then(open), till.t('errors.ConnectException'));
}

/** Every reading of an order passes here, so that lines in doubt never count beside their own items. */
export function takeReading(orderId: string, details: OrderDetails, status?: SplitStatus | null): void {
  updateOrder(orderId, (order) => withReading(order, details, status));

  const doubt = lastDoubt;
  const { currentTable } = getSale();
  const tableOrderId = currentTable?.id === doubt?.tableId ? currentTable?.order?.id : undefined;
  if (!doubt || orderId !== (doubt.orderId ?? tableOrderId)) return;
  const newItems = details.items.filter((item) => !doubt.itemIdsBefore.includes(item.id));
  if (!haveLinesArrived([...doubt.linesBefore, ...doubt.lines], newItems)) return;

  const isInCart = bookingInDoubt() !== null;
  lastDoubt = null;
  // Without any of its lines the cart is another guest's, and so is its discount.
  if (isInCart) useLineStore.getState().removeSent(doubt.lines);
  updateOrder(orderId, (order) => ({ ...order, discountCents: order.discountCents + doubt.discountCents }));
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
  if (doubt.orderId) takeReading(doubt.orderId, await readDetails(token, doubt.orderId));
}

/** Should the answer get lost, the new items must be told from those that were there before. */
async function learnItems({ token }: Till): Promise<void> {
  const order = currentOrder(getSale());
  if (!order || order.knownItemIds || useLineStore.getState().lines.length === 0) return;
  takeReading(order.id, await readDetails(token, order.id));
}
