/*
 * Shows the four order operations as buttons and reports the one picked. It starts nothing itself
 * and keeps no state; the parent decides what follows.
 */
import { useTranslator } from '../../core/i18n/translator';
import { DialogFoot } from '../../ui/Dialog';
import type { OrderOperation } from './orderOps';

/**
 * Each label is also the stem of a second text key: termOps.actionSplit leads to
 * termOps.actionSplitDesc. A new entry therefore needs both texts, and its operation must be a
 * valid OrderOperation.
 */
const ENTRIES = [
  { operation: 'split', pictogram: '✂️', label: 'termOps.actionSplit' },
  { operation: 'merge', pictogram: '🔗', label: 'termOps.actionMerge' },
  { operation: 'move', pictogram: '↔️', label: 'termOps.actionMove' },
  { operation: 'cancel', pictogram: '🗑️', label: 'termOps.actionCancel' },
] as const;

interface OperationMenuProps {
  onPick: (operation: OrderOperation) => void;
  onClose: () => void;
}

export function OperationMenu({ onPick, onClose }: OperationMenuProps) {
  const t = useTranslator();
  return (
    <>
      <div className="dialog-body order-ops-menu">
        {ENTRIES.map(({ operation, pictogram, label }) => (
          <button key={operation} type="button" onClick={() => onPick(operation)}>
            <span aria-hidden="true">{pictogram}</span>
            <b>{t(label)}</b> <small className="hint">{t(`${label}Desc`)}</small>
          </button>
        ))}
        <p className="hint">{t('termOps.managerHint')}</p>
      </div>
      <DialogFoot cancel={{ label: t('termOps.close'), onClick: onClose }} />
    </>
  );
}
