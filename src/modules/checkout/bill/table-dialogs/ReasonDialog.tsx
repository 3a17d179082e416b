import { useState } from 'react';
import { useTranslator } from '../../../../core/i18n/translator';
import { Dialog, DialogFoot, DialogHead } from '../../../../ui/Dialog';

interface ReasonDialogProps {
  title: string;
  label: string;
  confirmLabel: string;
  busy: boolean;
  onCancel: () => void;
  /** Gets the trimmed reason, never an empty one. */
  onConfirm: (reason: string) => void;
}

export function ReasonDialog({ title, label, confirmLabel, busy, onCancel, onConfirm }: ReasonDialogProps) {
  const t = useTranslator();
  const [text, setText] = useState('');
  const reason = text.trim();

  return (
    <Dialog label={title} onClose={onCancel} onEscape={busy ? 'ignore' : 'close'}>
      <DialogHead title={title} />
      <div className="dialog-body">
        <label className="field">
          <span>{label}</span>
          <input type="text" data-autofocus value={text} onChange={(event) => setText(event.target.value)} />
        </label>
      </div>
      <DialogFoot cancel={{ label: t('suite.kasse.cancel'), onClick: onCancel }}>
        <button type="button" className="btn btn-primary" disabled={busy || !reason} onClick={() => onConfirm(reason)}>
          {confirmLabel}
        </button>
      </DialogFoot>
    </Dialog>
  );
}
