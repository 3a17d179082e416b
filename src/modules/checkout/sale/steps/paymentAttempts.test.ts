import { beforeEach, expect, it, vi } from 'vitest';
import { apiClient } from '../../../../core/api/client';
import { ApiError } from '../../../../core/api/errors';
import type { ManualPaymentRequest } from '../../../../core/api/payment';
import { useSessionStore } from '../../../../core/session/sessionStore';
import { endOrder, paymentInDoubt, statusRead } from '../../../../service/order-state/orderBook';
import { forgetPaymentAttempts, sendPayment } from './paymentAttempts';

const REFUSED = new ApiError('NO', 'Nein', 409);
const FAILED = new ApiError('HTTP_ERROR', 'Bad Gateway', 502);
const LATE = new ApiError('HTTP_ERROR', 'Request Timeout', 408);
const THROTTLED = new ApiError('HTTP_ERROR', 'Too Many Requests', 429);
const LOST = new TypeError('Failed to fetch');

const FIVE_EUROS = { orderId: 'order', amount: 5, method: 'CASH', requestKey: 'a' } as const;

const statusWith = (paid: number) => ({ total: 20, paid, remaining: 20 - paid });

/** Sends five euros in cash, changed by `fields`, and answers the key that went out. */
async function attempt(fields: Partial<ManualPaymentRequest>, failure?: Error) {
  let sentKey: string | undefined;
  vi.spyOn(apiClient.payment, 'manual').mockImplementation(async (_token, request) => {
    sentKey = request.requestKey;
    if (failure) throw failure;
    return {};
  });
  await sendPayment('token', { ...FIVE_EUROS, ...fields }, statusWith(2)).catch(() => {});
  return sentKey;
}

const readLater = (ms: number, paid: number) => statusRead('order', statusWith(paid), Date.now() + ms);

beforeEach(() => {
  endOrder('order');
  forgetPaymentAttempts('order');
});

it('repeats a failed attempt under its first key, also after trying something else', async () => {
  await attempt({ requestKey: 'a' }, REFUSED);
  expect(await attempt({ requestKey: 'b', tip: 1 }, REFUSED)).toBe('b');
  expect(await attempt({ requestKey: 'c' })).toBe('a');
});

it('never lets a new payment pass for the repetition of an old one', async () => {
  await attempt({ requestKey: 'share-1' }, REFUSED);
  const keys = [
    await attempt({ requestKey: 'share-1', method: 'EXTERNAL_TERMINAL' }, REFUSED),
    await attempt({ requestKey: 'share-2' }),
    await attempt({ requestKey: 'share-1' }),
  ];
  expect(new Set(keys).size).toBe(3);
});

it('keeps a key that was never answered through other payments', async () => {
  await attempt({ requestKey: 'share-2' }, FAILED);
  readLater(10_000, 2);
  expect(await attempt({ requestKey: 'share-3', amount: 6 })).toBe('share-3');
  expect(await attempt({ requestKey: 'share-2' })).toBe('share-2');
});

it('sends nothing but the payment in doubt', async () => {
  await attempt({ requestKey: 'share-2' }, FAILED);
  expect(await attempt({ requestKey: 'share-3', amount: 6 })).toBe('share-2');
});

it.each([
  ['counts it already', LOST, 7, 13],
  ['does not count it yet', LOST, 2, 13],
  ['has risen by another payment, after a refusal', REFUSED, 7, 8],
])('works out what remains after a repetition when the status %s', async (_name, failure, paid, remaining) => {
  await attempt({}, failure);
  vi.mocked(apiClient.payment.manual).mockResolvedValue({});
  expect((await sendPayment('token', FIVE_EUROS, statusWith(paid))).status.remaining).toBe(remaining);
});

it.each([
  ['a lost connection', LOST, true],
  ['a time-out', new ApiError('TIMEOUT', '', 0), true],
  ['an unreadable answer', new SyntaxError('Unexpected token'), true],
  ['a server error', FAILED, true],
  ['a 408', LATE, true],
  ['a 429', THROTTLED, true],
  ['a refusal', REFUSED, false],
  ['a success', undefined, false],
])('knows whether the payment is still in doubt after %s to its repetition', async (_name, failure, isInDoubt) => {
  await attempt({}, LOST);
  await attempt({}, failure);
  expect(paymentInDoubt('order') !== undefined).toBe(isInDoubt);
});

it.each([LATE, THROTTLED])('takes %o to a first attempt for a refusal', async (failure) => {
  await attempt({}, failure);
  expect(paymentInDoubt('order')).toBeUndefined();
});

it.each([
  ['frees a 5xx after ten seconds', [FAILED], 10_000, 2, false],
  ['frees a 5xx to a repetition', [LOST, FAILED], 10_000, 2, false],
  ['frees a 429 to a repetition', [LOST, THROTTLED], 10_000, 2, false],
  ['frees nothing sooner', [FAILED], 9000, 2, true],
  ['frees nothing when something was paid since', [FAILED], 10_000, 2.01, true],
  ['never frees a missing answer', [FAILED, LOST], 600_000, 2, true],
])('a reading %s', async (_name, failures, ms, paid, isInDoubt) => {
  for (const failure of failures) await attempt({}, failure);
  readLater(ms, paid);
  expect(paymentInDoubt('order') !== undefined).toBe(isInDoubt);
});

it('is not freed while its repetition is on the way, and is not left to the next operator', async () => {
  useSessionStore.setState({ accessToken: 'token' });
  await attempt({ managerPin: '888888' }, FAILED);
  let fail = (_failure: Error) => {};
  vi.mocked(apiClient.payment.manual).mockReturnValue(new Promise((_resolve, reject) => (fail = reject)));
  const repetition = sendPayment('token', FIVE_EUROS, statusWith(2)).catch(() => {});
  readLater(10_000, 2);
  expect(paymentInDoubt('order')).toBeDefined();

  useSessionStore.getState().logoutOperator();
  fail(LOST);
  await repetition;
  expect(paymentInDoubt('order')).toBeUndefined();
});
