import './StampingView.css';
import { useEffect, useState } from 'react';
import { useLocale } from 'use-intl';
import type { TimeClockSession } from '../../../core/api/timeclock';
import { type Translator, useTranslator } from '../../../core/i18n/translator';
import { setBackHandler } from '../../../core/navigation/backHandler';
import { Segment } from '../../../ui/Segment';
import { useNow } from '../../../ui/useNow';
import { TimeCorrectionDialog } from '../correction/TimeCorrectionDialog';
import { useCorrection } from '../correction/useCorrection';
import { TimeClockMyEntries } from '../entries/TimeClockMyEntries';
import { TimeClockTeamList } from '../entries/TimeClockTeamList';
import { formatClockDateTime, formatClockTime } from '../rules/berlinTime';
import { clockStateOf } from '../rules/clockState';
import { liveSums } from '../rules/minutes';
import type { TimeClock } from '../session/useTimeClockSession';
import { outcomeText } from './outcomeText';
import { PendingNote } from './PendingNote';
import { TimeClockActions } from './TimeClockActions';
import { TimeClockStatus } from './TimeClockStatus';

export const CLOCK_TICK_MS = 20_000;

interface StampingViewProps {
  clock: TimeClock;
  session: TimeClockSession;
  onBack?: () => void;
}

/** Lives as long as one person's session: no tab, dialog or notice is left for the next. */
export function StampingView({ clock, session, onBack }: StampingViewProps) {
  const t = useTranslator();
  const locale = useLocale();
  const now = useNow(CLOCK_TICK_MS);
  const [tab, setTab] = useState<'mine' | 'team'>('mine');
  const correction = useCorrection(clock.correct);
  const isOnTeam = tab === 'team' && session.canManageTeam;
  const errorText = errorTextOf(t, clock);
  const formatTime = (instant: string) => formatClockTime(instant, locale);

  useEffect(() =>
    setBackHandler(() => {
      if (correction.dialog) correction.close();
      else if (isOnTeam) setTab('mine');
      else clock.release();
      return true;
    }),
  );

  function refresh() {
    void clock.refresh();
    if (isOnTeam) void clock.loadTeam();
  }

  function openTeam() {
    setTab('team');
    void clock.loadTeam();
  }

  return (
    <div className="clock">
      <header className="clock-head">
        <h1>{t('timeclock.greeting', { name: session.staff.name })}</h1>
        <button type="button" className="btn" onClick={refresh}>
          ⟳ {t('timeclock.refresh')}
        </button>
        <button type="button" className="btn" onClick={clock.release}>
          {t('timeclock.signOff')}
        </button>
        {onBack && (
          <button type="button" className="btn" onClick={onBack}>
            {t('timeclockScreen.back')}
          </button>
        )}
      </header>
      <div className="clock-now">
        <TimeClockStatus open={session.open} now={now} formatTime={formatTime} />
        <TimeClockActions
          state={clockStateOf(session.open)}
          queuedState={clock.queuedState}
          busy={clock.busy}
          onStamp={clock.stamp}
        />
      </div>
      {clock.outcome && (
        <p className={`clock-outcome ${clock.outcome.kind}`} role="status">
          {outcomeText(t, clock.outcome, formatTime)}
        </p>
      )}
      {correction.savedNotice && (
        <p className="clock-outcome ok" role="status">
          {correction.savedNotice}
        </p>
      )}
      <PendingNote count={clock.pending} />
      {errorText && (
        <p className="alert" role="alert">
          {errorText}
        </p>
      )}
      {session.canManageTeam && (
        <Segment
          label={t('timeclock.tabTeam')}
          className="clock-tabs"
          choices={['mine', 'team']}
          labelOf={(choice) => t(choice === 'mine' ? 'timeclock.tabMine' : 'timeclock.tabTeam')}
          chosen={tab}
          onChoose={(choice) => (choice === 'team' ? openTeam() : setTab(choice))}
        />
      )}
      {isOnTeam ? (
        <TimeClockTeamList
          entries={clock.team}
          presentCount={clock.teamPresent}
          error={clock.teamError}
          formatTime={formatTime}
        />
      ) : (
        <TimeClockMyEntries
          entries={session.day.entries}
          {...liveSums(session, now)}
          now={now}
          offline={clock.pending > 0}
          formatTime={formatTime}
          formatDateTime={(instant) => formatClockDateTime(instant, locale)}
          onCorrect={correction.open}
        />
      )}
      {correction.dialog && (
        <TimeCorrectionDialog
          {...correction.dialog}
          busy={clock.busy}
          onCancel={correction.close}
          onSubmit={correction.submit}
        />
      )}
    </div>
  );
}

function errorTextOf(t: Translator, { errorKind, error, hasStampFailed }: TimeClock): string | null {
  // A forbidden correction is its dialog's business; nobody must walk away from a forbidden stamp untold.
  if (errorKind === 'forbidden') return hasStampFailed ? t('timeclock.correctForbidden') : null;
  return errorKind && (error ?? t('timeclock.loadError'));
}
