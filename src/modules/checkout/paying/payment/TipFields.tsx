import { useTranslator } from '../../../../core/i18n/translator';
import { Segment } from '../../../../ui/Segment';
import { filterAmountText } from './amountInput';
import type { PaymentDraft, PaymentFigures } from './paymentDraft';

interface TipFieldsProps {
  draft: PaymentDraft;
  figures: PaymentFigures;
  disabled: boolean;
  onEdit: (changes: Partial<PaymentDraft>) => void;
}

/** The tip, typed as such or as the total that the guest hands over, and the partial amount. */
export function TipFields({ draft, figures: { tipError, isPartialInvalid }, disabled, onEdit }: TipFieldsProps) {
  const t = useTranslator();

  const amountField = (name: 'tipText' | 'partialText', label: string, isInvalid: boolean) => (
    <label className="field">
      <span>{label}</span>
      <input
        type="text"
        inputMode="decimal"
        dir="ltr"
        autoComplete="off"
        placeholder={t('suite.kasse.amountPlaceholder')}
        aria-invalid={isInvalid}
        disabled={disabled}
        value={draft[name]}
        onChange={(event) => onEdit({ [name]: filterAmountText(event.target.value) })}
      />
    </label>
  );
  const tipLabel = t(draft.tipMode === 'TIP' ? 'suite.kasse.tipInput' : 'suite.kasse.tipTotalInput');

  return (
    <div className="cash-fields">
      <Segment
        label={t('suite.kasse.tipModeLabel')}
        choices={['TIP', 'TOTAL']}
        labelOf={(mode) => t(mode === 'TIP' ? 'suite.kasse.tipModeTip' : 'suite.kasse.tipModeTotal')}
        chosen={draft.tipMode}
        disabled={disabled}
        onChoose={(tipMode) => onEdit({ tipMode })}
      />
      {amountField('tipText', tipLabel, tipError !== undefined)}
      {amountField('partialText', t('suite.kasse.partialInput'), isPartialInvalid)}
      {tipError && (
        <p className="cash-error" role="alert">
          {t(tipError === 'BELOW_DUE' ? 'suite.kasse.tipBelowDue' : 'suite.kasse.amountInvalid')}
        </p>
      )}
      {isPartialInvalid && (
        <p className="cash-error cash-error-partial" role="alert">
          {t('suite.kasse.amountInvalid')}
        </p>
      )}
    </div>
  );
}
