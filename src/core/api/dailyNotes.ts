/*
 * Fetches the daily notes not yet acknowledged and acknowledges them one at a time, by the `id` of
 * the note.
 */
import { get, path, post } from './calls';

export interface DailyNote {
  id: string;
  title?: string | null;
  body: string;
  priority: string;
  authorName?: string | null;
}

export const dailyNotes = {
  unacked: (token: string) => get<DailyNote[]>('/pos/daily-notes/unacked', token),
  acknowledge: (token: string, noteId: string) => post(path`/pos/daily-notes/${noteId}/acknowledge`, undefined, token),
};
