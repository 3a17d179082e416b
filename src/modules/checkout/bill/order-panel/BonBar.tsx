import { useTranslator } from '../../../../core/i18n/translator';
import { ChevronIcon, ReceiptIcon } from '../../../../ui/icons';
import { Money } from '../../../../ui/Money';
import './BonBar.css';

interface BonBarProps {
  /** Lines and booked items together. */
  itemCount: number;
  /** The amount due; null while it is not known. */
  total: number | null;
  /** It can be repeated whatever the order holds by now. */
  hasPaymentInDoubt?: boolean;
  onOpen(): void;
  onCheckout(): void;
}

/** Stands in for the order panel while that is hidden. */
export function BonBar({ itemCount, total, hasPaymentInDoubt, onOpen, onCheckout }: BonBarProps) {
  const t = useTranslator();
  return (
    <div className="bon-bar" data-testid="kasse-bon-bar">
      <div className="bon-open" data-testid="kasse-bon-fab">
        <span className="bon-icon">
          <ReceiptIcon size={20} />
          {itemCount > 0 && <span className="badge">{itemCount}</span>}
        </span>
        <span className="bon-text">
          <small className="hint">{t('suite.kasse.itemsOnBon', { n: itemCount })}</small>
          <Money amount={total} />
        </span>
        <ChevronIcon dir="up" size={16} />
        <button type="button" className="cover-btn" aria-label={t('suite.kasse.showPanel')} onClick={onOpen} />
      </div>
      <button
        type="button"
        className="btn btn-primary"
        data-testid="kasse-bon-checkout"
        disabled={(itemCount === 0 || total === null) && !hasPaymentInDoubt}
        onClick={onCheckout}
      >
        {t('suite.kasse.checkout')}
      </button>
    </div>
  );
}
