import { memo } from 'react';
import { useTranslator } from '../../../../core/i18n/translator';
import { ChevronIcon, MoreIcon } from '../../../../ui/icons';

export interface OrderHeadProps {
  /** None at the counter. */
  tableName?: string | null;
  staffName?: string | null;
  onCollapse(): void;
  onTableActions(): void;
}

export const OrderHead = memo(function OrderHead({ tableName, staffName, onCollapse, onTableActions }: OrderHeadProps) {
  const t = useTranslator();
  return (
    <header className="order-head">
      <button
        type="button"
        className="icon-btn order-collapse"
        data-testid="kasse-panel-collapse"
        title={t('suite.kasse.hidePanel')}
        aria-label={t('suite.kasse.hidePanel')}
        onClick={onCollapse}
      >
        <ChevronIcon dir="end" size={16} />
      </button>
      <div className="order-title">
        <b>
          <bdi>{tableName ?? t('suite.kasse.counter')}</bdi>
        </b>
        {staffName && <bdi className="hint">{staffName}</bdi>}
      </div>
      <button
        type="button"
        className="icon-btn"
        data-testid="kasse-table-actions"
        title={t('suite.kasse.tableActions')}
        aria-label={t('suite.kasse.tableActions')}
        aria-haspopup="menu"
        onClick={onTableActions}
      >
        <MoreIcon size={16} />
      </button>
    </header>
  );
});
