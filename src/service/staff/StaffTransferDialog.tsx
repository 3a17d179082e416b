import { useEffect, useState } from 'react';
import { describeFailure } from '../../core/i18n/describeFailure';
import { useTranslator } from '../../core/i18n/translator';
import { trimmed } from '../../core/values';
import { Dialog, DialogFoot, DialogHead } from '../../ui/Dialog';
import { useIsOpen } from '../../ui/useIsOpen';
import { useOneAtATime } from '../../ui/useOneAtATime';
import { loadStaffList, type StaffList } from './staffList';
import './StaffTransferDialog.css';

interface StaffTransferDialogProps {
  /** The staff list itself is read without it. */
  token: string;
  venueId: string;
  /** Who serves the order now. */
  currentStaffId?: string | null;
  onClose: () => void;
  /** A failure is shown in the dialog; after a success the caller closes it. */
  onConfirm: (staffId: string, reason?: string) => unknown;
  /** The dialog can be closed while the transfer runs: the screen then shows the text of its failure. */
  onFailureAfterClose?: (text: string) => void;
}

export function StaffTransferDialog(props: StaffTransferDialogProps) {
  const { venueId, currentStaffId, onClose, onConfirm, onFailureAfterClose } = props;
  const t = useTranslator();
  const [list, setList] = useState<StaffList | null>(null);
  const [hasLoadFailed, setHasLoadFailed] = useState(false);
  const [chosenId, setChosenId] = useState<string | null>(null);
  const [reason, setReason] = useState('');
  const [isTransferred, setIsTransferred] = useState(false);
  const [transferError, setTransferError] = useState<string | null>(null);
  const transfer = useOneAtATime();
  const busy = transfer.busy || isTransferred;
  const isOpen = useIsOpen();

  useEffect(() => {
    setHasLoadFailed(false);
    return loadStaffList(venueId, setList, () => setHasLoadFailed(true));
  }, [venueId]);

  const colleagues = list?.staff.filter(({ id }) => id !== currentStaffId) ?? [];
  const chosen = colleagues.find(({ id }) => id === chosenId);
  const error = transferError ?? (hasLoadFailed ? t('termTransfer.loadFailed') : null);

  async function confirm() {
    if (!chosen) return setTransferError(t('termTransfer.selectStaff'));
    await transfer.run(async () => {
      setTransferError(null);
      try {
        await onConfirm(chosen.id, trimmed(reason));
        setIsTransferred(true);
      } catch (failure) {
        const text = describeFailure(failure, t);
        if (isOpen()) setTransferError(text);
        else onFailureAfterClose?.(text);
      }
    });
  }

  return (
    <Dialog label={t('termTransfer.title')} testId="transfer-modal" onClose={onClose} onEscape="ignore">
      <DialogHead title={t('termTransfer.title')} subtitle={t('termTransfer.subtitle')} />
      <div className="dialog-body transfer-body">
        {list?.isCached && (
          <p className="alert alert-warning" role="status" data-testid="transfer-offline-hint">
            {t('termTransfer.offlineHint')}
          </p>
        )}
        <div className="transfer-staff">
          {colleagues.length === 0 && <p>{t('termTransfer.noStaff')}</p>}
          {colleagues.map(({ id, name, role }) => (
            <button
              key={id}
              type="button"
              data-testid={`transfer-staff-${id}`}
              aria-pressed={id === chosenId}
              onClick={() => setChosenId(id)}
            >
              <span>
                <bdi>{name}</bdi>
              </span>{' '}
              <small className="hint">{role}</small>
            </button>
          ))}
        </div>
        <label className="field">
          <span>{t('termTransfer.reasonLabel')}</span>
          <input
            type="text"
            data-testid="transfer-reason"
            placeholder={t('termTransfer.reasonPlaceholder')}
            value={reason}
            onChange={(event) => setReason(event.target.value)}
          />
        </label>
      </div>
      {error && (
        <p className="alert transfer-error" role="alert">
          <bdi>{error}</bdi>
        </p>
      )}
      <DialogFoot cancel={{ label: t('termTransfer.cancel'), onClick: onClose, disabled: busy }}>
        <button
          type="button"
          className="btn btn-primary"
          data-testid="transfer-confirm"
          disabled={busy || !chosen}
          onClick={confirm}
        >
          {t(busy ? 'termTransfer.transferring' : 'termTransfer.confirm')}
        </button>
      </DialogFoot>
    </Dialog>
  );
}
