/*
 * Shows one view at a time, starting from a menu unless told otherwise, and leaves the server
 * calls to the hook. The hook lives as long as the dialog, so the loaded targets, the busy state
 * and the error are shared by the views. Views that pick single items get only those that are
 * still open, and each operation view gets the same way back to the menu and the same close
 * handler.
 */
import { useState } from 'react';
import { useTranslator } from '../../core/i18n/translator';
import { Dialog, DialogHead } from '../../ui/Dialog';
import { OperationMenu } from './OperationMenu';
import { CancelView, MergeView, MoveView, SplitView } from './OperationViews';
import { type OrderOpsView, openItemsOf } from './orderOps';
import { type OrderOpsInputs, useOrderOps } from './useOrderOps';
import './OrderOpsDialog.css';

interface OrderOpsDialogProps extends OrderOpsInputs {
  /** Shown after the title. */
  orderNumber: string;
  /**
   * Read on the first render only; a later change does not switch the view.
   */
  initialView?: OrderOpsView;
  /** Dismissed without a completed operation. */
  onClose: () => void;
}

/** Splits, merges, moves or cancels a booked order. Each view keeps its own ticks, so they go when it is left. */
export function OrderOpsDialog({ orderNumber, initialView = 'menu', onClose, ...inputs }: OrderOpsDialogProps) {
  const t = useTranslator();
  const ops = useOrderOps(inputs);
  const [view, setView] = useState(initialView);
  // Kept here rather than in the cancel view, so a typed reason survives a trip back to the menu.
  const [reason, setReason] = useState('');

  // An error belongs to the view being left, so it is cleared with the change.
  function show(next: OrderOpsView) {
    ops.setError(null);
    setView(next);
  }

  const openItems = openItemsOf(inputs.items);
  const frame = { ops, onBack: () => show('menu'), onClose };
  const title = (
    <>
      {t('termOps.title')}{' '}
      {orderNumber && (
        <small>
          · <bdi>{orderNumber}</bdi>
        </small>
      )}
    </>
  );

  return (
    <Dialog
      label={t('termOps.title')}
      backdropClassName="kasse-modal-backdrop dialog-over"
      className="dialog order-ops"
      busy={ops.busy}
      onClose={onClose}
    >
      <DialogHead title={title} />
      {ops.error && (
        <p className="alert order-ops-error" role="alert">
          {ops.error}
        </p>
      )}
      {view === 'menu' && <OperationMenu onPick={show} onClose={onClose} />}
      {view === 'split' && <SplitView {...frame} openItems={openItems} />}
      {view === 'merge' && <MergeView {...frame} />}
      {view === 'move' && <MoveView {...frame} openItems={openItems} />}
      {view === 'cancel' && <CancelView {...frame} reason={reason} onReasonChange={setReason} />}
    </Dialog>
  );
}
