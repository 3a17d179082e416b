/*
 * Takes a part of the bill as an amount in euros or as a percentage, or the whole rest at once.
 * The free split holds the text, the mode and the method and works out the amount or the error
 * from them; this panel shows the result and passes presses back. Both pay buttons end in the same
 * call and differ in the amount they hand over.
 */
import { useTranslator } from '../../../../core/i18n/translator';
import { MoneyText } from '../../../../ui/Money';
import { Segment } from '../../../../ui/Segment';
import { ChargeButton, ChargeText, MethodChoice } from './SplitControls';
import type { FreeSplit } from './useFreeSplit';
import type { SplitBill } from './useSplitBill';

/**
 * The keys are the modes of the free split, so a mode picks its label, placeholder and unit in one
 * lookup.
 */
const MODES = {
  amount: { label: 'termPayment.splitFreeModeAmount', placeholder: '0,00', unit: '€' },
  percent: { label: 'termPayment.splitFreeModePercent', placeholder: '0', unit: '%' },
} as const;

export function FreeSplitPanel({ bill, free }: { bill: SplitBill; free: FreeSplit }) {
  const t = useTranslator();
  // The amount is absent when the text yields none. Zero stands in for it and keeps the charge
  // button disabled, as that one asks for more than 0. The button does not look at the lock, so an
  // unsettled charge can be sent again while the field and the method are frozen.
  const { amount = 0, error } = free;
  const { label, placeholder, unit } = MODES[free.mode];
  // An empty field is an error too, but not one to complain about: it gets neither the alert nor
  // the invalid mark. The preview of the amount still stays away, because that depends on there
  // being no error at all.
  const isInvalid = error !== undefined && error !== 'empty';

  return (
    <>
      <div className="split-scroll">
        <Segment
          choices={['amount', 'percent']}
          labelOf={(mode) => t(MODES[mode].label)}
          chosen={free.mode}
          disabled={bill.isLocked}
          onChoose={free.chooseMode}
        />
        <div className="split-entry">
          <input
            type="text"
            className="input"
            inputMode="decimal"
            dir="ltr"
            autoComplete="off"
            placeholder={placeholder}
            aria-label={t(label)}
            aria-invalid={isInvalid}
            disabled={bill.isLocked}
            value={free.text}
            onChange={(event) => free.setText(event.target.value)}
          />
          <span>{unit}</span>
        </div>
        <div className="split-preview">
          {isInvalid && (
            <p role="alert">{t(error === 'exceeds' ? 'termPayment.splitErrExceeds' : 'termPayment.splitErrInvalid')}</p>
          )}
          {!error && <ChargeText amount={amount} />}
        </div>
      </div>
      <div className="split-till">
        <MethodChoice method={free.method} disabled={bill.isLocked} onChoose={free.setMethod} />
        <button
          type="button"
          className="btn"
          disabled={bill.busy || !free.canPayRest}
          onClick={() => free.payFreeAmount(free.rest)}
        >
          <MoneyText amount={free.rest} text={(amount) => t('termPayment.splitFreePayRest', { amount })} />
        </button>
      </div>
      <div className="split-charge">
        <ChargeButton
          amount={amount}
          busy={bill.busy}
          disabled={amount <= 0}
          onClick={() => free.payFreeAmount(amount)}
        />
      </div>
    </>
  );
}
