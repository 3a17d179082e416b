// Each order has a key of its own, written only when this window has changed what it keeps of that order. So two
// windows of one browser, each with a counter order of its own, wipe nothing of one another's.

import { keysWith, readJson, removeKey, writeJson } from '../../core/storage';
import { isRecord } from '../../core/values';
import type { KeptRecord, OrderBook } from './orderBook';

const KEY_PREFIX = 'pos.checkout.order.';

const keptOf = ({ watchedSince, unsent, isAtCounter, tabAmount }: KeptRecord): string =>
  JSON.stringify({ watchedSince, unsent, isAtCounter, tabAmount });

export function storeRecord(orderId: string, before: KeptRecord, after: KeptRecord): void {
  const kept = keptOf(after);
  if (kept === keptOf(before)) return;
  if (kept === '{}') removeKey(KEY_PREFIX + orderId);
  else writeJson(KEY_PREFIX + orderId, JSON.parse(kept));
}

export function loadRecords(): OrderBook {
  const book: OrderBook = {};
  let hasCounterOrder = false;
  for (const key of keysWith(KEY_PREFIX)) {
    const record = readRecord(key);
    // Of two windows' counter orders one stays at the counter.
    if (record.isAtCounter && hasCounterOrder) {
      record.isAtCounter = undefined;
      record.tabAmount ??= null;
    }
    hasCounterOrder ||= record.isAtCounter === true;
    book[key.slice(KEY_PREFIX.length)] = record;
  }
  return book;
}

function readRecord(key: string): KeptRecord {
  const stored = readJson(key);
  const { watchedSince, unsent, isAtCounter, tabAmount } = isRecord(stored) ? stored : ({} as Record<string, unknown>);
  return {
    ...(typeof watchedSince === 'number' && { watchedSince }),
    ...((unsent === 'unpaid' || unsent === 'paid') && { unsent }),
    ...(isAtCounter === true && { isAtCounter }),
    ...((typeof tabAmount === 'number' || tabAmount === null) && { tabAmount }),
  };
}

export const forgetRecords = (): void => keysWith(KEY_PREFIX).forEach(removeKey);
