const DAY_MS = 86_400_000;

// Swedish writes dates as ISO does.
const berlinDate = new Intl.DateTimeFormat('sv-SE', { timeZone: 'Europe/Berlin', dateStyle: 'short' });

/** Days since 1970. */
export const berlinDay = (instant: number): number => Date.parse(berlinDate.format(instant)) / DAY_MS;

/** Weeks begin on Monday; day 0 was a Thursday. */
export const berlinWeek = (instant: number): number => Math.floor((berlinDay(instant) + 3) / 7);
