/*
 * Edits the display name, colour and active state of one station. The inputs work on local copies,
 * and nothing leaves the dialog until the save button hands the result to `onSave`. Sending the
 * request and closing the dialog are the parent's part.
 */
import { useState } from 'react';
import type { KdsStation, StationChanges } from '../../../core/api/kitchen';
import { useTranslator } from '../../../core/i18n/translator';
import { Dialog, DialogFoot, DialogHead } from '../../../ui/Dialog';
import { CheckRow } from '../dialogParts';
import { ColorChoice, colorDraftOf } from './ColorChoice';

interface KitchenStationEditModalProps {
  station: KdsStation;
  busy: boolean;
  onClose: () => void;
  onSave: (changes: Required<StationChanges>) => void;
}

export function KitchenStationEditModal({ station, busy, onClose, onSave }: KitchenStationEditModalProps) {
  const t = useTranslator();
  // The three states take their first values from `station` when the dialog is mounted. A later
  // change of the prop would not reach them, so another station needs a fresh mount.
  const [displayName, setDisplayName] = useState(station.displayName ?? '');
  const [colorDraft, setColorDraft] = useState(colorDraftOf(station.color));
  const [isActive, setIsActive] = useState(station.isActive);

  // All three fields are sent, changed or not. Null clears a value: a display name of blanks
  // becomes null, and so does the colour when its switch is off, although the draft still holds
  // one.
  const save = () =>
    onSave({ displayName: displayName.trim() || null, color: colorDraft.isOn ? colorDraft.color : null, isActive });

  return (
    <Dialog
      label={t('kitchen.stationEditTitle')}
      backdropClassName="kasse-modal-backdrop dialog-over"
      onClose={onClose}
      onEscape="close-and-pass"
    >
      <DialogHead title={t('kitchen.stationEditTitle')} subtitle={<bdi className="station-name">{station.name}</bdi>} />
      <div className="dialog-body">
        <label className="field">
          <span>{t('kitchen.stationDisplayName')}</span>
          <input type="text" value={displayName} onChange={(event) => setDisplayName(event.target.value)} />
        </label>
        <ColorChoice draft={colorDraft} onChange={setColorDraft} />
        <CheckRow label={t('kitchen.stationActive')} checked={isActive} onChange={setIsActive} />
      </div>
      <DialogFoot cancel={{ label: t('kitchen.cancelAbort'), onClick: onClose, disabled: busy }}>
        <button type="button" className="btn btn-primary" disabled={busy} onClick={save}>
          {t('kitchen.stationSave')}
        </button>
      </DialogFoot>
    </Dialog>
  );
}
