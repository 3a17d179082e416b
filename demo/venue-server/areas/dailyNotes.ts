/*
 * Lists the notes that the signed-in person has not acknowledged, and records an acknowledgement.
 * It counts for that person alone, and the list of who acknowledged is not sent along.
 */
import type { DailyNote } from '../../../src/core/api/dailyNotes';
import { operatorRoute } from '../http/route';
import { byId } from '../rules/refusal';

export const dailyNoteRoutes = {
  'dailyNotes.unacked': operatorRoute('GET', '/pos/daily-notes/unacked', ({ venue, staff }) =>
    venue.books.notes
      .filter(({ acknowledgedBy }) => !acknowledgedBy.includes(staff.id))
      .map(({ acknowledgedBy: _, ...note }) => note satisfies DailyNote),
  ),

  'dailyNotes.acknowledge': operatorRoute('POST', '/pos/daily-notes/:noteId/acknowledge', ({ venue, staff }, call) => {
    const { acknowledgedBy } = byId(venue.books.notes, call.param('noteId'), 'Aushang');
    // Acknowledging twice leaves one entry.
    if (!acknowledgedBy.includes(staff.id)) acknowledgedBy.push(staff.id);
  }),
};
