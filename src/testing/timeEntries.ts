import type { TimeEntry } from '../core/api/timeclock';

/** A running entry without breaks, unless the test says otherwise. */
export const entryOf = (fields: Partial<TimeEntry> & { clockIn: string }): TimeEntry => ({
  id: 'e1',
  clockOut: null,
  netMinutes: null,
  breakMinutes: 0,
  breaks: [],
  corrected: false,
  canCorrect: true,
  ...fields,
});
