// What the three tabs have in common.

import { useTranslator } from '../../../../core/i18n/translator';
import { MoneyText } from '../../../../ui/Money';
import { Segment } from '../../../../ui/Segment';
import type { SplitMethod } from './splitStatus';

interface MethodChoiceProps {
  method: SplitMethod;
  disabled: boolean;
  onChoose: (method: SplitMethod) => void;
}

/**
 * Holds no choice of its own: it shows the method it is given and reports a new one through
 * onChoose. Anything but CASH is labelled as card, so a further method would need its own label
 * here.
 */
export function MethodChoice({ method, disabled, onChoose }: MethodChoiceProps) {
  const t = useTranslator();
  return (
    <Segment
      label={t('suite.kasse.payMethodLabel')}
      choices={['CASH', 'EXTERNAL_TERMINAL']}
      labelOf={(each) => (each === 'CASH' ? `💵 ${t('termPayment.methodCash')}` : `💳 ${t('termPayment.methodCard')}`)}
      chosen={method}
      disabled={disabled}
      onChoose={onChoose}
    />
  );
}

interface ChargeButtonProps {
  amount: number;
  /**
   * Blocks the button even when disabled is false, and puts the processing text in place of the
   * amount.
   */
  busy: boolean;
  disabled: boolean;
  /**
   * Joins the class btn but replaces btn-primary, so a caller that still wants the primary look
   * must name it.
   */
  className?: string;
  title?: string;
  onClick: () => void;
}

export function ChargeButton({ amount, busy, disabled, className = 'btn-primary', title, onClick }: ChargeButtonProps) {
  const t = useTranslator();
  return (
    <button type="button" className={`btn ${className}`} title={title} disabled={busy || disabled} onClick={onClick}>
      {busy ? t('termPayment.processing') : <ChargeText amount={amount} />}
    </button>
  );
}

/**
 * The inner amount is what MoneyText hands to the function for the sentence, not the number of the
 * same name outside.
 */
export function ChargeText({ amount }: { amount: number }) {
  const t = useTranslator();
  return <MoneyText amount={amount} text={(amount) => t('termPayment.splitItemsPaySelected', { amount })} />;
}

export function PaidBadge() {
  const t = useTranslator();
  return <span className="split-paid">✓ {t('termPayment.splitItemsPaidBadge')}</span>;
}

export function PaidBanner({ text }: { text: string }) {
  return (
    <p className="alert alert-success" role="status">
      ✓ {text}
    </p>
  );
}
