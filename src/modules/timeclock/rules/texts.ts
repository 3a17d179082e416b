import type { Translator } from '../../../core/i18n/translator';
import type { InstantFormatter } from './berlinTime';
import { splitHoursMinutes } from './minutes';

export const elapsedText = (t: Translator, minutes: number): string =>
  t('timeclock.elapsed', splitHoursMinutes(minutes));

export const endText = (t: Translator, clockOut: string | null, formatTime: InstantFormatter): string =>
  clockOut ? formatTime(clockOut) : t('timeclock.entryOpen');

export const rangeText = (
  t: Translator,
  { clockIn, clockOut }: { clockIn: string; clockOut: string | null },
  formatTime: InstantFormatter,
): string => `${formatTime(clockIn)} – ${endText(t, clockOut, formatTime)}`;
