import { setApiUrl, setSyncUrl } from '../../core/device/endpoints';
import { readRawHostText } from '../../core/host/host';
import { putSecret } from '../../core/secrets/secrets';
import { type PairingPayload, parsePairingPayload } from './pairingCode';

const PAIRING_TOKEN_NAME = 'pos.pairingToken';

/** Settles once everything is stored, so that a reload cannot cut off the sealing of the token. */
export async function applyPairingPayload({
  apiUrl,
  syncUrl,
  pairingToken,
}: Partial<PairingPayload>): Promise<boolean> {
  if (!apiUrl) return false;
  setApiUrl(apiUrl);
  if (syncUrl) setSyncUrl(syncUrl);
  // A token that cannot be sealed is dropped: the addresses work without it.
  if (pairingToken) await putSecret(PAIRING_TOKEN_NAME, pairingToken).catch(() => {});
  return true;
}

export const applyPairingCode = (text: string): Promise<boolean> =>
  applyPairingPayload(parsePairingPayload(text) ?? {});

/** The code that the host wants this device to show to others. */
export function readInjectedPairing(): string | undefined {
  const code = readRawHostText('__PAIRING');
  return code?.trim() ? code : undefined;
}
