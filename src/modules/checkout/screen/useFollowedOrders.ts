import { useEffect } from 'react';
import type { OpenTableEntry } from '../bill/open-tables/openTables';
import { followOrder, followOtherOrders } from '../sale/steps/followOrders';
import { unreadOrder } from '../sale/steps/openOrder';
import { useUnsettledPayment } from '../sale/steps/paymentAttempts';
import { currentOrderId, giveTableOrder, useSaleStore } from '../sale/steps/saleStore';
import type { Till } from '../sale/steps/step';

/**
 * Reading rests while the terminal itself changes the order, and starts again at once afterwards: so no answer
 * from before a change can overwrite it, and every change is read back.
 */
export function useFollowedOrders(till: Till, feedEntry: OpenTableEntry | undefined): void {
  const orderId = useSaleStore(currentOrderId);
  const isWorking = useSaleStore((sale) => sale.busy || sale.isDialogBusy);
  const isPaymentOpen = useSaleStore((sale) => sale.isPaymentOpen);
  const isPayingInParts = useSaleStore(({ dialog }) => dialog?.kind === 'splitBill' || dialog?.kind === 'voucher');
  // The cashier is about to repeat it, and gets drawer and receipt from that.
  const isSettling = useUnsettledPayment(orderId) !== undefined && (isPaymentOpen || isPayingInParts);

  useEffect(() => {
    if (orderId && !isWorking && !isSettling) return followOrder(till, orderId, !isPayingInParts);
  }, [till, orderId, isWorking, isSettling, isPayingInParts]);

  useEffect(() => {
    if (!isWorking) return followOtherOrders(till);
  }, [till, isWorking]);

  useEffect(() => {
    if (feedEntry && !orderId && !isWorking) giveTableOrder(feedEntry.id, unreadOrder(feedEntry.orderId));
  }, [feedEntry, orderId, isWorking]);
}
