import type { OpenTimeSession } from '../../../core/api/timeclock';
import { useTranslator } from '../../../core/i18n/translator';
import type { InstantFormatter } from '../rules/berlinTime';
import { clockStateOf } from '../rules/clockState';
import { openBreakMinutes, openNetMinutes } from '../rules/minutes';
import { elapsedText } from '../rules/texts';

const STATES = {
  out: { glyph: '○', label: 'timeclock.stateOut' },
  in: { glyph: '●', label: 'timeclock.stateIn' },
  break: { glyph: '❙❙', label: 'timeclock.stateBreak' },
} as const;

interface TimeClockStatusProps {
  open: OpenTimeSession | null;
  now: number;
  formatTime: InstantFormatter;
}

export function TimeClockStatus({ open, now, formatTime }: TimeClockStatusProps) {
  const t = useTranslator();
  const state = clockStateOf(open);
  const breakMinutes = open ? openBreakMinutes(open, now) : 0;

  return (
    <section className={`clock-status state-${state}`} aria-live="polite">
      <span className="clock-badge">
        <i className="clock-glyph" aria-hidden="true">
          {STATES[state].glyph}
        </i>
        <span>{t(STATES[state].label)}</span>
      </span>
      {open && (
        <>
          <strong>{elapsedText(t, openNetMinutes(open, now))}</strong>
          <p>
            <span>{t('timeclock.since', { time: formatTime(open.clockIn) })}</span>
            {breakMinutes > 0 && (
              <>
                {' · '}
                <span>{t('timeclock.breakSoFar', { min: breakMinutes })}</span>
              </>
            )}
          </p>
        </>
      )}
    </section>
  );
}
