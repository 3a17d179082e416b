import { useTranslator } from '../../../../core/i18n/translator';
import { Dialog, DialogFoot, DialogHead } from '../../../../ui/Dialog';
import { useDoubleTapGuard } from '../../../../ui/useDoubleTapGuard';
import './SwitchTableDialog.css';

interface SwitchTableDialogProps {
  itemCount: number;
  targetName: string;
  /** It comes up under a finger that is ringing up. */
  isLate?: boolean;
  onCancel: () => void;
  onKeep: () => void;
  onDiscard: () => void;
}

/** Asks what becomes of the lines not yet booked when another table is chosen. */
export function SwitchTableDialog(props: SwitchTableDialogProps) {
  const { itemCount, targetName, isLate = false, onCancel, onKeep, onDiscard } = props;
  const t = useTranslator();
  const guard = useDoubleTapGuard(isLate);
  const title = t('suite.kasse.switchTitle');

  return (
    <Dialog
      label={title}
      className="dialog switch-table"
      onClose={guard(onCancel)}
      onClickBeside={isLate ? 'ignore' : undefined}
    >
      <DialogHead title={title} />
      <p className="dialog-body">{t('suite.kasse.switchBody', { count: itemCount, target: targetName })}</p>
      <DialogFoot cancel={{ label: t('suite.kasse.cancel'), onClick: guard(onCancel) }}>
        <button type="button" className="btn btn-danger" onClick={guard(onDiscard)}>
          {t('suite.kasse.switchDiscard')}
        </button>
        <button type="button" className="btn btn-primary" onClick={guard(onKeep)}>
          {t('suite.kasse.switchKeep')}
        </button>
      </DialogFoot>
    </Dialog>
  );
}
