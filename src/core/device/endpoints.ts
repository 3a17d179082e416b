/*
 * Works out which API, pay and sync addresses the terminal uses, and stores those that are entered
 * or discovered. Setters normalise before writing, and the resolvers read storage afresh on each
 * call, so a change counts from the next call on. Pay and sync addresses fall back on the API
 * address, so changing that one can move all three. A sync address also carries a mark that tells
 * a hand-set one from one taken over automatically.
 */
import { buildSettings } from '../buildSettings';
import { readHostAddress } from '../host/host';
import { isStorageAvailable, readText, removeKey, writeText } from '../storage';
import { trimmed } from '../values';

const API_URL_KEY = 'pos.apiUrl';
const PAY_URL_KEY = 'pos.payUrl';
const SYNC_URL_KEY = 'pos.syncUrl';
/**
 * Holds '1' beside a sync address set by hand; it means nothing without a stored address.
 */
const SYNC_URL_MANUAL_KEY = 'pos.syncUrl.manual';

const LOCAL_PAY_PORT = 3006;
const PROBE_TIMEOUT_MS = 3000;

const tidy = (address: string) => address.trim().replace(/\/+$/, '');
const toWsScheme = (address: string) => address.replace(/^https:/i, 'wss:').replace(/^http:/i, 'ws:');

export const hasHttpScheme = (address: string): boolean => /^https?:\/\//i.test(address);

/** An address as it is shown to people. */
export const withoutScheme = (address: string): string => address.replace(/^[a-z]+:\/\//i, '');

/** For the screens on which addresses are entered: anything but the usual scheme stays in sight. */
export const withoutHttpScheme = (address: string): string => address.replace(/^https?:\/\//, '');

export function normalizeHttpUrl(text: string): string {
  const address = tidy(text);
  return address === '' || hasHttpScheme(address) ? address : `https://${address}`;
}

export function normalizeWsUrl(text: string): string {
  const address = tidy(text);
  if (address === '' || /^wss?:\/\//i.test(address)) return address;
  return hasHttpScheme(address) ? toWsScheme(address) : `ws://${address}`;
}

/** A stored address wins over the host's. When storage cannot be read, neither counts. */
function configuredUrl(key: string, hostGlobal: '__API_URL' | '__PAY_URL'): string | undefined {
  if (!isStorageAvailable()) return undefined;
  return normalizeHttpUrl(trimmed(readText(key)) ?? readHostAddress(hostGlobal)) || undefined;
}

export const resolveApiUrl = (): string => configuredUrl(API_URL_KEY, '__API_URL') ?? buildSettings.defaultApiUrl;

export const setApiUrl = (text: string): void => void writeText(API_URL_KEY, normalizeHttpUrl(text));

/**
 * The fallback may find nothing either, so callers must cope with undefined.
 */
export const resolvePayUrl = (): string | undefined =>
  configuredUrl(PAY_URL_KEY, '__PAY_URL') ?? derivePayUrl(resolveApiUrl());

export function derivePayUrl(apiUrl: string): string | undefined {
  let api: URL;
  try {
    api = new URL(apiUrl);
  } catch {
    return undefined;
  }
  if (api.hostname === 'localhost' || api.hostname === '127.0.0.1') {
    return `${api.protocol}//${api.hostname}:${LOCAL_PAY_PORT}`;
  }
  return api.hostname.startsWith('api.') ? `${api.protocol}//${api.host.replace('api.', 'pay.')}` : undefined;
}

export const setPayUrl = (text: string): void => void writeText(PAY_URL_KEY, normalizeHttpUrl(text));

export const clearPayUrl = (): void => removeKey(PAY_URL_KEY);

const syncUrlAt = (base: string) => `${toWsScheme(base)}/sync`;

/**
 * There is no host global for sync: a blank or missing entry leads straight to the API address
 * with `/sync` after it.
 */
export const resolveSyncUrl = (): string => normalizeWsUrl(readText(SYNC_URL_KEY) ?? '') || syncUrlAt(resolveApiUrl());

export const hasSyncUrl = (): boolean => trimmed(readText(SYNC_URL_KEY)) !== undefined;

/**
 * The mark alone is not enough: after a blank address was saved by hand, automatic set-up may
 * still step in.
 */
export const isSyncUrlManual = (): boolean => readText(SYNC_URL_MANUAL_KEY) === '1' && hasSyncUrl();

export function setSyncUrl(text: string): void {
  writeText(SYNC_URL_KEY, normalizeWsUrl(text));
  writeText(SYNC_URL_MANUAL_KEY, '1');
}

export function clearSyncUrl(): void {
  removeKey(SYNC_URL_KEY);
  removeKey(SYNC_URL_MANUAL_KEY);
}

/** Takes over the sync endpoint that the server names, if it answers and nobody has set one by hand. */
export async function autoConfigureSyncUrl(endpoint?: string | null): Promise<boolean> {
  const base = normalizeHttpUrl(trimmed(endpoint) ?? '');
  if (!base || isSyncUrlManual() || !(await probeRealtimeEndpoint(base))) return false;
  // Someone may have set one while the probe was under way.
  if (isSyncUrlManual()) return false;
  writeText(SYNC_URL_KEY, syncUrlAt(base));
  removeKey(SYNC_URL_MANUAL_KEY);
  return true;
}

/**
 * Answers false instead of rejecting: a refused status, a network failure and the abort after
 * `timeoutMs` all count as no endpoint.
 */
export async function probeRealtimeEndpoint(base: string, timeoutMs = PROBE_TIMEOUT_MS): Promise<boolean> {
  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(), timeoutMs);
  try {
    const answer = await fetch(`${normalizeHttpUrl(base)}/socket.io/?EIO=4&transport=polling`, {
      signal: abort.signal,
    });
    return answer.ok;
  } catch {
    return false;
  } finally {
    // Runs on success and failure alike, so no timer outlives the probe.
    clearTimeout(timer);
  }
}
