import { isUnsent, type OrderBook, useOrderBook, usePaymentInDoubt } from '../../../service/order-state/orderBook';
import { reveal } from '../../../ui/reveal';
import { useLineStore } from '../sale/lines/lineStore';
import { resendToKitchen } from '../sale/steps/kitchen';
import { isBusy, setSale, useCurrentOrderId, useSaleStore } from '../sale/steps/saleStore';
import type { Till } from '../sale/steps/step';

const hasUnsent = (book: OrderBook) => Object.values(book).some(isUnsent);
const hasPaidUnsent = (book: OrderBook) =>
  Object.values(book).some((record) => isUnsent(record) && record.unsent === 'paid');

export function ToolRow({ till }: { till: Till }) {
  const { t } = till;
  const halfHalfMode = useSaleStore((sale) => sale.halfHalfMode);
  const busy = useSaleStore(isBusy);
  const message = useMessage(till);
  const hasFireRetry = useOrderBook(hasUnsent);
  const qtyBuffer = useLineStore((store) => store.qtyBuffer);

  return (
    <div className="kasse-tools">
      <button
        type="button"
        className="btn"
        aria-pressed={halfHalfMode}
        onClick={() => setSale({ halfHalfMode: !halfHalfMode })}
      >
        {t('termHalfHalf.button')}
      </button>
      {hasFireRetry && (
        <button type="button" className="btn btn-danger" disabled={busy} onClick={() => resendToKitchen(till)}>
          {t('suite.kasse.fireRetry')}
        </button>
      )}
      {qtyBuffer && (
        <p className="kasse-quantity" role="status">
          {t('suite.kasse.qtyMultiplier', { count: qtyBuffer })}
        </p>
      )}
      {message && (
        <p ref={reveal} className="alert alert-warning kasse-message" role="alert">
          {message}
        </p>
      )}
    </div>
  );
}

/** The last step's word; without one, what is still to be put right, also after a visit elsewhere. */
function useMessage({ t }: Till): string | null {
  const message = useSaleStore((sale) => sale.message);
  const isPaymentOpen = useSaleStore((sale) => sale.isPaymentOpen);
  const isOccupied = useSaleStore((sale) => isBusy(sale) || sale.dialog !== null);
  const doubt = usePaymentInDoubt(useCurrentOrderId());
  const isPaidOrderUnsent = useOrderBook(hasPaidUnsent);

  // The payment dialog covers the screen and shows the message itself: it is announced once.
  if (isPaymentOpen) return null;
  if (message || isOccupied) return message;
  if (doubt) return t('suite.kasse.paymentRetry');
  return isPaidOrderUnsent ? t('suite.kasse.fireFailed') : null;
}
