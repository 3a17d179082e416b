/*
 * Polls for open notes and walks the operator through one answer at a time. While a list is up,
 * later answers are ignored; after its last note it empties, and the next poll may fill it with
 * whatever was not acknowledged here.
 */
import { useEffect, useRef, useState } from 'react';
import { apiClient } from '../../core/api/client';
import type { DailyNote } from '../../core/api/dailyNotes';
import { poll } from '../../core/polling';
import { asText, isRecord } from '../../core/values';

export const DAILY_NOTES_POLL_MS = 5 * 60_000;

/**
 * The declared type proves nothing about the answer. An object such as { de: 'Nüsse' } in a text
 * field would make React throw when it is drawn.
 */
const withTextsOnly = (note: DailyNote): DailyNote => ({
  ...note,
  title: asText(note.title),
  body: asText(note.body) ?? '',
  authorName: asText(note.authorName),
});

/** The notes that the operator has yet to acknowledge, one after the other. */
export function useDailyNotes(token: string) {
  const [notes, setNotes] = useState<DailyNote[]>([]);
  const [position, setPosition] = useState(0);
  const [isBusy, setIsBusy] = useState(false);
  // Also those that the server never heard of: a note must not block the till again at every poll.
  const acknowledgedIds = useRef(new Set<string>());

  useEffect(
    () =>
      poll({
        read: () => apiClient.dailyNotes.unacked(token),
        everyMs: DAILY_NOTES_POLL_MS,
        onValue(answer) {
          if (!Array.isArray(answer)) return;
          const unread = answer
            .filter((note) => isRecord(note) && !acknowledgedIds.current.has(note.id))
            .map(withTextsOnly);
          // The updater form is needed: this callback lives as long as the poll and would
          // otherwise see the notes of the draw that started it.
          setNotes((shown) => (shown.length > 0 ? shown : unread));
        },
      }),
    [token],
  );

  const note = notes[position];
  const isLast = position === notes.length - 1;

  async function acknowledge() {
    if (!note) return;
    setIsBusy(true);
    acknowledgedIds.current.add(note.id);
    await apiClient.dailyNotes.acknowledge(token, note.id).catch(() => {});
    setIsBusy(false);
    // Back to 0 after the last note. If it stayed at 1, a next list with one note would have
    // nothing at that position and would not show.
    setPosition(isLast ? 0 : position + 1);
    if (isLast) setNotes([]);
  }

  return { note, position, count: notes.length, isLast, isBusy, acknowledge };
}
