/*
 * Shows what is open, paid and due in total on a split order, with a progress bar above the list.
 * The amounts come straight from the status, while the bar relies on paidPercent to stay between 0
 * and 100.
 */
import { useTranslator } from '../../../../core/i18n/translator';
import type { SplitStatus } from '../../../../service/order-state/splitStatus';
import { Money } from '../../../../ui/Money';
import { paidPercent } from './splitStatus';

export function SplitSummary({ status }: { status?: SplitStatus }) {
  const t = useTranslator();
  // Without a status the bar stands at 0. With 7.50 paid of 20 it is 37.5 % wide, while
  // aria-valuenow is rounded to 38.
  const percent = status ? paidPercent(status) : 0;

  return (
    <div className="split-summary">
      <p>
        {t('termPayment.splitLabelOpen')} <Money amount={status?.remaining ?? null} />
      </p>
      <div
        className="split-progress"
        role="progressbar"
        aria-label={t('termPayment.splitLabelPaid')}
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={Math.round(percent)}
      >
        <div style={{ inlineSize: `${percent}%` }} />
      </div>
      <ul>
        <li>
          {t('termPayment.splitLabelPaid')}: <Money amount={status?.paid ?? null} />
        </li>
        <li>
          {t('termPayment.splitLabelOpen')}: <Money amount={status?.remaining ?? null} />
        </li>
        <li>
          {t('termPayment.splitLabelTotal')}: <Money amount={status?.total ?? null} />
        </li>
      </ul>
    </div>
  );
}
