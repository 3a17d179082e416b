/*
 * Shows the server address as a link that unfolds into a form for the API, pay and sync addresses.
 * `draft` decides which of the two is drawn: opening fills it from the current addresses, typing
 * changes nothing else, and cancelling drops it. Saving passes it to `saveServerAddresses`, which
 * ends in a page reload.
 */
import { useState } from 'react';
import { buildSettings } from '../../core/buildSettings';
import { withoutHttpScheme } from '../../core/device/endpoints';
import { SetupActions, SetupLink, SetupPanel } from '../sign-in/SetupPanel';
import { readServerAddresses, type ServerAddresses, saveServerAddresses } from './serverAddresses';

export function ServerAddressPanel() {
  const [draft, setDraft] = useState<ServerAddresses>();
  // Kept apart from the draft, so that the pay label goes on naming the address in force while
  // another is typed.
  const inForce = readServerAddresses();

  if (!draft) {
    return (
      <SetupLink onClick={() => setDraft(readServerAddresses())}>
        Server: {withoutHttpScheme(inForce.api)} · ändern
      </SetupLink>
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
    <SetupPanel>
      {field('api', 'Server-Adresse', buildSettings.defaultApiUrl)}
      {field('pay', `Pay-Adresse (QR-Pay, leer = automatisch${payInForce})`, buildSettings.defaultPayUrl)}
      {field('sync', 'Sync-Adresse (optional, lokaler Hub)', 'ws://192.168.1.10:9000/sync')}
      <SetupActions>
        <button type="button" className="btn" onClick={() => saveServerAddresses(draft)}>
          Speichern
        </button>
        <SetupLink onClick={() => setDraft(undefined)}>Abbrechen</SetupLink>
      </SetupActions>
    </SetupPanel>
  );
}
