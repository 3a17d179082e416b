/*
 * Lists time entries below the sums of the day and the week, or shows one line of text when there
 * are none. The sums arrive ready counted, whereas a row works out its net minutes from the entry
 * and `now`, so a running entry without a figure from the server grows as the parent passes a
 * later `now`. Nothing is edited here: the button of a row hands its entry to `onCorrect`.
 */
import './entries.css';
import type { CorrectionInfo, TimeEntry } from '../../../core/api/timeclock';
import { useTranslator } from '../../../core/i18n/translator';
import type { InstantFormatter } from '../rules/berlinTime';
import { decimalHours, entryNetMinutes } from '../rules/minutes';
import { elapsedText, endText, rangeText } from '../rules/texts';

interface Formatters {
  formatTime: InstantFormatter;
  formatDateTime: InstantFormatter;
}

interface RowProps extends Formatters {
  now: number;
  /** Stamps wait in the queue: the entries are not what they will be. */
  offline: boolean;
  onCorrect: (entry: TimeEntry) => void;
}

interface TimeClockMyEntriesProps extends RowProps {
  entries: TimeEntry[];
  dayMinutes: number;
  weekMinutes: number;
}

/**
 * What the list does not use itself is gathered in `row` and spread onto each `EntryRow`, so a
 * prop added to `RowProps` gets there without a change here.
 */
export function TimeClockMyEntries({ entries, dayMinutes, weekMinutes, ...row }: TimeClockMyEntriesProps) {
  const t = useTranslator();

  return (
    <div className="clock-mine">
      <dl className="clock-sums">
        <Sum label={t('timeclock.sumDay')} minutes={dayMinutes} />
        <Sum label={t('timeclock.sumWeek')} minutes={weekMinutes} />
      </dl>
      {entries.length === 0 ? (
        <p className="clock-empty">{t('timeclock.listEmpty')}</p>
      ) : (
        <ul className="clock-entries">
          {entries.map((entry) => (
            <EntryRow key={entry.id} entry={entry} {...row} />
          ))}
        </ul>
      )}
    </div>
  );
}

/**
 * Writes the same minutes twice, once through `elapsedText` and once as decimal hours: 465 also
 * reads as 7.75.
 */
function Sum({ label, minutes }: { label: string; minutes: number }) {
  const t = useTranslator();

  return (
    <div>
      <dt>{label}</dt>
      <dd>
        <span>{elapsedText(t, minutes)}</span>{' '}
        <small>{t('timeclock.hoursShort', { hours: decimalHours(minutes) })}</small>
      </dd>
    </div>
  );
}

function EntryRow({ entry, now, offline, onCorrect, ...formatters }: RowProps & { entry: TimeEntry }) {
  const t = useTranslator();
  const { breakMinutes, breaks, corrected, lastCorrection } = entry;

  // The break minutes are compared with 0 because a bare `breakMinutes &&` would print the 0.
  // Minutes and number of breaks are tested apart: a first break that has booked nothing yet still
  // shows in the count. `canCorrect` decides whether there is a button at all; being offline only
  // disables it and changes its title.
  return (
    <li className={corrected ? 'corrected' : undefined}>
      <div className="clock-entry">
        <b>{rangeText(t, entry, formatters.formatTime)}</b>
        <span className="clock-net">{elapsedText(t, entryNetMinutes(entry, now))}</span>
        <p className="clock-tags">
          {breakMinutes > 0 && <span>{t('timeclock.breakSoFar', { min: breakMinutes })}</span>}
          {breaks.length > 0 && <span>{t('timeclock.entryBreaks', { count: breaks.length })}</span>}
          {corrected && <em className="clock-flag">{t('timeclock.entryCorrected')}</em>}
        </p>
        {lastCorrection && <CorrectionNote correction={lastCorrection} {...formatters} />}
      </div>
      {entry.canCorrect && (
        <button
          type="button"
          className="btn"
          disabled={offline}
          title={t(offline ? 'timeclock.offlineNoCorrection' : 'timeclock.correctOpen')}
          onClick={() => onCorrect(entry)}
        >
          {t('timeclock.correctOpen')}
        </button>
      )}
    </li>
  );
}

/**
 * Shows the times from before the last correction, while the row above it shows those that count
 * now. A correction without a reason fills the placeholder with an empty text, so that the
 * sentence is still complete.
 */
function CorrectionNote({ correction, formatTime, formatDateTime }: Formatters & { correction: CorrectionInfo }) {
  const t = useTranslator();
  const { prevClockIn, prevClockOut, at, reason } = correction;

  return (
    <small>
      <span>
        {t('timeclock.correctOriginal', { from: formatTime(prevClockIn), to: endText(t, prevClockOut, formatTime) })}
      </span>
      {' · '}
      <span>{t('timeclock.correctBy', { time: formatDateTime(at), reason: reason ?? '' })}</span>
    </small>
  );
}
