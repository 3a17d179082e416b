/*
 * Asks before a dish is cancelled and leaves the cancelling to its parent. While an action is
 * under way, both buttons are disabled and Escape is set to be ignored.
 */
import type { KitchenItem } from '../../../core/api/kitchen';
import { useTranslator } from '../../../core/i18n/translator';
import { Dialog, DialogFoot, DialogHead } from '../../../ui/Dialog';

interface CancelItemModalProps {
  item: KitchenItem;
  busy: boolean;
  onClose: () => void;
  /**
   * Confirming does not call `onClose`, so it is up to the parent to take the dialog away.
   */
  onConfirm: (item: KitchenItem) => void;
}

export function CancelItemModal({ item, busy, onClose, onConfirm }: CancelItemModalProps) {
  const t = useTranslator();
  return (
    <Dialog label={t('kitchen.cancelItem')} onClose={onClose} onEscape={busy ? 'ignore' : 'close'}>
      <DialogHead title={t('kitchen.cancelItem')} />
      <p className="dialog-body">{t('kitchen.confirmCancel', { name: item.name })}</p>
      <DialogFoot cancel={{ label: t('kitchen.cancelAbort'), onClick: onClose, disabled: busy }}>
        <button type="button" className="btn btn-danger" disabled={busy} onClick={() => onConfirm(item)}>
          {t('kitchen.cancelItem')}
        </button>
      </DialogFoot>
    </Dialog>
  );
}
