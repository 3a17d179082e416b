const MINUTE_MS = 60_000;
const DAY_MS = 86_400_000;

// Swedish writes dates as ISO does.
const berlinClock = new Intl.DateTimeFormat('sv-SE', {
  timeZone: 'Europe/Berlin',
  dateStyle: 'short',
  timeStyle: 'short',
});

/** What a clock in Berlin shows, read as if it were UTC. */
const wallTime = (instant: number) => Date.parse(`${berlinClock.format(instant).replace(' ', 'T')}Z`);

/** Days since 1970. */
export const berlinDay = (instant: number): number => Math.floor(wallTime(instant) / DAY_MS);

/** Weeks begin on Monday; day 0 was a Thursday. */
export const berlinWeek = (instant: number): number => Math.floor((berlinDay(instant) + 3) / 7);

export const berlinMinuteOfDay = (instant: number): number => (wallTime(instant) % DAY_MS) / MINUTE_MS;
