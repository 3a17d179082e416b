import type { ReactNode } from 'react';
import { useTranslator } from '../../../../core/i18n/translator';
import { fromCents, toCents } from '../../../../core/money/cents';
import { Keypad } from '../../../../ui/Keypad';
import { Money } from '../../../../ui/Money';
import { appendCashDigit } from './amountInput';
import { changeCents, type PaymentFigures, quickCashAmounts, totalCents } from './paymentDraft';
import './CashSection.css';

interface CashSectionProps {
  figures: PaymentFigures;
  /** The cash given, in cents, as typed. */
  digits: string;
  onDigits: (digits: string) => void;
  /** The fields for tip and partial amount. */
  children: ReactNode;
}

export function CashSection({ figures, digits, onDigits, children }: CashSectionProps) {
  const t = useTranslator();
  const givenCents = Number(digits);

  return (
    <div className="cash-section">
      <div className="cash-quick">
        <button type="button" className="btn" onClick={() => onDigits(String(totalCents(figures)))}>
          {t('suite.kasse.exact')}
        </button>
        {quickCashAmounts.map((amount) => (
          <button key={amount} type="button" className="btn" onClick={() => onDigits(String(toCents(amount)))}>
            <Money amount={amount} />
          </button>
        ))}
      </div>
      <dl className="cash-readout">
        <Reading label={t('suite.kasse.cashGiven')} cents={givenCents} />
        <Reading label={t('suite.kasse.tip')} cents={figures.tipCents} />
        <Reading label={t('suite.kasse.change')} cents={changeCents(figures, givenCents)} className="cash-change" />
      </dl>
      <Keypad
        className="cash-keypad"
        label={t('suite.kasse.numpadLabel')}
        onDigit={(digit) => onDigits(appendCashDigit(digits, digit))}
        clear={{ label: t('suite.kasse.clear'), onPress: () => onDigits('') }}
        backspace={{ label: t('suite.kasse.backspace'), onPress: () => onDigits(digits.slice(0, -1)) }}
      />
      {children}
    </div>
  );
}

function Reading({ label, cents, className }: { label: string; cents: number; className?: string }) {
  return (
    <div className={className}>
      <dt>{label}</dt>
      <dd>
        <Money amount={fromCents(cents)} />
      </dd>
    </div>
  );
}
