import { useState } from 'react';
import { buildSettings } from '../../core/buildSettings';
import { withoutHttpScheme } from '../../core/device/endpoints';
import { readServerAddresses, type ServerAddresses, saveServerAddresses } from './serverAddresses';
import './ServerAddressPanel.css';

export function ServerAddressPanel() {
  const [draft, setDraft] = useState<ServerAddresses>();
  const inForce = readServerAddresses();

  if (!draft) {
    return (
      <button
        type="button"
        className="link server-address-link"
        lang="de"
        dir="ltr"
        onClick={() => setDraft(readServerAddresses())}
      >
        Server: {withoutHttpScheme(inForce.api)} · ändern
      </button>
    );
  }

  const field = (name: keyof ServerAddresses, label: string, placeholder: string) => (
    <label className="field">
      <span>{label}</span>
      <input
        type="url"
        inputMode="url"
        autoComplete="off"
        placeholder={placeholder}
        value={draft[name]}
        onChange={(event) => setDraft({ ...draft, [name]: event.target.value })}
      />
    </label>
  );
  const payInForce = inForce.pay && `: ${withoutHttpScheme(inForce.pay)}`;

  return (
    <section className="server-address" lang="de" dir="ltr">
      {field('api', 'Server-Adresse', buildSettings.defaultApiUrl)}
      {field('pay', `Pay-Adresse (QR-Pay, leer = automatisch${payInForce})`, buildSettings.defaultPayUrl)}
      {field('sync', 'Sync-Adresse (optional, lokaler Hub)', 'ws://192.168.1.10:9000/sync')}
      <div className="server-address-actions">
        <button type="button" className="btn" onClick={() => saveServerAddresses(draft)}>
          Speichern
        </button>
        <button type="button" className="link" onClick={() => setDraft(undefined)}>
          Abbrechen
        </button>
      </div>
    </section>
  );
}
