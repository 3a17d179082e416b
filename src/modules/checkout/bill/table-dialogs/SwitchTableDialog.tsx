import { useTranslator } from '../../../../core/i18n/translator';
import { Dialog, DialogFoot, DialogHead } from '../../../../ui/Dialog';
import './SwitchTableDialog.css';

interface SwitchTableDialogProps {
  itemCount: number;
  targetName: string;
  onCancel: () => void;
  onKeep: () => void;
  onDiscard: () => void;
}

/** Asks what becomes of the lines not yet booked when another table is chosen. */
export function SwitchTableDialog({ itemCount, targetName, onCancel, onKeep, onDiscard }: SwitchTableDialogProps) {
  const t = useTranslator();
  const title = t('suite.kasse.switchTitle');

  return (
    <Dialog label={title} className="dialog switch-table" onClose={onCancel}>
      <DialogHead title={title} />
      <p className="dialog-body">{t('suite.kasse.switchBody', { count: itemCount, target: targetName })}</p>
      <DialogFoot cancel={{ label: t('suite.kasse.cancel'), onClick: onCancel }}>
        <button type="button" className="btn btn-danger" onClick={onDiscard}>
          {t('suite.kasse.switchDiscard')}
        </button>
        <button type="button" className="btn btn-primary" onClick={onKeep}>
          {t('suite.kasse.switchKeep')}
        </button>
      </DialogFoot>
    </Dialog>
  );
}
