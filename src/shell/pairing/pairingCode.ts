import { parseJson } from '../../core/storage';
import { isRecord, trimmed } from '../../core/values';

export interface PairingPayload {
  apiUrl: string;
  syncUrl?: string;
  pairingToken?: string;
  /** Never applied: the venue is chosen at enrolment. */
  venueId?: string;
}

/** A pairing code is a JSON object or a link. Without an API address it is none. */
export function parsePairingPayload(text: string | null | undefined): PairingPayload | undefined {
  const code = text?.trim() ?? '';
  const { apiUrl, ...rest } = code.startsWith('{') ? readJsonCode(code) : readLinkCode(code);
  return apiUrl ? { apiUrl, ...rest } : undefined;
}

export function readJsonCode(code: string): Partial<PairingPayload> {
  const fields = parseJson(code);
  if (!isRecord(fields)) return {};
  return {
    apiUrl: trimmed(fields.apiUrl),
    syncUrl: trimmed(fields.syncUrl),
    pairingToken: trimmed(fields.pairingToken),
    venueId: trimmed(fields.venueId),
  };
}

function readLinkCode(code: string): Partial<PairingPayload> {
  let query: URLSearchParams;
  try {
    query = new URL(code.replace(/^vm-pair:\/\//i, 'http://')).searchParams;
  } catch {
    return {};
  }
  const read = (shortKey: string, longKey: string) => trimmed(query.get(shortKey)) ?? trimmed(query.get(longKey));
  return {
    apiUrl: read('api', 'apiUrl'),
    syncUrl: read('sync', 'syncUrl'),
    pairingToken: read('token', 'pairingToken'),
    venueId: read('venue', 'venueId'),
  };
}
