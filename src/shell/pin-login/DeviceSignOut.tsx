import { getOrgName } from '../../core/device/device';
import { useTranslator } from '../../core/i18n/translator';
import { useSessionStore } from '../../core/session/sessionStore';
import { reveal } from '../../ui/reveal';

/** The question. It lies over nothing: whoever comes next may be typing a PIN. */
export function DeviceSignOut() {
  const t = useTranslator();
  const logoutDevice = useSessionStore((session) => session.logoutDevice);
  const waitingCount = useSessionStore((session) => session.pendingOrders.length);

  return (
    <div ref={reveal} className="pin-sign-out" role="alert">
      <p>{t('termPinLogin.deviceLogoutConfirm', { org: getOrgName() ?? '' })}</p>
      {waitingCount > 0 && (
        <p>
          <strong>
            {t('termSyncStatus.pendingOrdersLabel')}
            {t('termSyncStatus.pendingSuffix', { count: waitingCount })}
          </strong>
        </p>
      )}
      <button type="button" className="btn btn-danger" onClick={logoutDevice}>
        {t('termPinLogin.deviceLogoutConfirmYes')}
      </button>
    </div>
  );
}
