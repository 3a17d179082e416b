import { useRef } from 'react';
import type { OrderItem } from '../../../../core/api/orders';
import { useTranslator } from '../../../../core/i18n/translator';
import type { CashingReason } from '../../../../service/cashing/cashingRule';
import { CutleryIcon } from '../../../../ui/icons';
import type { CheckoutLine } from '../../sale/lines/lines';
import { BookedItem } from './BookedItem';
import { CartLine, type LineActions } from './CartLine';
import { OrderHead, type OrderHeadProps } from './OrderHead';
import { OrderTotals, type OrderTotalsProps } from './OrderTotals';
import { PayMethodTiles, type PayMethodTilesProps } from './PayMethodTiles';
import { SheetHandle } from './SheetHandle';
import './OrderPanel.css';
import './orderRows.css';

export interface OrderPanelProps extends OrderHeadProps, LineActions, OrderTotalsProps, PayMethodTilesProps {
  booked: readonly OrderItem[];
  lines: readonly CheckoutLine[];
  activeLineId: string | null;
  /** Those that are being booked. */
  lockedLineIds?: readonly string[];
  /** It can be repeated whatever the order holds by now. */
  hasPaymentInDoubt?: boolean;
  /** Only a hint: the server enforces the rule. */
  cashingBlocked: boolean;
  cashingReason: CashingReason;
  busy: boolean;
  onCancelBooked(item: OrderItem): void;
  onSplit(): void;
  onCheckout(): void;
}

/** The bill: a column beside the products, or a bottom sheet. Given stable actions, only changed rows are drawn again. */
export function OrderPanel(props: OrderPanelProps) {
  const { booked, lines, onCollapse } = props;
  const t = useTranslator();
  const panelRef = useRef<HTMLElement>(null);
  const isEmpty = booked.length === 0 && lines.length === 0;
  const cannotPay = props.busy || ((isEmpty || props.total === null) && !props.hasPaymentInDoubt);

  return (
    <aside ref={panelRef} className="order-panel" data-testid="kasse-order-panel">
      <SheetHandle sheetRef={panelRef} onCollapse={onCollapse} />
      <OrderHead
        tableName={props.tableName}
        staffName={props.staffName}
        onCollapse={onCollapse}
        onTableActions={props.onTableActions}
      />
      <div className="order-rows">
        {isEmpty && (
          <p className="order-empty">
            <CutleryIcon />
            {t('suite.kasse.empty')}
          </p>
        )}
        {booked.map((item) => (
          <BookedItem key={item.id} item={item} onCancel={props.onCancelBooked} />
        ))}
        {lines.map((line) => (
          <CartLine
            key={line.id}
            line={line}
            isActive={line.id === props.activeLineId}
            isLocked={props.lockedLineIds?.includes(line.id) ?? false}
            onPickLine={props.onPickLine}
            onRemoveLine={props.onRemoveLine}
            onEditLine={props.onEditLine}
          />
        ))}
      </div>
      <div className="order-foot">
        <OrderTotals {...props} />
        <PayMethodTiles payMethod={props.payMethod} onPayMethod={props.onPayMethod} />
        {props.cashingBlocked && (
          <p
            className="alert alert-warning order-cashing-hint"
            data-testid="kasse-cashing-hint"
            data-reason={props.cashingReason}
          >
            {t('suite.kasse.cashingBlocked')}
          </p>
        )}
        <div className="order-actions">
          <button
            type="button"
            className="btn"
            data-testid="kasse-split"
            disabled={props.busy || isEmpty}
            onClick={props.onSplit}
          >
            {t('suite.kasse.split')}
          </button>
          <button
            type="button"
            className="btn btn-primary"
            data-testid="kasse-checkout"
            disabled={cannotPay}
            onClick={props.onCheckout}
          >
            {t('suite.kasse.checkout')}
          </button>
        </div>
      </div>
    </aside>
  );
}
