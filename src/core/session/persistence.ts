import { readJson, removeKey, writeJson } from '../storage';
import { asText, isRecord } from '../values';
import type { SessionState } from './sessionState';

const STORAGE_KEY = 'velmora-pos-state';
const VERSION = 1;

/** Older versions stored the operator's session as well. */
export function migrateSessionState(stored: Record<string, unknown>): Record<string, unknown> {
  const { accessToken: _token, refreshToken: _refresh, user: _user, role: _role, ...rest } = stored;
  return rest;
}

export function loadSessionState(): Partial<SessionState> {
  const record = readJson(STORAGE_KEY);
  if (!isRecord(record) || !isRecord(record.state)) return {};
  // Whatever version it claims, a stored record signs nobody in; and a damaged field must not stop the start.
  const stored = migrateSessionState(record.state);
  return {
    ...stored,
    venueId: asText(stored.venueId),
    modules: Array.isArray(stored.modules) ? stored.modules : undefined,
    pendingOrders: Array.isArray(stored.pendingOrders)
      ? stored.pendingOrders.filter((order) => asText(order?.clientGeneratedId))
      : [],
  };
}

export function saveSessionState({ organization, venueId, modules, pendingOrders, lastOperator }: SessionState): void {
  writeJson(STORAGE_KEY, { state: { organization, venueId, modules, pendingOrders, lastOperator }, version: VERSION });
}

export const forgetSessionState = (): void => removeKey(STORAGE_KEY);
