/*
 * Switches between the PIN gate and the stamping view, depending on whether `useTimeClockSession`
 * holds a session. The gate hands the PIN to `identify`; once that yields a session, the stamping
 * view takes its place.
 */
import './TimeClockScreen.css';
import { getVenueId } from '../../core/device/device';
import { useTranslator } from '../../core/i18n/translator';
import { useSessionStore } from '../../core/session/sessionStore';
import { TimeClockPinGate } from './gate/TimeClockPinGate';
import { useTimeClockSession } from './session/useTimeClockSession';
import { PendingNote } from './stamping/PendingNote';
import { StampingView } from './stamping/StampingView';

/** Needs no operator: whoever stamps gives their own PIN. */
export function TimeClockScreen({ onBack }: { onBack?: () => void }) {
  const t = useTranslator();
  // With `||`, an empty venue id in the store also falls back to the one of the device.
  const venueId = useSessionStore((session) => session.venueId) || getVenueId();
  // Called before the check for a venue, because hooks must run in the same order on every render.
  // It therefore has to cope with a missing venue too.
  const clock = useTimeClockSession(venueId);

  if (!venueId) {
    return (
      <div className="clock-placeholder">
        <span aria-hidden="true">🕐</span>
        <p>{t('timeclock.noVenue')}</p>
      </div>
    );
  }

  return (
    <div className="clock-screen">
      {clock.session ? (
        <StampingView clock={clock} session={clock.session} onBack={onBack} />
      ) : (
        <TimeClockPinGate
          busy={clock.identifying}
          errorKind={clock.errorKind}
          errorText={clock.error}
          onSubmit={clock.identify}
          onBack={onBack}
        >
          <PendingNote count={clock.pending} />
        </TimeClockPinGate>
      )}
    </div>
  );
}

/** The time clock as a page of its own, in place of the PIN login. */
export function TimeClockEntryScreen({ onBack }: { onBack: () => void }) {
  return (
    <main className="clock-page">
      <TimeClockScreen onBack={onBack} />
    </main>
  );
}
