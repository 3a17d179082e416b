import { expect, it, vi } from 'vitest';
import { ApiError } from '../../../core/api/errors';
import type { KitchenAction } from './kitchenAction';
import { countKitchenOutbox, enqueueKitchenAction, flushKitchenOutbox } from './kitchenOutbox';

const started: KitchenAction = { kind: 'item-status', itemId: '1', status: 'PREPARING' };
const ready: KitchenAction = { ...started, status: 'READY' };
const bump: KitchenAction = { kind: 'bump-all', orderId: '1' };
const recall: KitchenAction = { kind: 'recall', orderId: '1' };
const fire = (courseNumber: number): KitchenAction => ({ kind: 'fire-course', orderId: '1', courseNumber });
const hold: KitchenAction = { kind: 'hold-course', orderId: '1', courseNumber: 2 };

/**
 * Empties the queue as a side effect, because every send succeeds.
 */
async function sentActions(): Promise<KitchenAction[]> {
  const sent: KitchenAction[] = [];
  await flushKitchenOutbox(async (action) => sent.push(action));
  return sent;
}

// Recall replaces the bump of the same order, hold replaces fire for course 2, and ready replaces
// started; fire for course 3 has a key of its own and stays. A replacement joins the end of the
// queue instead of taking over the old place.
it('keeps only the latest action on each item, order and course, in the order of the latest', async () => {
  for (const action of [bump, started, fire(2), fire(3), recall, hold, ready]) enqueueKitchenAction(action);
  expect(await sentActions()).toEqual([fire(3), recall, hold, ready]);
  expect(countKitchenOutbox()).toBe(0);
});

const answer = (status: number) => new ApiError('HTTP_ERROR', '', status);

// A dropped failure lets the flush go on to the second entry: one sent, none waiting. Any other
// failure stops it at the first, so both stay. The 408 is kept because its code is TIMEOUT,
// although its status alone would drop it.
it.each<readonly [Error, number, number]>([
  ...[400, 404, 409].map((status) => [answer(status), 1, 0] as const),
  ...[401, 403, 429, 503].map((status) => [answer(status), 0, 2] as const),
  [new ApiError('TIMEOUT', '', 408), 0, 2],
  [new TypeError('Failed to fetch'), 0, 2],
])('when the first of two fails with %o, %s is sent and %s wait', async (failure, sentCount, waitingCount) => {
  // The two have different keys, so neither replaces the other.
  enqueueKitchenAction(started);
  enqueueKitchenAction(bump);
  expect(await flushKitchenOutbox(vi.fn().mockRejectedValueOnce(failure))).toBe(sentCount);
  expect(countKitchenOutbox()).toBe(waitingCount);
});

// The replacement is queued while the first send is still running. It has a new id, so removing
// the sent entry by id leaves it in the queue and the same flush sends it next. The second caller
// joins that flush and gets its count of 2, and its own send function is not used.
it('shares a running flush, which also sends what replaces the entry under way', async () => {
  enqueueKitchenAction(started);
  const send = vi.fn().mockImplementationOnce(async () => enqueueKitchenAction(ready));
  const lateSend = vi.fn();
  expect(await Promise.all([flushKitchenOutbox(send), flushKitchenOutbox(lateSend)])).toEqual([2, 2]);
  expect(send.mock.calls).toEqual([[started], [ready]]);
  expect(lateSend).not.toHaveBeenCalled();
});

// In turn: text that is no JSON, an object that merely has a length, and a list whose entries each
// fail the check, the last one for its unknown kind.
it.each(['{', '{"length":1}', '[null,7,{"id":"a"},{"id":"b","action":{"kind":"explode"}}]'])(
  'reads the damaged queue %s as empty',
  async (stored) => {
    localStorage.setItem('pos.kitchen.outbox', stored);
    expect(countKitchenOutbox()).toBe(0);
    // Queuing must still work on top of the damaged value, which this write replaces.
    enqueueKitchenAction(bump);
    expect(await sentActions()).toEqual([bump]);
  },
);
