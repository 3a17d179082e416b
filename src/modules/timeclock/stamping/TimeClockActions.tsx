import type { StampAction } from '../../../core/api/timeclock';
import { useTranslator } from '../../../core/i18n/translator';
import { type ClockState, STAMP_ACTIONS, stampBlockReason } from '../rules/clockState';

const ACTIONS = {
  in: { glyph: '→', label: 'timeclock.actionIn' },
  'break-start': { glyph: '❙❙', label: 'timeclock.actionBreakStart' },
  'break-end': { glyph: '▶', label: 'timeclock.actionBreakEnd' },
  out: { glyph: '←', label: 'timeclock.actionOut' },
} as const;

const HINTS = {
  notIn: 'timeclock.hintNotIn',
  alreadyIn: 'timeclock.hintAlreadyIn',
  onBreak: 'timeclock.hintOnBreak',
  noBreak: 'timeclock.hintNoBreak',
} as const;

interface TimeClockActionsProps {
  state: ClockState;
  /** Queued stamps may yet be refused: what either state allows can be stamped. */
  queuedState: ClockState | null;
  busy: boolean;
  onStamp: (action: StampAction) => void;
}

export function TimeClockActions({ state, queuedState, busy, onStamp }: TimeClockActionsProps) {
  const t = useTranslator();

  return (
    <div className="clock-actions" role="group" aria-label={t('timeclock.identifyTitle')}>
      {STAMP_ACTIONS.map((action) => {
        const label = t(ACTIONS[action].label);
        const reason = stampBlockReason(action, queuedState ?? state) && stampBlockReason(action, state);
        const hint = reason && t(HINTS[reason]);
        return (
          <button
            key={action}
            type="button"
            className={reason && 'blocked'}
            disabled={busy || reason !== undefined}
            title={hint ?? label}
            aria-label={hint ? `${label} — ${hint}` : label}
            onClick={() => onStamp(action)}
          >
            <i className="clock-glyph" aria-hidden="true">
              {ACTIONS[action].glyph}
            </i>
            <b>{label}</b> {hint && <small>{hint}</small>}
          </button>
        );
      })}
    </div>
  );
}
