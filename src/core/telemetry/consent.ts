// Other applications of the suite ask for consent; the terminal only reads the answer.

import { parseJson, readText } from '../storage';
import { isRecord } from '../values';
import { readCookies } from './cookies';

const CONSENT_KEY = 'velmora-cookie-consent';
/**
 * A stored answer counts only if its policyVersion is exactly this number; after a change here,
 * earlier answers read as null.
 */
const POLICY_VERSION = 1;

export interface ConsentRecord {
  analytics: boolean;
}

function parseConsent(text: string | null): ConsentRecord | null {
  const record = parseJson(text);
  return isRecord(record) && record.policyVersion === POLICY_VERSION && typeof record.analytics === 'boolean'
    ? { analytics: record.analytics }
    : null;
}

function readConsentCookie(): string | null {
  const value = readCookies().find(([name]) => name === CONSENT_KEY)?.[1];
  if (value === undefined) return null;
  try {
    return decodeURIComponent(value);
  } catch {
    // A malformed escape such as a lone % makes decoding throw; the raw text still goes to the
    // parser.
    return value;
  }
}

/**
 * A stored refusal is a record, not null, so the cookie cannot override it.
 */
export const readCookieConsent = (): ConsentRecord | null =>
  parseConsent(readText(CONSENT_KEY)) ?? parseConsent(readConsentCookie());
