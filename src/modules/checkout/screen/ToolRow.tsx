import { useKitchenDebts } from '../../../service/order-state/kitchenDebts';
import { reveal } from '../../../ui/reveal';
import { useLineStore } from '../sale/lines/lineStore';
import { resendToKitchen } from '../sale/steps/kitchen';
import { setSale, useSaleStore } from '../sale/steps/saleStore';
import type { Till } from '../sale/steps/step';

export function ToolRow({ till }: { till: Till }) {
  const { t } = till;
  const halfHalfMode = useSaleStore((sale) => sale.halfHalfMode);
  const busy = useSaleStore((sale) => sale.busy);
  // The payment dialog covers the screen and shows the message itself: it is announced once.
  const message = useSaleStore((sale) => (sale.isPaymentOpen ? null : sale.message));
  const hasFireRetry = useKitchenDebts((debts) => debts.fireRetryOrderIds.length > 0);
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
