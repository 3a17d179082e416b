/*
 * Edits a note by typing or by tapping preset phrases. Both write to the same text state: a preset
 * is appended through appendNote, while typing replaces the whole value. Nothing leaves the dialog
 * until save passes the text to onConfirm, untrimmed and possibly empty.
 */
import { useState } from 'react';
import { useTranslator } from '../../../../core/i18n/translator';
import { Dialog, DialogFoot, DialogHead } from '../../../../ui/Dialog';
import { appendNote, presetNotes } from './presetNotes';
import './NoteDialog.css';

interface NoteDialogProps {
  initial: string;
  onCancel(): void;
  onConfirm(text: string): void;
}

export function NoteDialog({ initial, onCancel, onConfirm }: NoteDialogProps) {
  const t = useTranslator();
  // Takes initial on the first render only. A later change of the prop does not reach the text, so
  // another note needs a newly mounted dialog.
  const [text, setText] = useState(initial);
  const title = t('termShell.noteTitle');

  return (
    <Dialog label={title} onClose={onCancel}>
      <DialogHead title={title} />
      <div className="dialog-body">
        <div className="line-note-presets" lang="de">
          {presetNotes.map((preset) => (
            <button key={preset} type="button" className="btn" onClick={() => setText(appendNote(text, preset))}>
              {preset}
            </button>
          ))}
        </div>
        <textarea
          className="input line-note-text"
          rows={3}
          aria-label={title}
          placeholder={t('termShell.notePlaceholder')}
          value={text}
          onChange={(event) => setText(event.target.value)}
        />
      </div>
      <DialogFoot cancel={{ label: t('termShell.noteCancel'), onClick: onCancel }}>
        <button type="button" className="btn btn-primary" onClick={() => onConfirm(text)}>
          {t('termShell.noteSave')}
        </button>
      </DialogFoot>
    </Dialog>
  );
}
