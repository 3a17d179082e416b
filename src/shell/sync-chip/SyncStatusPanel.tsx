import './SyncStatusPanel.css';
import { useTranslator } from '../../core/i18n/translator';
import type { PendingOrder } from '../../core/session/sessionState';
import { useSessionStore } from '../../core/session/sessionStore';
import type { PendingOrderActions } from './usePendingOrderActions';

const LISTED_ORDERS = 10;
/** Of the end: ids begin with the time of the sale, and so alike. */
const SHOWN_ID_LENGTH = 8;

/** Not modal: selling goes on beside it. */
export function SyncStatusPanel({ actions, onClose }: { actions: PendingOrderActions; onClose: () => void }) {
  const t = useTranslator();
  const syncStatus = useSessionStore((state) => state.syncStatus);
  const orders = useSessionStore((state) => state.pendingOrders);

  return (
    <div className="pos-sync-panel" role="dialog" aria-label={t('termSyncStatus.detailAriaLabel')}>
      <h2>{t('termSyncStatus.title')}</h2>
      <dl>
        <dt>{t('termSyncStatus.statusLabel')}</dt>
        <dd>{syncStatus}</dd>
        <dt>{t('termSyncStatus.pendingOrdersLabel')}</dt>
        <dd>{orders.length}</dd>
        <dt>{t('termSyncStatus.withErrorLabel')}</dt>
        <dd>{orders.filter((order) => order.status === 'failed').length}</dd>
      </dl>
      {actions.error !== undefined && (
        <p className="alert" role="alert">
          {t('termSyncStatus.actionFailed', { error: actions.error })}
        </p>
      )}
      {orders.length > 0 && (
        <ul>
          {orders.slice(0, LISTED_ORDERS).map((order) => (
            <PendingOrderLine key={order.clientGeneratedId} order={order} actions={actions} />
          ))}
        </ul>
      )}
      <button type="button" className="btn" onClick={onClose}>
        {t('termSyncStatus.close')}
      </button>
    </div>
  );
}

function PendingOrderLine({ order, actions }: { order: PendingOrder; actions: PendingOrderActions }) {
  const t = useTranslator();
  const { clientGeneratedId: id, status, retries, lastError } = order;
  const { busyId, retry, discard, guard } = actions;

  return (
    <li className={`pos-sync-order ${status}`}>
      <p>
        <code dir="ltr">…{id.slice(-SHOWN_ID_LENGTH)}</code> {status}
        {retries > 0 && t('termSyncStatus.retryInfo', { count: retries })}
        {lastError && t('termSyncStatus.errorInfo', { error: lastError })}
      </p>
      {status === 'failed' && (
        <div className="pos-sync-order-actions">
          {retry && (
            <button type="button" className="btn" disabled={busyId === id} onClick={() => retry(id)}>
              {t('termSyncStatus.retryAction')}
            </button>
          )}
          <button type="button" className="btn" disabled={busyId === id} onClick={guard(() => discard(id))}>
            {t('termSyncStatus.discardAction')}
          </button>
        </div>
      )}
    </li>
  );
}
