// Working time is counted on the venue's wall clock, whatever zone the device is set to.

const TIME_ZONE = 'Europe/Berlin';
const TIME_OF_DAY = /^(\d{1,2}):(\d{2})$/;

/** An ISO text, or milliseconds since the epoch. */
type Instant = string | number;

interface WallParts {
  year: number;
  /** 1 to 12. */
  month: number;
  day: number;
  hour: number;
  minute: number;
}

const TIME_FIELDS = { hour: '2-digit', minute: '2-digit', timeZone: TIME_ZONE } as const;
const DATE_TIME_FIELDS = { day: '2-digit', month: '2-digit', ...TIME_FIELDS } as const;

const wallClock = new Intl.DateTimeFormat('en-GB', { year: 'numeric', ...DATE_TIME_FIELDS, hour12: false });

export function berlinWallParts(instant: Instant): WallParts | undefined {
  const date = new Date(instant);
  if (Number.isNaN(date.getTime())) return undefined;
  const written = wallClock.formatToParts(date);
  const read = (type: keyof WallParts) => Number(written.find((part) => part.type === type)?.value);
  // Some formatters write midnight as 24.
  const hour = read('hour') % 24;
  const parts = { year: read('year'), month: read('month'), day: read('day'), hour, minute: read('minute') };
  return Object.values(parts).some(Number.isNaN) ? undefined : parts;
}

const readAsUtc = ({ year, month, day, hour, minute }: WallParts) => Date.UTC(year, month - 1, day, hour, minute);

/** A time that the clock skips in spring lands an hour later; of one that it shows twice in autumn, the second. */
export function berlinWallTimeToInstant(parts: WallParts): string | undefined {
  const wanted = readAsUtc(parts);
  let guess = wanted;
  // The first correction may cross a change of the clocks.
  for (let pass = 0; pass < 2; pass++) {
    const shown = berlinWallParts(guess);
    if (!shown) return undefined;
    const offBy = wanted - readAsUtc(shown);
    if (offBy === 0) break;
    guess += offBy;
  }
  return new Date(guess).toJSON() ?? undefined;
}

/** A typed "7:05" or "07:05" on the Berlin day of the reference. */
export function parseBerlinTimeOfDay(reference: Instant, text: string): string | undefined {
  const typed = TIME_OF_DAY.exec(text.trim());
  const day = berlinWallParts(reference);
  if (!typed || !day) return undefined;
  const time = { hour: Number(typed[1]), minute: Number(typed[2]) };
  return time.hour > 23 || time.minute > 59 ? undefined : berlinWallTimeToInstant({ ...day, ...time });
}

/** As a time field takes it, in every language. */
export function formatBerlinHhmm(instant: Instant): string {
  const parts = berlinWallParts(instant);
  return parts ? [parts.hour, parts.minute].map((part) => String(part).padStart(2, '0')).join(':') : '';
}

function displayForm(fields: Intl.DateTimeFormatOptions) {
  const byLocale: Record<string, Intl.DateTimeFormat> = {};
  return (instant: Instant, locale: string): string => {
    try {
      byLocale[locale] ??= new Intl.DateTimeFormat(locale, fields);
      return byLocale[locale].format(new Date(instant));
    } catch {
      return '';
    }
  };
}

export const formatClockTime = displayForm(TIME_FIELDS);

export const formatClockDateTime = displayForm(DATE_TIME_FIELDS);

/** One of the two display forms, bound to the language of the interface. */
export type InstantFormatter = (instant: string) => string;
