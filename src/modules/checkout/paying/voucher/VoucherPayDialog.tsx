/*
 * Lets a voucher pay an order in full or in part, in two steps. While no balance is known the
 * footer offers to check the code; after that it offers to redeem, up to the open amount. If the
 * outcome of a redemption is unknown, the code is locked and the same button sends the same
 * request again. The code and its balance live in useVoucherCheck, the redemption error and the
 * amount open at sending in the component.
 */
import { useState } from 'react';
import { isErrorAnswer, isRefusal } from '../../../../core/api/errors';
import type { ManualPaymentAnswer } from '../../../../core/api/payment';
import { useTranslator } from '../../../../core/i18n/translator';
import { usePaymentInDoubt } from '../../../../service/order-state/orderBook';
import type { SplitStatus } from '../../../../service/order-state/splitStatus';
import { Dialog, DialogFoot, DialogHead } from '../../../../ui/Dialog';
import { Money } from '../../../../ui/Money';
import { useOneAtATime } from '../../../../ui/useOneAtATime';
import { newRequestKey, sendPayment } from '../../sale/steps/paymentAttempts';
import { useVoucherCheck } from './useVoucherCheck';
import { stillOpenAfterVoucher, voucherRedeemAmount } from './voucherRules';
import './VoucherPayDialog.css';

interface VoucherPayDialogProps {
  token: string;
  orderId: string;
  /** Euros. */
  openAmount: number;
  /**
   * Handed to sendPayment as the state before the payment.
   */
  status: SplitStatus;
  staffId?: string;
  onCancel: () => void;
  /** The dialog stays busy until the checkout has dealt with the payment. */
  onRedeemed: (amount: number, answer: ManualPaymentAnswer | undefined) => void | Promise<void>;
  onBusyChange: (isBusy: boolean) => void;
}

export function VoucherPayDialog(props: VoucherPayDialogProps) {
  const { token, orderId, staffId, onCancel, onRedeemed } = props;
  const t = useTranslator();
  const { code, editCode, check, isChecking, balance, error: checkError } = useVoucherCheck(token);
  const { busy: isRedeeming, run } = useOneAtATime(props.onBusyChange);
  const unsettled = usePaymentInDoubt(orderId)?.payment;
  const [redeemError, setRedeemError] = useState<string>();
  // Once the payment is out, the open amount may count it already.
  const [openWhenSent, setOpenWhenSent] = useState(props.openAmount);

  // Holds between two attempts as well, since the code must stay as it was sent. The redeem button
  // looks at isRedeeming alone, or a repetition could not be started.
  const isLocked = isRedeeming || unsettled !== undefined;
  // Suppose 12.50 was sent and booked, but the answer got lost: the prop falls to 0. Without the
  // kept value the amount would be 0 too, and the button for the repetition would be disabled.
  const openAmount = isLocked ? openWhenSent : props.openAmount;
  const amount = voucherRedeemAmount(balance ?? 0, openAmount);
  // A redemption error hides one from the check.
  const error = redeemError ?? (checkError && t(`posOrderPayVoucherPayDialog.${checkError}`));

  /** After a 5xx the voucher may well be debited, and a refused repetition tells what became of the order. */
  function showFailure(failure: unknown) {
    // The value of unsettled is that of the render in which the button was pressed, so it tells a
    // repetition from a first attempt. A first 403 gets the general text, a 409 on a repetition
    // its own message.
    const isInServersWords = isErrorAnswer(failure) && (!isRefusal(failure) || unsettled !== undefined);
    setRedeemError((isInServersWords && failure.message) || t('posOrderPayVoucherPayDialog.errorRedeemFailed'));
  }

  async function redeem() {
    // A payment in doubt goes out again as it was, with its old request key. A new key is made for
    // a fresh redemption only.
    const request = unsettled ?? {
      orderId,
      amount,
      method: 'VOUCHER',
      voucherCode: code.trim(),
      staffId,
      requestKey: newRequestKey(amount),
    };
    // Changes nothing on a repetition, where openAmount is already the kept value.
    setOpenWhenSent(openAmount);
    setRedeemError(undefined);
    // With both handlers in one call, an error thrown by onRedeemed does not reach showFailure,
    // which would report a payment that went through as failed.
    await sendPayment(token, request, props.status).then(
      ({ answer }) => onRedeemed(request.amount, answer),
      showFailure,
    );
  }

  return (
    <Dialog
      label={t('posOrderPayVoucherPayDialog.dialogAriaLabel')}
      onClose={onCancel}
      busy={isRedeeming}
      onEscape="close-and-pass"
      backdropClassName="kasse-modal-backdrop dialog-over"
    >
      <DialogHead title={t('posOrderPayVoucherPayDialog.title')} />
      <div className="dialog-body">
        <label className="field">
          <span>{t('posOrderPayVoucherPayDialog.codeLabel')}</span>
          <input
            type="text"
            className="voucher-code"
            data-autofocus
            autoComplete="off"
            spellCheck={false}
            placeholder={t('posOrderPayVoucherPayDialog.codePlaceholder')}
            disabled={isLocked}
            value={code}
            onChange={(event) => {
              // The redemption error has to go along with the old code, or it would cover up what
              // the next check finds.
              editCode(event.target.value);
              setRedeemError(undefined);
            }}
          />
        </label>
        {balance !== undefined && <Coverage balance={balance} openAmount={openAmount} />}
        {error && (
          <p className="alert" role="alert">
            <bdi>{error}</bdi>
          </p>
        )}
      </div>
      <DialogFoot cancel={{ label: t('suite.kasse.cancel'), onClick: onCancel, disabled: isRedeeming }}>
        {balance === undefined ? (
          <button type="button" className="btn btn-primary" disabled={isChecking} onClick={check}>
            {t(isChecking ? 'posOrderPayVoucherPayDialog.validating' : 'posOrderPayVoucherPayDialog.validate')}
          </button>
        ) : (
          <button
            type="button"
            className="btn btn-primary"
            disabled={isRedeeming || amount <= 0}
            onClick={() => run(redeem)}
          >
            {t(isRedeeming ? 'posOrderPayVoucherPayDialog.redeeming' : 'posOrderPayVoucherPayDialog.redeem')}
          </button>
        )}
      </DialogFoot>
    </Dialog>
  );
}

function Coverage({ balance, openAmount }: { balance: number; openAmount: number }) {
  const t = useTranslator();
  // With 12.50 open, a balance of 20 leaves 0 and covers the bill, while 5 leaves 7.50. A balance
  // of -3 leaves 12.50 and does not add to the debt.
  const stillOpen = stillOpenAfterVoucher(balance, openAmount);
  return (
    <div className="voucher-coverage" role="status">
      <p className="voucher-balance">
        {t('posOrderPayVoucherPayDialog.balanceLabel')} <Money amount={balance} />
      </p>
      {stillOpen === 0 ? (
        <p className="voucher-covers-all">{t('posOrderPayVoucherPayDialog.coversFull')}</p>
      ) : (
        <p className="voucher-covers-part">
          {t('posOrderPayVoucherPayDialog.coversPartial')} {t('posOrderPayVoucherPayDialog.stillOpenLabel')}{' '}
          <Money amount={stillOpen} />
        </p>
      )}
    </div>
  );
}
