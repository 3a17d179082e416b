import './AutoClockBanner.css';
import { useSyncExternalStore } from 'react';
import { useTranslator } from '../../core/i18n/translator';
import { dismissAutoClockEvent, getAutoClockEvent, subscribeAutoClockEvent } from '../../core/offline/autoClock';

/** Tells what came of the clock-in that the PIN login started. */
export function AutoClockBanner() {
  const t = useTranslator();
  const event = useSyncExternalStore(subscribeAutoClockEvent, getAutoClockEvent);
  if (!event || event.kind === 'out') return null;

  const isOffline = event.kind !== 'in';
  const text = isOffline
    ? t('autoClock.offlineBuffered')
    : t(event.noop ? 'autoClock.alreadyIn' : 'autoClock.clockedIn', { name: event.staffName });

  return (
    <div className={isOffline ? 'launcher-banner offline' : 'launcher-banner'} role="status">
      <span aria-hidden="true">🕐</span>
      <p>{text}</p>
      <button type="button" className="icon-btn" aria-label={t('autoClock.dismiss')} onClick={dismissAutoClockEvent}>
        ✕
      </button>
    </div>
  );
}
