/*
 * Lays the operator's open notes over the app one at a time, with a single button that
 * acknowledges the note and leads to the next. The list, the position and the request belong to
 * useDailyNotes; here the current note is drawn and taps are filtered.
 */
import { Dialog } from '../../ui/Dialog';
import { useDoubleTapGuard } from '../../ui/useDoubleTapGuard';
import { useDailyNotes } from './useDailyNotes';
import './DailyNotesDialog.css';

export function DailyNotesDialog({ token }: { token: string }) {
  const { note, position, count, isLast, isBusy, acknowledge } = useDailyNotes(token);
  // Tied to the note object, so each new note starts its own wait, while a poll that keeps the
  // list does not. It stands before the early return because hooks must run on every draw.
  const guard = useDoubleTapGuard(note ?? null);
  if (!note) return null;

  // An empty title gets the default too, which ?? would let through.
  const title = note.title || 'Tagesaushang';
  // The button does not take the focus: a note that appears in mid-sale must not be acknowledged by a stray Enter.
  return (
    <Dialog label={title} backdropClassName="pos-dailynote-backdrop" className="daily-note">
      <article key={note.id} className="daily-note-content" dir="auto">
        <header>
          <span aria-hidden="true">📣</span>
          <h1>{title}</h1>
          {note.priority === 'URGENT' && <mark>Wichtig</mark>}
        </header>
        <p className="daily-note-body" dir="auto">
          {note.body}
        </p>
        {note.authorName && (
          <p className="daily-note-author">
            — <bdi>{note.authorName}</bdi>
          </p>
        )}
      </article>
      {count > 1 && (
        <p className="daily-note-counter" dir="ltr">
          {position + 1} / {count}
        </p>
      )}
      <button type="button" className="btn btn-primary" disabled={isBusy} onClick={guard(acknowledge)}>
        {isLast ? 'Verstanden' : 'Verstanden — weiter'}
      </button>
    </Dialog>
  );
}
