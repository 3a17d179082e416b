// Orders also change behind the terminal's back: colleagues add to them, guests pay them, answers get lost.

import { apiClient } from '../../../../core/api/client';
import type { OrderDetails } from '../../../../core/api/orders';
import type { SplitStatusAnswer } from '../../../../core/api/payment';
import { toCents } from '../../../../core/money/cents';
import { poll } from '../../../../core/polling';
import { unwatchOrder, useKitchenDebts } from '../../../../service/order-state/kitchenDebts';
import { takeReading } from './booking';
import { fireHeldBack, isNotFound } from './kitchen';
import { withoutCancelled } from './openOrder';
import { forgetPaymentAttempts, isLastPaymentInDoubt } from './paymentAttempts';
import { closePayment, currentOrderId, getSale, setSale, showMessage } from './saleStore';
import type { Till } from './step';

const ORDER_POLL_MS = 6000;

// A payment that has not arrived after this long never will.
const WATCH_MS = 60_000;

/** On their way to the kitchen: a reading meanwhile must not send them a second time. */
const endingOrderIds = new Set<string>();

interface OrderReading {
  details: OrderDetails;
  status: SplitStatusAnswer | null;
  /** Paid, given away at the counter, merged or cancelled. */
  hasEnded: boolean;
}

/** Null when it fails. */
export const readSplitStatus = ({ token }: Till, orderId: string): Promise<SplitStatusAnswer | null> =>
  apiClient.payment.splitStatus(token, orderId).then(
    (status) => (Number.isFinite(status?.remainingBase) ? status : null),
    () => null,
  );

async function readOrder(till: Till, orderId: string): Promise<OrderReading> {
  const [details, status] = await Promise.all([
    apiClient.orders.details(till.token, orderId),
    readSplitStatus(till, orderId),
  ]);
  // Without the status only an empty order is known to owe nothing.
  if (toCents(status?.remainingBase ?? details.totalGross) > 0) return { details, status, hasEnded: false };
  // No payment will ever come to send it to the kitchen.
  const isFreeCounterSale = getSale().counterOrder?.id === orderId && withoutCancelled(details.items).length > 0;
  // Nothing owed and nothing paid: its items may just have been cancelled one by one, with the guests still there.
  const hasEnded = toCents(status?.paidBase ?? 0) > 0 || isFreeCounterSale || !(await isActive(till, orderId));
  return { details, status, hasEnded };
}

const isActive = ({ token, venueId }: Till, orderId: string): Promise<boolean> =>
  apiClient.orders.active(token, venueId).then(
    (orders) => orders.some(({ id }) => id === orderId),
    () => true,
  );

/** Keeps the order on the screen current. Unless `mayEnd`, a dialog has its own word to say about the end. */
export const followOrder = (till: Till, orderId: string, mayEnd: boolean): (() => void) =>
  poll({
    everyMs: ORDER_POLL_MS,
    read: () => readOrder(till, orderId),
    onValue({ details, status, hasEnded }) {
      takeReading(orderId, details, status);
      if (!hasEnded || !mayEnd) return;
      // Or the cashier would be left believing that it had failed.
      if (isLastPaymentInDoubt(orderId) && status?.paidBase) showMessage(till.t('suite.kasse.paid'));
      void endSale(till, orderId, details);
    },
  });

/** Looks after the orders that are not on the screen: the waiting counter order, and those with a payment in doubt. */
export const followOtherOrders = (till: Till): (() => void) =>
  poll({
    everyMs: ORDER_POLL_MS,
    read: () => Promise.all(otherOrderIds().map((orderId) => checkOtherOrder(till, orderId))),
    onValue() {},
  });

function otherOrderIds(): string[] {
  const sale = getSale();
  const orderIds = new Set(Object.keys(useKitchenDebts.getState().watchedSince));
  if (sale.counterOrder) orderIds.add(sale.counterOrder.id);
  return [...orderIds].filter((orderId) => orderId !== currentOrderId(sale) && !endingOrderIds.has(orderId));
}

async function checkOtherOrder(till: Till, orderId: string): Promise<void> {
  const startedAt = Date.now();
  try {
    const { details, status, hasEnded } = await readOrder(till, orderId);
    if (!otherOrderIds().includes(orderId)) return;
    if (hasEnded) return await endSale(till, orderId, details);
    const watchedSince = useKitchenDebts.getState().watchedSince[orderId];
    if (status && watchedSince && startedAt - watchedSince > WATCH_MS) unwatchOrder(orderId);
  } catch (error) {
    if (isNotFound(error)) unwatchOrder(orderId);
  }
}

/** Nothing is open on the order any more: it is left, and what it still holds back goes to the kitchen. */
export async function endSale(till: Till, orderId: string, details?: OrderDetails): Promise<void> {
  const sale = getSale();
  if (orderId === currentOrderId(sale) && !sale.payResult) closePayment();
  endingOrderIds.add(orderId);
  leaveOrder(till, orderId);
  await fireHeldBack(till, orderId, details).finally(() => endingOrderIds.delete(orderId));
}

/** Lines that are not yet booked stay. */
export function leaveOrder(till: Till, orderId: string): void {
  const { currentTable, counterOrder } = getSale();
  if (currentTable?.order?.id === orderId) setSale({ currentTable: null });
  if (counterOrder?.id === orderId) setSale({ counterOrder: null });
  forgetPaymentAttempts(orderId);
  till.refreshTables();
}
