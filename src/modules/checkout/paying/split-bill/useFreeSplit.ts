/*
 * Keeps what was typed for a free payment and derives the amount or the error from it on every
 * render. The text is cleared once a charge is recorded, so after a failure it is still there.
 */
import { useState } from 'react';
import { toCents } from '../../../../core/money/cents';
import { type FreeMode, type FreeSplitAmount, validateFreeSplitAmount } from './freeSplit';
import type { SplitMethod } from './splitStatus';
import type { SplitBill } from './useSplitBill';

export type FreeSplit = ReturnType<typeof useFreeSplit>;

/** Lives as long as the screen, so that what was typed survives a visit to another tab. */
export function useFreeSplit(bill: SplitBill) {
  const [mode, setMode] = useState<FreeMode>('amount');
  const [text, setText] = useState('');
  const [method, setMethod] = useState<SplitMethod>('CASH');
  const [paymentCount, setPaymentCount] = useState(0);

  const { unsettled } = bill;
  const entry: FreeSplitAmount = unsettled
    ? { amount: unsettled.amount }
    : validateFreeSplitAmount(mode, text, bill.open);
  // Stays at what was open before a charge in doubt, as the open amount may have fallen since.
  const rest = unsettled?.openBefore ?? bill.open;

  return {
    mode,
    text,
    method,
    ...entry,
    rest,
    canPayRest: unsettled ? unsettled.amount === rest : toCents(rest) > 0,
    setText,
    setMethod,
    chooseMode(next: FreeMode) {
      setMode(next);
      // A "50" meant as euros must not turn into 50 %.
      setText('');
    },
    payFreeAmount: (amount: number) =>
      bill.charge({
        amount,
        method,
        of: { key: `free-${bill.orderId}-${paymentCount}-${toCents(amount)}` },
        onRecorded() {
          // Gives the next payment another key even for the same amount: 5 euros twice count as
          // 0-500 and then 1-500.
          setPaymentCount(paymentCount + 1);
          setText('');
        },
      }),
  };
}
