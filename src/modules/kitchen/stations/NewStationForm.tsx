/*
 * Collects a new station's name, display name and colour and passes them to `admin.create`. The
 * form keeps its own state and is emptied once the server has accepted the station, so a refused
 * entry can be corrected and sent again.
 */
import { useState } from 'react';
import { useTranslator } from '../../../core/i18n/translator';
import { trimmed } from '../../../core/values';
import { DialogSection } from '../dialogParts';
import { ColorChoice, colorDraftOf } from './ColorChoice';
import type { StationAdmin } from './useStationAdmin';

/**
 * Serves as the first state and as the reset. It can be shared because each edit replaces the form
 * object instead of changing it.
 */
const EMPTY_FORM = { name: '', displayName: '', colorDraft: colorDraftOf(null) };

export function NewStationForm({ admin }: { admin: StationAdmin }) {
  const t = useTranslator();
  const [form, setForm] = useState(EMPTY_FORM);
  // The trimmed name is both what is sent and what enables the button, so blanks alone cannot be
  // submitted.
  const name = form.name.trim();

  function create() {
    // Undefined drops out of the JSON body, so a station without a colour is created with no
    // colour field.
    const color = form.colorDraft.isOn ? form.colorDraft.color : undefined;
    void admin.create({ name, displayName: trimmed(form.displayName), color }, () => setForm(EMPTY_FORM));
  }

  const textField = (field: 'name' | 'displayName', label: string) => (
    <input
      type="text"
      className="input"
      placeholder={label}
      aria-label={label}
      autoCapitalize={field === 'name' ? 'none' : undefined}
      value={form[field]}
      onChange={(event) => setForm({ ...form, [field]: event.target.value })}
    />
  );

  return (
    <DialogSection heading={t('kitchen.stationCreateTitle')}>
      <div className="station-form">
        {textField('name', t('kitchen.stationName'))}
        {textField('displayName', t('kitchen.stationDisplayName'))}
        <ColorChoice draft={form.colorDraft} onChange={(colorDraft) => setForm({ ...form, colorDraft })} />
        <button type="button" className="btn btn-primary" disabled={admin.busy || !name} onClick={create}>
          {t('kitchen.stationCreate')}
        </button>
      </div>
      <p className="hint">{t('kitchen.stationNameHint')}</p>
    </DialogSection>
  );
}
