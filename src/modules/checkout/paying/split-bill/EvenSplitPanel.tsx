/*
 * Shows the bill divided into equal shares, with buttons to change the number of people and one
 * row for each share. The amounts, methods and paid marks come from the plan in the even split,
 * while the bill tells whether a charge is running or still unsettled. Pressing a button only
 * calls back into these two; nothing is kept here.
 */
import { useTranslator } from '../../../../core/i18n/translator';
import { Money } from '../../../../ui/Money';
import { hasPaidShare, MAX_PEOPLE, MIN_PEOPLE } from './evenSplit';
import { ChargeButton, MethodChoice, PaidBadge } from './SplitControls';
import type { EvenSplit } from './useEvenSplit';
import type { SplitBill } from './useSplitBill';

interface EvenSplitPanelProps {
  bill: SplitBill;
  even: EvenSplit;
}

export function EvenSplitPanel({ bill, even }: EvenSplitPanelProps) {
  const t = useTranslator();
  const { plan, replan } = even;
  // A paid share pins the number of people, because the plan was worked out for it. The way on is
  // the button for a new plan, which appears once a share is paid and keeps the number: with 10 €
  // for four and 2.50 € paid, it spreads the open 7.50 € over four again.
  const isFixed = bill.isLocked || hasPaidShare(plan);

  return (
    <div className="split-scroll">
      <div className="split-people" role="group" aria-label={t('termPayment.splitEvenPersons')} data-rapid-taps>
        <span>{t('termPayment.splitEvenPersons')}</span>
        <button
          type="button"
          className="btn split-step"
          disabled={isFixed || plan.n <= MIN_PEOPLE}
          onClick={() => replan(plan.n - 1)}
        >
          −
        </button>
        <output>{plan.n}</output>
        <button
          type="button"
          className="btn split-step"
          disabled={isFixed || plan.n >= MAX_PEOPLE}
          onClick={() => replan(plan.n + 1)}
        >
          +
        </button>
        {hasPaidShare(plan) && (
          <button type="button" className="btn split-replan" disabled={bill.isLocked} onClick={() => replan(plan.n)}>
            {t('termPayment.splitEvenReplan')}
          </button>
        )}
      </div>
      <ul className="split-shares">
        {[...plan.plan.keys()].map((index) => (
          <Share key={index} bill={bill} even={even} index={index} />
        ))}
      </ul>
    </div>
  );
}

/**
 * While the bill is locked, the charge button stays usable just for the share whose index the
 * unsettled charge carries, so that this one can be repeated. With no unsettled charge the index
 * is undefined and matches no row.
 */
function Share({ bill, even, index }: EvenSplitPanelProps & { index: number }) {
  const t = useTranslator();
  const { plan, paid, methods } = even.plan;
  // A paid share keeps the amount it was planned with. An open one asks the even split what is due
  // now, which need not be the planned figure.
  const amount = paid[index] ? (plan[index] ?? 0) : even.dueOf(index);

  return (
    <li>
      <p className="split-share-amount">
        <span>
          {t('termPayment.splitEvenShareLabel')} {index + 1}
        </span>
        <Money amount={amount} />
      </p>
      {paid[index] ? (
        <PaidBadge />
      ) : (
        <>
          <MethodChoice
            method={methods[index] ?? 'CASH'}
            disabled={bill.isLocked}
            onChoose={(method) => even.chooseMethod(index, method)}
          />
          <ChargeButton
            amount={amount}
            busy={bill.busy}
            disabled={bill.isLocked && bill.unsettled?.shareIndex !== index}
            className="split-share-charge"
            onClick={() => even.charge(index)}
          />
        </>
      )}
    </li>
  );
}
