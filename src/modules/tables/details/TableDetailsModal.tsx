import { useEffect, useId, useState } from 'react';
import { apiClient } from '../../../core/api/client';
import { describeFailure } from '../../../core/i18n/describeFailure';
import { useTranslator } from '../../../core/i18n/translator';
import { load } from '../../../core/polling';
import { ownMessageOf } from '../../../core/values';
import { Dialog, DialogFoot, DialogHead } from '../../../ui/Dialog';
import { useOneAtATime } from '../../../ui/useOneAtATime';
import {
  detailsChanges,
  type EnteredDetails,
  MAX_GUESTS,
  MAX_NOTE_LENGTH,
  noteOf,
  readGuestsAndNote,
  type TableDetails,
  toGuestCount,
} from './tableDetails';
import './TableDetailsModal.css';

interface TableDetailsModalProps {
  token: string;
  orderId: string;
  tableName: string;
  onClose(): void;
  onSaved(): void;
  /** The dialog was closed while it was saving, and can no longer say so itself. */
  onFailureAfterClose(message: string): void;
}

/** Sets the number of guests and the note of a table's order. */
export function TableDetailsModal({
  token,
  orderId,
  tableName,
  onClose,
  onSaved,
  onFailureAfterClose,
}: TableDetailsModalProps) {
  const t = useTranslator();
  const guestsId = useId();
  // Kept apart, so that a slow answer takes nothing away that was typed meanwhile.
  const [read, setRead] = useState<TableDetails | null>(null);
  const [entered, setEntered] = useState<EnteredDetails>({});
  const [error, setError] = useState<string | null>(null);
  const { busy: saving, run } = useOneAtATime();
  const guests = entered.guests ?? read?.guests ?? 0;
  const title = t('suite.tische.details.title');

  useEffect(() => load({ read: () => readGuestsAndNote(token, orderId), onValue: setRead }), [token, orderId]);

  const setGuests = (value: number) => setEntered({ ...entered, guests: toGuestCount(value) });
  const setNote = (text: string) =>
    setEntered({ ...entered, [read ? 'note' : 'addition']: text.slice(0, MAX_NOTE_LENGTH) });

  /** Answers whether all that was entered has been saved. */
  async function send(): Promise<boolean> {
    const lacksStoredNote = !read && Boolean(entered.addition?.trim());
    const known = lacksStoredNote ? await readGuestsAndNote(token, orderId).catch(() => null) : read;
    if (known) setRead(known);
    const changes = detailsChanges(known, entered);
    if (Object.keys(changes).length > 0) await apiClient.orders.updateDetails(token, orderId, changes);
    return known !== null || !lacksStoredNote;
  }

  const save = () =>
    run(async (attempt) => {
      setError(null);
      const fail = (message = t('suite.tische.details.saveFailed')) =>
        (attempt.aborted ? onFailureAfterClose : setError)(message);
      try {
        if (await send()) onSaved();
        else fail();
      } catch (failure) {
        fail(ownMessageOf(failure) && describeFailure(failure, t));
      }
    });

  const stepButton = (step: number, sign: string, label: string) => (
    <button
      type="button"
      className="btn"
      aria-label={label}
      onClick={() => guests + step >= 0 && setGuests(guests + step)}
    >
      {sign}
    </button>
  );

  return (
    <Dialog label={title} className="dialog table-details" onClose={onClose} onEscape="ignore">
      <DialogHead title={title} subtitle={<bdi>{tableName}</bdi>} />
      <div className="dialog-body">
        <div className="field">
          <label className="hint" htmlFor={guestsId}>
            {t('suite.tische.details.guests')}
          </label>
          <div className="table-details-guests" data-rapid-taps>
            {stepButton(-1, '−', t('suite.tische.details.guestsMinus'))}
            <input
              id={guestsId}
              type="number"
              inputMode="numeric"
              min={0}
              max={MAX_GUESTS}
              // As a text, or a leading zero would stay in the field.
              value={String(guests)}
              onFocus={(event) => event.target.select()}
              onChange={(event) => setGuests(Number(event.target.value))}
            />
            {stepButton(1, '+', t('suite.tische.details.guestsPlus'))}
          </div>
        </div>
        <label className="field">
          <span>{t('suite.tische.details.note')}</span>
          <textarea
            rows={3}
            maxLength={MAX_NOTE_LENGTH}
            placeholder={t('suite.tische.details.notePlaceholder')}
            value={noteOf(read, entered)}
            onChange={(event) => setNote(event.target.value)}
          />
        </label>
      </div>
      {error && (
        <p className="alert" role="alert">
          <bdi>{error}</bdi>
        </p>
      )}
      <DialogFoot cancel={{ label: t('suite.tische.details.cancel'), onClick: onClose, disabled: saving }}>
        <button type="button" className="btn btn-primary" disabled={saving} onClick={save}>
          {t('suite.tische.details.save')}
        </button>
      </DialogFoot>
    </Dialog>
  );
}
