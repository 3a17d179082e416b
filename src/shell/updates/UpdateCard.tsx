/*
 * Draws the update card from the state that `useAppUpdate` holds, with one view per phase or group
 * of phases. The buttons call functions of the hook, and the state these set picks the next view.
 * Nothing here keeps state of its own.
 */
import { useTranslator } from '../../core/i18n/translator';
import { useAppUpdate } from './useAppUpdate';
import './UpdateCard.css';

/** The content of the settings dialog's card for updates. */
export function UpdateCard() {
  return (
    <div className="update-card">
      <UpdateStep {...useAppUpdate()} />
    </div>
  );
}

function UpdateStep({ state, check, restartAndInstall, installApk, dismiss }: ReturnType<typeof useAppUpdate>) {
  const t = useTranslator();
  const button = (label: string, onClick: () => void, className = 'btn') => (
    <button type="button" className={className} onClick={onClick}>
      {label}
    </button>
  );

  switch (state.phase) {
    case 'idle':
      return button(t('appUpdate.checkButton'), check);
    // The names of these phases are also the last part of their text keys, so a phase can only be
    // renamed together with its key.
    case 'checking':
    case 'upToDate':
    case 'installing':
      return <p className="update-card-note">{t(`appUpdate.${state.phase}`)}</p>;
    // There is no button here: the way on is an event of the updater or a failed download.
    case 'downloading':
      return (
        <>
          <p>{t('appUpdate.updateAvailable', { version: state.version })}</p>
          <p className="update-card-note" role="status">
            {t('appUpdate.downloading', { percent: state.percent })}
          </p>
        </>
      );
    case 'downloaded':
      return (
        <>
          <p>{t('appUpdate.downloadedReady', { version: state.version })}</p>
          {button(t('appUpdate.restartInstall'), restartAndInstall, 'btn btn-primary')}
          {button(t('appUpdate.cancelButton'), dismiss)}
        </>
      );
    // A mandatory update swaps the cancel button for a warning, so this view offers no way back to
    // `idle`.
    case 'available': {
      const { latest, mandatory, apkUrl } = state.result;
      return (
        <>
          <p>{t('appUpdate.updateAvailable', { version: latest })}</p>
          {mandatory && (
            <p className="alert alert-warning" role="alert">
              {t('appUpdate.mandatoryHint')}
            </p>
          )}
          {button(t('appUpdate.installButton'), () => installApk(apkUrl), 'btn btn-primary')}
          {!mandatory && button(t('appUpdate.cancelButton'), dismiss)}
        </>
      );
    }
    // An empty message falls back on the general text too, which `??` would not do.
    case 'error':
      return (
        <>
          <p className="alert" role="alert">
            {state.message || t('settings.unknownError')}
          </p>
          {button(t('settings.close'), dismiss)}
        </>
      );
  }
}
