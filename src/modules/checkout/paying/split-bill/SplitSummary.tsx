import { useTranslator } from '../../../../core/i18n/translator';
import { Money } from '../../../../ui/Money';
import { paidPercent, type SplitStatus } from './splitStatus';

const NO_STATUS: SplitStatus = { total: 0, paid: 0, remaining: 0 };

export function SplitSummary({ status = NO_STATUS, isLoading }: { status?: SplitStatus; isLoading: boolean }) {
  const t = useTranslator();
  const percent = paidPercent(status);

  return (
    <div className="split-summary">
      <p>
        {t('termPayment.splitLabelOpen')} {isLoading ? '…' : <Money amount={status.remaining} />}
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
          {t('termPayment.splitLabelPaid')}: <Money amount={status.paid} />
        </li>
        <li>
          {t('termPayment.splitLabelOpen')}: <Money amount={status.remaining} />
        </li>
        <li>
          {t('termPayment.splitLabelTotal')}: <Money amount={status.total} />
        </li>
      </ul>
    </div>
  );
}
