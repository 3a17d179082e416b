import type { OrderDetails } from '../../../../core/api/orders';
import { poll } from '../../../../core/polling';
import { forgetCounterOrder } from '../../../../service/order-state/counterOrder';
import { isNotFound, ORDER_POLL_MS, readOrder } from '../../../../service/order-state/orderReading';
import { paymentInDoubt } from '../../../../service/order-state/paymentsInDoubt';
import { sendHeldBack } from '../../../../service/order-state/sending';
import { takeReading } from './booking';
import { fireHeldBack } from './kitchen';
import { forgetPaymentAttempts } from './paymentAttempts';
import { closePayment, currentOrderId, getSale, setSale } from './saleStore';
import type { Till } from './step';

/** Keeps the order on the screen current. Unless `mayEnd`, a dialog has its own word to say about the end. */
export const followOrder = (till: Till, orderId: string, mayEnd: boolean): (() => void) =>
  poll({
    everyMs: ORDER_POLL_MS,
    read: () => readOrder(till, orderId),
    onValue({ details, status, hasEnded }) {
      takeReading(orderId, details, status);
      if (!hasEnded) return;
      // Whose payment has closed the order, only the repetition can tell. The kitchen need not wait for that.
      if (paymentInDoubt(orderId)) void sendHeldBack(till.token, orderId, details);
      else if (mayEnd) void endSale(till, orderId, details);
    },
    onError(error) {
      // A stored id may outlive its order, and would block the counter.
      if (isNotFound(error) && getSale().counterOrder?.id === orderId) leaveOrder(till, orderId);
    },
  });

/** Nothing is open on the order any more: it is left, and what it still holds back goes to the kitchen. */
export async function endSale(till: Till, orderId: string, details?: OrderDetails): Promise<void> {
  const sale = getSale();
  if (orderId === currentOrderId(sale) && !sale.payResult) closePayment();
  leaveOrder(till, orderId);
  await fireHeldBack(till, orderId, details);
}

/** Lines that are not yet booked stay. */
export function leaveOrder(till: Till, orderId: string): void {
  if (getSale().currentTable?.order?.id === orderId) setSale({ currentTable: null });
  forgetCounterOrder(orderId);
  forgetPaymentAttempts(orderId);
  till.refreshTables();
}
