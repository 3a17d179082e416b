import { useSessionStore } from '../../core/session/sessionStore';
import { useLineStore } from '../lines/lineStore';
import { PaymentDialog } from '../payment/PaymentDialog';
import { endSale } from '../sale/followOrders';
import { amountDue } from '../sale/openOrder';
import { useUnsettledPayment } from '../sale/paymentAttempts';
import { confirmPayment } from '../sale/payStep';
import { closePayment, currentOrder, useSaleStore } from '../sale/saleStore';
import type { Till } from '../sale/step';
import { choosePayMethod, emailLastReceipt, openVoucher, printLastReceipt } from '../sale/waysToPay';

export function CheckoutPayment({ till }: { till: Till }) {
  const sale = useSaleStore();
  const cart = useLineStore();
  const hasHotelModule = useSessionStore((session) => session.hasModule('hotel-core'));
  const order = currentOrder(sale);
  const unsettled = useUnsettledPayment(order?.id ?? null);

  return (
    <PaymentDialog
      amountDue={amountDue(order, cart)}
      method={sale.payMethod}
      orderId={order?.id ?? null}
      accessToken={till.token}
      venueId={till.venueId}
      tableQrToken={order?.tableQrToken ?? null}
      hasHotelModule={hasHotelModule}
      hasUnbookedLines={cart.lines.length > 0}
      unsettled={unsettled}
      busy={sale.busy}
      message={sale.message}
      result={sale.payResult}
      onMethod={(tile) => choosePayMethod(till, tile)}
      onConfirm={(confirmation) => confirmPayment(till, confirmation)}
      onQrPaid={() => order && endSale(till, order.id)}
      onVoucher={() => openVoucher(till)}
      onPrintReceipt={(printer) => printLastReceipt(till, printer)}
      onEmailReceipt={(email) => emailLastReceipt(till, email)}
      onClose={closePayment}
    />
  );
}
