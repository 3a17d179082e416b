import type { Translator } from '../../../core/i18n/translator';
import type { InstantFormatter } from '../rules/berlinTime';
import { formatHoursMinutes } from '../rules/minutes';
import type { StampOutcome } from '../session/deliverStamp';

export function outcomeText(t: Translator, outcome: StampOutcome, formatTime: InstantFormatter): string {
  if (outcome.kind === 'offline') return t('timeclock.offlineSaved');
  if (outcome.noop) return t('timeclock.doneNoop');
  const time = formatTime(outcome.at);
  switch (outcome.action) {
    case 'in':
      return t('timeclock.doneIn', { time });
    case 'out':
      return t('timeclock.doneOut', { time, hours: formatHoursMinutes(outcome.netMinutes) });
    case 'break-start':
      return t('timeclock.doneBreakStart', { time });
    default:
      return t('timeclock.doneBreakEnd', { min: outcome.breakMinutes ?? 0 });
  }
}
