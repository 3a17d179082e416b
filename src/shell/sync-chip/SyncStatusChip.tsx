import './SyncStatusChip.css';
import { useRef, useState } from 'react';
import { type MessageKey, useTranslator } from '../../core/i18n/translator';
import { useSessionStore } from '../../core/session/sessionStore';
import { SyncStatusPanel } from './SyncStatusPanel';
import { usePendingOrderActions } from './usePendingOrderActions';

const STATUS_LABELS = new Map<string, MessageKey>([
  ['connecting', 'termSyncStatus.labelConnecting'],
  ['connected', 'termSyncStatus.labelConnected'],
  ['reconnecting', 'termSyncStatus.labelReconnecting'],
  ['offline', 'termSyncStatus.labelOffline'],
  ['auth_error', 'termSyncStatus.labelAuthError'],
]);

export function SyncStatusChip() {
  const t = useTranslator();
  const syncStatus = useSessionStore((state) => state.syncStatus);
  const count = useSessionStore((state) => state.pendingOrders.length);
  const [isOpen, setOpen] = useState(false);
  // Held here, so that a failure is still shown when the panel is opened again.
  const actions = usePendingOrderActions();
  const chipRef = useRef<HTMLButtonElement>(null);
  const labelKey = STATUS_LABELS.get(syncStatus);

  function close() {
    setOpen(false);
    chipRef.current?.focus();
  }

  return (
    <div className="pos-sync">
      <button
        ref={chipRef}
        type="button"
        className={`pos-sync-chip ${syncStatus}`}
        title={t('termSyncStatus.chipTitle')}
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        {labelKey ? t(labelKey) : syncStatus}
        {count > 0 && t('termSyncStatus.pendingSuffix', { count })}
      </button>
      {isOpen && <SyncStatusPanel actions={actions} onClose={close} />}
    </div>
  );
}
