// Each order has a key of its own, in which a window changes only what it has changed itself. So two windows of one
// browser, each with a counter order of its own, wipe nothing of one another's.

import { keysWith, readJson, readOfWindow, removeKey, writeJson, writeOfWindow } from '../../core/storage';
import { isRecord } from '../../core/values';
import type { KeptRecord, OrderBook } from './orderBook';

const KEY_PREFIX = 'pos.checkout.order.';
/** Which of the counter orders is this window's. */
const COUNTER_KEY = 'pos.checkout.counter';

const KEPT_FIELDS = ['watchedSince', 'unsent', 'isAtCounter', 'tabAmount'] as const satisfies (keyof KeptRecord)[];

export function storeRecord(orderId: string, before: KeptRecord, after: KeptRecord): void {
  const changed = KEPT_FIELDS.filter((field) => before[field] !== after[field]);
  if (changed.length === 0) return;
  if (changed.includes('isAtCounter')) writeOfWindow(COUNTER_KEY, after.isAtCounter ? orderId : '');

  const key = KEY_PREFIX + orderId;
  const record = { ...readRecord(key), ...Object.fromEntries(changed.map((field) => [field, after[field]])) };
  // An order whose tab has gone is over, at whichever window's counter it was.
  if (changed.includes('tabAmount') && after.tabAmount === undefined) record.isAtCounter = undefined;
  if (Object.values(record).some((value) => value !== undefined)) writeJson(key, record);
  else removeKey(key);
}

export function loadRecords(): OrderBook {
  const ownCounterOrderId = readOfWindow(COUNTER_KEY);
  const book: OrderBook = {};
  for (const key of keysWith(KEY_PREFIX)) {
    const orderId = key.slice(KEY_PREFIX.length);
    const { isAtCounter, ...record } = readRecord(key);
    if (orderId === ownCounterOrderId) book[orderId] = { ...record, isAtCounter: true };
    // Another window's, or left by one that is gone: here a tab leads to it.
    else book[orderId] = isAtCounter ? { tabAmount: null, ...record } : record;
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
