// What a cook did while the server was away waits here, one entry per target, and is sent later, oldest first.

import { isRefusal } from '../../../core/api/errors';
import type { ItemStatus } from '../../../core/api/orders';
import { randomChars, randomUuid } from '../../../core/ids';
import { createFlush } from '../../../core/offline/flush';
import { readJson, writeJson } from '../../../core/storage';
import { asText } from '../../../core/values';
import { isKitchenAction, type KitchenAction, kitchenActionKey } from './kitchenAction';

const STORAGE_KEY = 'pos.kitchen.outbox';

/** Not signed in, not allowed, too many requests: the next operator or the next minute may have more luck. */
const PASSING_REFUSALS = [401, 403, 429];

export interface KitchenOutboxEntry {
  id: string;
  /** When it was queued; never sent. */
  at: string;
  action: KitchenAction;
}

function readQueue(): KitchenOutboxEntry[] {
  const stored = readJson(STORAGE_KEY);
  return Array.isArray(stored) ? stored.filter((entry) => asText(entry?.id) && isKitchenAction(entry.action)) : [];
}

function queueWithout(actions: KitchenAction[]): KitchenOutboxEntry[] {
  const keys = actions.map(kitchenActionKey);
  return readQueue().filter(({ action }) => !keys.includes(kitchenActionKey(action)));
}

const newEntry = (action: KitchenAction): KitchenOutboxEntry => ({
  id: randomUuid() ?? `ka-${Date.now()}-${randomChars(11)}`,
  at: new Date().toISOString(),
  action,
});

/** Keeps the action, or all that stands for it. Answers whether the device has. */
export function enqueueKitchenAction(action: KitchenAction, waitingForm = [action]): boolean {
  if (waitingForm.length === 0) return false;
  return writeJson(STORAGE_KEY, [...queueWithout([action, ...waitingForm]), ...waitingForm.map(newEntry)]);
}

/** By the items' ids. */
export const waitingItemStates = (): Map<string, ItemStatus> =>
  new Map(readQueue().flatMap(({ action }) => (action.kind === 'item-status' ? [[action.itemId, action.status]] : [])));

/** Removes whatever waits for the targets of these actions. */
export function removeKitchenActions(...actions: KitchenAction[]): void {
  writeJson(STORAGE_KEY, queueWithout(actions));
}

export const countKitchenOutbox = (): number => readQueue().length;

export const isDroppableKitchenError = (failure: unknown): boolean =>
  isRefusal(failure) &&
  failure.code !== 'TIMEOUT' &&
  failure.status >= 400 &&
  !PASSING_REFUSALS.includes(failure.status);

export const flushKitchenOutbox = createFlush({
  first: () => readQueue()[0],
  send: ({ action }: KitchenOutboxEntry, send: (action: KitchenAction) => Promise<unknown>) => send(action),
  remove({ id }) {
    const others = readQueue().filter((entry) => entry.id !== id);
    writeJson(STORAGE_KEY, others);
  },
  shouldDrop: isDroppableKitchenError,
});
