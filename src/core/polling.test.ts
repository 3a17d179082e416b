import { beforeEach, expect, it, vi } from 'vitest';
import { keepIfSame, load, poll, wait } from './polling';

beforeEach(() => void vi.useFakeTimers());

it('waits from the end of each read, so that slow reads never overlap', async () => {
  const start = Date.now();
  const readAt: number[] = [];
  const read = () => {
    readAt.push(Date.now() - start);
    return wait(3000);
  };
  poll({ read, onValue: () => {}, everyMs: 1000, firstAfterMs: 500 });
  await vi.advanceTimersByTimeAsync(9000);
  expect(readAt).toEqual([500, 4500, 8500]);
});

it.each([
  [{ everyMs: 1000 }, 1000],
  [{ everyMs: 1000, retryMs: 100 }, 100],
])('with %j goes on after a failure', async (timing, retriedAfterMs) => {
  const handlers = { onValue: vi.fn(), onError: vi.fn() };
  poll({ read: vi.fn().mockRejectedValueOnce('down').mockResolvedValue('tables'), ...timing, ...handlers });
  await vi.advanceTimersByTimeAsync(retriedAfterMs);
  expect([handlers.onError.mock.calls, handlers.onValue.mock.calls]).toEqual([[['down']], [['tables']]]);
});

it.each([
  ['during a read', 50, 0],
  ['between two reads', 150, 1],
])('stopped %s, it neither reads nor tells anything more', async (_, stopAt, valuesTold) => {
  const read = vi.fn(() => wait(100));
  const onValue = vi.fn();
  setTimeout(poll({ read, onValue, everyMs: 1000 }), stopAt);
  await vi.advanceTimersByTimeAsync(5000);
  expect(read).toHaveBeenCalledOnce();
  expect(onValue).toHaveBeenCalledTimes(valuesTold);
});

it('drops a failure that comes after the stop', async () => {
  const onError = vi.fn();
  load({ read: () => Promise.reject('late'), onValue: () => {}, onError })();
  await vi.runAllTimersAsync();
  expect(onError).not.toHaveBeenCalled();
});

it('logs a fault in handling an answer, and does not call it a failed read', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const onError = vi.fn();
  load({ read: async () => 'no JSON', onValue: JSON.parse, onError });
  await vi.runAllTimersAsync();
  expect(onError).not.toHaveBeenCalled();
  expect(log).toHaveBeenCalledWith(expect.any(String), expect.any(SyntaxError));
});

it('keeps the identity of data that did not change', () => {
  const current = [{ id: 't1', total: 5 }];
  const changed = [{ id: 't1', total: 6 }];
  expect(keepIfSame(current, structuredClone(current))).toBe(current);
  expect(keepIfSame(current, changed)).toBe(changed);
});
