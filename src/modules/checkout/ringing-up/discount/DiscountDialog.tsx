/*
 * Lets the user enter a discount as an amount, a percentage or a target total, and previews the
 * new total while typing. Each render derives the discount from the texts and tries it on the open
 * lines; the outcome decides between preview, error message and neither. Applying first opens the
 * PIN pad, and the discount goes to the parent together with the PIN.
 */
import { useState } from 'react';
import { useTranslator } from '../../../../core/i18n/translator';
import type { DiscountType } from '../../../../core/money/discount';
import { ManagerPinPad } from '../../../../service/manager-pin/ManagerPinPad';
import { Dialog, DialogFoot, DialogHead } from '../../../../ui/Dialog';
import { MoneyText } from '../../../../ui/Money';
import { Segment } from '../../../../ui/Segment';
import { type DiscountDraft, tryApplyDiscount } from '../../sale/lines/discountDraft';
import { discountErrorMessageKey, enteredDiscount } from './discountEntry';
import './DiscountDialog.css';

/**
 * The order of the tabs.
 */
const TYPES: DiscountType[] = ['FIXED', 'PERCENT', 'TARGET'];

/**
 * Without "as const" the keys would widen to plain strings and no longer fit the translator's
 * message keys.
 */
const LABELS = {
  FIXED: { tab: 'termDiscount.typeFixed', field: 'termDiscount.amountLabel' },
  PERCENT: { tab: 'termDiscount.typePercent', field: 'termDiscount.percentLabel' },
  TARGET: { tab: 'termDiscount.typeTarget', field: 'termDiscount.targetLabel' },
} as const;

interface DiscountDialogProps {
  /** The lines not yet booked, by VAT rate. */
  buckets: readonly { rate: number; gross: number }[];
  /**
   * Serves both the cancel button and the dialog's own way of closing.
   */
  onCancel: () => void;
  /** The discount carries the manager's PIN unchecked: the server judges it with the booking. */
  onApply: (discount: DiscountDraft) => void;
}

export function DiscountDialog({ buckets, onCancel, onApply }: DiscountDialogProps) {
  const t = useTranslator();
  const [type, setType] = useState<DiscountType>('FIXED');
  // One text per kind, so that 12,50 typed as an amount is still there after a look at the percent
  // tab. The texts of the other kinds never enter the discount.
  const [texts, setTexts] = useState({ FIXED: '', PERCENT: '', TARGET: '' });
  const [reason, setReason] = useState('');
  // While the pad is open the dialog is busy, so Escape closes the pad and leaves the dialog
  // standing.
  const [isPadOpen, setIsPadOpen] = useState(false);

  const title = t('termDiscount.title');
  const discount = enteredDiscount(type, texts[type], reason);
  // Null while the text is no number: then there is neither a total nor an error, and an empty
  // field is not marked invalid.
  const attempt = discount && tryApplyDiscount(buckets, discount);
  // A valid discount may still be worth nothing: 0 percent of 40 euros previews 40 euros, but the
  // button stays disabled.
  const canApply = attempt?.ok && attempt.result.discount > 0;

  // Neither onCancel nor onApply hides anything here; the parent has to remove the dialog.
  return (
    <>
      <Dialog label={title} busy={isPadOpen} onClose={onCancel}>
        <DialogHead title={title} />
        <div className="dialog-body discount-form">
          <Segment choices={TYPES} labelOf={(each) => t(LABELS[each].tab)} chosen={type} onChoose={setType} />
          <label className="field discount-value">
            <span>{t(LABELS[type].field)}</span>
            <input
              type="text"
              inputMode="decimal"
              autoComplete="off"
              data-autofocus
              aria-invalid={attempt?.ok === false}
              value={texts[type]}
              onChange={(event) => setTexts({ ...texts, [type]: event.target.value })}
            />
          </label>
          <label className="field">
            <span>{t('termDiscount.reasonLabel')}</span>
            <input
              type="text"
              placeholder={t('termDiscount.reasonPlaceholder')}
              value={reason}
              onChange={(event) => setReason(event.target.value)}
            />
          </label>
          <div className="discount-preview">
            {attempt?.ok && (
              <output>
                <MoneyText
                  amount={attempt.result.totalGross}
                  text={(amount) => t('termDiscount.newTotal', { amount })}
                />
              </output>
            )}
            {attempt?.ok === false && (
              <p className="alert" role="alert">
                {t(discountErrorMessageKey(attempt.code, type))}
              </p>
            )}
          </div>
        </div>
        <DialogFoot cancel={{ label: t('suite.kasse.cancel'), onClick: onCancel }}>
          <button type="button" className="btn btn-primary" disabled={!canApply} onClick={() => setIsPadOpen(true)}>
            {t('termDiscount.apply')}
          </button>
        </DialogFoot>
      </Dialog>
      <ManagerPinPad
        open={isPadOpen}
        title={title}
        reason={t('termDiscount.managerReason')}
        onApprove={(managerPin) => discount && onApply({ ...discount, managerPin })}
        onClose={() => setIsPadOpen(false)}
      />
    </>
  );
}
