import { useTranslator } from '../../../../core/i18n/translator';
import { formatMoney } from '../../../../core/money/cents';
import { Money } from '../../../../ui/Money';

export interface OrderTotalsProps {
  subtotal: number;
  tax: number;
  /** The amount due; null while it is not known. */
  total: number | null;
  discountAmount: number;
  grossBeforeDiscount: number;
}

export function OrderTotals({ subtotal, tax, total, discountAmount, grossBeforeDiscount }: OrderTotalsProps) {
  const t = useTranslator();
  const isDiscounted = discountAmount > 0;
  return (
    <dl className="order-totals">
      <div>
        <dt>{t('suite.kasse.subtotal')}</dt>
        <dd>
          <Money amount={subtotal} />
        </dd>
      </div>
      {isDiscounted && (
        <div>
          <dt>{t('termDiscount.line')}</dt>
          <dd>
            <bdi className="money">{`−${formatMoney(discountAmount)}`}</bdi>
          </dd>
        </div>
      )}
      <div>
        <dt>{t('suite.kasse.tax')}</dt>
        <dd>
          <Money amount={tax} />
        </dd>
      </div>
      <div className="order-due">
        <dt>{t('suite.kasse.grandTotal')}</dt>
        <dd>
          {isDiscounted && (
            <s>
              <Money amount={grossBeforeDiscount} />
            </s>
          )}
          <Money amount={total} />
        </dd>
      </div>
    </dl>
  );
}
