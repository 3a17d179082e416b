import { useCallback } from 'react';
import type { OrderItem } from '../../../core/api/orders';
import { fromCents, sum } from '../../../core/money/cents';
import type { CashingDecision } from '../../../service/cashing/cashingRule';
import { usePaymentInDoubt } from '../../../service/order-state/orderBook';
import { BonBar } from '../bill/order-panel/BonBar';
import { OrderPanel } from '../bill/order-panel/OrderPanel';
import { useLineStore } from '../sale/lines/lineStore';
import { discountAmount, discountedTax, itemCount, subtotal } from '../sale/lines/lineTotals';
import { openLineNote } from '../sale/steps/booking';
import { amountDue, bookedTax } from '../sale/steps/openOrder';
import type { PayTile } from '../sale/steps/payMethods';
import { currentOrderId, isBusy, openDialog, setSale, useCurrentOrder, useSaleStore } from '../sale/steps/saleStore';
import type { Till } from '../sale/steps/step';
import { openPayment, openSplitBill } from '../sale/steps/waysToPay';
import type { Seat } from './CheckoutHead';

interface BillProps extends Seat {
  till: Till;
  cashing: CashingDecision;
  panelShown: boolean;
  onPanelShown: (shown: boolean) => void;
}

const NOTHING_BOOKED: OrderItem[] = [];

const openActions = () => openDialog({ kind: 'actions' });
const setPayMethod = (payMethod: PayTile) => setSale({ payMethod });

function askToCancel(item: OrderItem): void {
  const orderId = currentOrderId();
  if (orderId) openDialog({ kind: 'cancelItem', orderId, item });
}

/** The booked items and the lines with their totals: as the panel, or folded into the bon bar. */
export function Bill({ till, tableName, staffName, cashing, panelShown, onPanelShown }: BillProps) {
  const cart = useLineStore();
  const order = useCurrentOrder();
  const payMethod = useSaleStore((sale) => sale.payMethod);
  const busy = useSaleStore(isBusy);
  const collapse = useCallback(() => onPanelShown(false), [onPanelShown]);
  const editLine = useCallback((lineId: string) => openLineNote(till, lineId), [till]);
  const hasPaymentInDoubt = usePaymentInDoubt(order?.id ?? null) !== undefined;

  const booked = order?.bookedItems ?? NOTHING_BOOKED;
  const due = amountDue(order, cart);

  if (!panelShown) {
    return (
      <BonBar
        itemCount={itemCount(cart) + sum(booked.map((item) => item.quantity))}
        total={due}
        hasPaymentInDoubt={hasPaymentInDoubt}
        onOpen={() => onPanelShown(true)}
        onCheckout={() => openPayment(till)}
      />
    );
  }

  const gross = fromCents(order?.totalCents ?? 0) + subtotal(cart);
  return (
    <OrderPanel
      tableName={tableName}
      staffName={staffName}
      booked={booked}
      lines={cart.lines}
      activeLineId={cart.activeLineId}
      lockedLineIds={cart.lockedLineIds}
      hasPaymentInDoubt={hasPaymentInDoubt}
      subtotal={gross}
      tax={bookedTax(booked) + discountedTax(cart)}
      total={due}
      discountAmount={discountAmount(cart)}
      grossBeforeDiscount={gross}
      payMethod={payMethod}
      cashingBlocked={!cashing.allowed}
      cashingReason={cashing.reason}
      busy={busy}
      onCollapse={collapse}
      onTableActions={openActions}
      onPickLine={cart.setActiveLine}
      onRemoveLine={cart.removeLine}
      onEditLine={editLine}
      onCancelBooked={askToCancel}
      onPayMethod={setPayMethod}
      onSplit={() => openSplitBill(till)}
      onCheckout={() => openPayment(till)}
    />
  );
}
