/*
 * Shows the state, time range and net minutes of each team entry, or a single message instead of
 * the list. The order of the checks matters: an error comes first, then entries not loaded yet,
 * then an empty list. The number present is taken from `presentCount`, not counted from the rows.
 */
import './entries.css';
import type { TeamEntry } from '../../../core/api/timeclock';
import { useTranslator } from '../../../core/i18n/translator';
import type { InstantFormatter } from '../rules/berlinTime';
import { teamStateOf } from '../rules/clockState';
import { elapsedText, rangeText } from '../rules/texts';
import type { TimeClockState } from '../session/timeClockStore';

/**
 * Needs a label for each state that `teamStateOf` can return.
 */
const STATE_LABELS = { out: 'timeclock.stateOut', in: 'timeclock.stateIn', break: 'timeclock.teamOnBreak' } as const;

interface TimeClockTeamListProps {
  /** Null until they are loaded. */
  entries: TeamEntry[] | null;
  presentCount: number;
  error: TimeClockState['teamError'];
  formatTime: InstantFormatter;
}

/** The server's figures as it gave them: nothing here counts on. */
export function TimeClockTeamList({ entries, presentCount, error, formatTime }: TimeClockTeamListProps) {
  const t = useTranslator();

  // Has to come before the general check, which would catch it too and show it as an alert with
  // another text.
  if (error === 'forbidden') return <p className="clock-empty">{t('timeclock.teamForbidden')}</p>;
  // An error wins over entries that are already there: the list gives way to the message.
  if (error) {
    return (
      <p className="alert" role="alert">
        {t('timeclock.loadError')}
      </p>
    );
  }
  if (!entries) return <p className="clock-empty">{t('timeclock.loading')}</p>;
  if (entries.length === 0) return <p className="clock-empty">{t('timeclock.teamEmpty')}</p>;

  return (
    <section className="clock-team">
      <h2>
        {t('timeclock.teamTitle')} · {t('timeclock.teamPresent', { count: presentCount })}
      </h2>
      <ul>
        {entries.map((entry) => {
          // Gives both the class and the label, so the two cannot differ. A clock-out outweighs
          // `onBreak`: an entry that has both is out.
          const state = teamStateOf(entry);
          return (
            <li key={entry.id}>
              <b>
                <bdi>{entry.staffName}</bdi>
              </b>
              <p className="clock-tags">
                <span className={`clock-state state-${state}`}>{t(STATE_LABELS[state])}</span>
                {entry.corrected && <em className="clock-flag">{t('timeclock.entryCorrected')}</em>}
              </p>
              <span className="clock-range">{rangeText(t, entry, formatTime)}</span>
              <span className="clock-net">{elapsedText(t, entry.netMinutes ?? 0)}</span>
            </li>
          );
        })}
      </ul>
    </section>
  );
}
