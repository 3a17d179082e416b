import { beforeEach, expect, it, vi } from 'vitest';
import { apiClient } from '../../../../core/api/client';
import { ApiError } from '../../../../core/api/errors';
import type { ManualPaymentRequest } from '../../../../core/api/payment';
import { dueCentsBeforeLastPayment, forgetPaymentAttempts, getUnsettledPayment, sendPayment } from './paymentAttempts';

const REFUSED = new ApiError('NO', 'Nein', 409);

/** Sends five euros in cash, changed by `fields`, and answers the key that went out. */
async function attempt(fields: Partial<ManualPaymentRequest>, failure?: Error, dueCents = 1000) {
  let sentKey: string | undefined;
  vi.spyOn(apiClient.payment, 'manual').mockImplementation(async (_token, request) => {
    sentKey = request.requestKey;
    if (failure) throw failure;
    return {};
  });
  const payment = { orderId: 'order', amount: 5, method: 'CASH', requestKey: 'a', ...fields } as const;
  await sendPayment('token', payment, dueCents).catch(() => {});
  return sentKey;
}

beforeEach(() => forgetPaymentAttempts('order'));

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

it.each([
  ['a repetition that may have been recorded', new TypeError('Failed to fetch'), {}, 1000],
  ['a repetition of a refused payment', REFUSED, {}, 500],
  ['another payment', new ApiError('HTTP_ERROR', '', 502), { amount: 4 }, 500],
])('knows what was due before %s, after the due has fallen', async (_name, failure, changes, dueBefore) => {
  await attempt({}, failure, 1000);
  await attempt(changes, undefined, 500);
  expect(dueCentsBeforeLastPayment('order')).toBe(dueBefore);
});

it.each([
  ['a lost connection', new TypeError('Failed to fetch'), true],
  ['a time-out', new ApiError('TIMEOUT', '', 0), true],
  ['an unreadable answer', new SyntaxError('Unexpected token'), true],
  ['a refusal', REFUSED, false],
  ['a server error', new ApiError('HTTP_ERROR', '', 500), false],
  ['a success', undefined, false],
])('knows whether the payment is settled after %s', async (_name, failure, isUnsettled) => {
  await attempt({}, new TypeError('Failed to fetch'));
  await attempt({}, failure);
  expect(getUnsettledPayment('order') !== undefined).toBe(isUnsettled);
});
