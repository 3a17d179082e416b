import { useState } from 'react';
import { useTranslator } from '../../../../core/i18n/translator';
import { listAllPrinters, type PrinterConfig } from '../../../../core/preferences/printers';
import { Dialog } from '../../../../ui/Dialog';
import type { PaymentResult } from '../../sale/steps/paymentRecords';
import { type PaymentInputs, PayView } from './PayView';
import { PrinterChoice } from './PrinterChoice';
import { ReceiptView } from './ReceiptView';
import './PaymentDialog.css';

interface PaymentDialogProps extends PaymentInputs {
  /** Turns the dialog into its receipt view. */
  result?: PaymentResult | null;
  onPrintReceipt: (printer: PrinterConfig) => void;
  /** Answers whether the receipt was sent. */
  onEmailReceipt: (email: string) => Promise<boolean>;
}

export function PaymentDialog({ result, onPrintReceipt, onEmailReceipt, ...inputs }: PaymentDialogProps) {
  const t = useTranslator();
  const [printers] = useState(listAllPrinters);
  const [printerId, setPrinterId] = useState<string>();

  const printer = printers.find(({ id }) => id === printerId) ?? printers[0];
  const printerChoice = printers.length > 1 && (
    <PrinterChoice printers={printers} chosenId={printer.id} onChoose={setPrinterId} />
  );

  return (
    <Dialog
      // The receipt view starts at its top and takes the focus, wherever the pay view was left.
      key={result ? 'receipt' : 'pay'}
      label={t(result ? 'suite.kasse.receiptTitle' : 'suite.kasse.payTitle')}
      onClose={inputs.onClose}
      busy={inputs.busy}
      onClickBeside="ignore"
      backdropClassName="kasse-modal-backdrop pay-backdrop"
      className={result ? 'pay-sheet pay-sheet-receipt' : 'pay-sheet'}
    >
      {result ? (
        <ReceiptView
          result={result}
          message={inputs.message}
          printerChoice={printerChoice}
          onPrint={() => onPrintReceipt(printer)}
          onEmail={onEmailReceipt}
          onDone={inputs.onClose}
        />
      ) : (
        <PayView {...inputs} printer={printer} printerChoice={printerChoice} />
      )}
    </Dialog>
  );
}
