/*
 * Holds the dialog in which a bill is split and decides which of its parts can be seen. The bill
 * hook supplies the status, the lock and the last error, and the three ways of splitting are built
 * on that one bill, so a charge in one of them locks the tabs. The summary and messages sit above
 * the panel of the chosen tab.
 */
import { useState } from 'react';
import { useTranslator } from '../../../../core/i18n/translator';
import { Dialog, DialogHead } from '../../../../ui/Dialog';
import { Segment } from '../../../../ui/Segment';
import { EvenSplitPanel } from './EvenSplitPanel';
import { FreeSplitPanel } from './FreeSplitPanel';
import { SplitByItemsPanel } from './SplitByItemsPanel';
import { PaidBanner } from './SplitControls';
import { SplitSummary } from './SplitSummary';
import { isPaidInFull, isSettled } from './splitStatus';
import { useEvenSplit } from './useEvenSplit';
import { useFreeSplit } from './useFreeSplit';
import { type SplitBillInputs, useSplitBill } from './useSplitBill';
import './SplitBillScreen.css';

const TABS = {
  items: 'termPayment.splitTabItems',
  even: 'termPayment.splitTabEven',
  free: 'termPayment.splitTabFree',
} as const;

/** Several guests pay one booked order: by items, evenly or by free amounts. Every part is recorded at once. */
export function SplitBillScreen({ onClose, ...inputs }: SplitBillInputs & { onClose: () => void }) {
  const t = useTranslator();
  const [tab, setTab] = useState<keyof typeof TABS>('items');
  const bill = useSplitBill(inputs);
  // Called whichever tab is open, as hooks must be, and told whether its own is. It may return
  // nothing, so the panel waits for it. The plan and the free entry are held here and not in their
  // panels, which come and go with the tabs.
  const even = useEvenSplit(bill, tab === 'even');
  const free = useFreeSplit(bill);

  const { status, isUnavailable, busy, error } = bill;
  // Settled is not the same as paid in full. An order with a total of 0 has nothing open and turns
  // the foot button into the one for done, but it gets no banner. The items panel does not depend
  // on this and stays visible after the end, while the other two disappear once nothing can be
  // charged.
  const isOver = isSettled(status);
  // The last share may have arrived without an answer: it must still be there to be repeated.
  const canCharge = status !== undefined && (!isOver || bill.unsettled !== undefined);
  const title = t('termPayment.splitScreenTitle');

  return (
    <Dialog
      label={title}
      onClose={onClose}
      busy={busy}
      backdropClassName="kasse-modal-backdrop split-backdrop"
      className="dialog split-dialog"
    >
      <DialogHead title={title} close={{ label: t('termPayment.cancel'), onClick: () => onClose(), disabled: busy }} />
      <div className="split-top">
        {isUnavailable && (
          <p className="alert" role="alert">
            {t('termPayment.splitStatusUnavailable')}
          </p>
        )}
        <SplitSummary status={status} />
        {isPaidInFull(status) && <PaidBanner text={t('termPayment.splitAllPaidBanner')} />}
        {!isUnavailable && (
          <Segment
            className="split-tabs"
            choices={['items', 'even', 'free']}
            labelOf={(each) => t(TABS[each])}
            chosen={tab}
            disabled={bill.isLocked}
            onChoose={setTab}
          />
        )}
        {error !== undefined && (
          <p className="alert" role="alert">
            {t('termPayment.splitItemsError', { msg: error })}
          </p>
        )}
      </div>
      {tab === 'items' && !isUnavailable && <SplitByItemsPanel bill={bill} />}
      {tab === 'even' && canCharge && even && <EvenSplitPanel bill={bill} even={even} />}
      {tab === 'free' && canCharge && <FreeSplitPanel bill={bill} free={free} />}
      <footer className="split-foot">
        <button type="button" className="btn" disabled={busy} onClick={() => onClose()}>
          {t(isOver ? 'termPayment.splitItemsDone' : 'termPayment.cancel')}
        </button>
      </footer>
    </Dialog>
  );
}
