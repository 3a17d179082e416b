import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { apiClient } from '../../core/api/client';
import { ApiError } from '../../core/api/errors';
import { useSessionStore } from '../../core/session/sessionStore';
import { recordOf, watchOrder } from './orderBook';
import { ORDER_POLL_MS } from './orderReading';
import { useOrderWatch } from './useOrderWatch';

const PAID = {
  orderNumber: 1,
  totalGross: 5,
  items: [{ id: 'soup', name: 'Suppe', quantity: 1, unitPrice: 5, totalPrice: 5, status: 'PENDING' as const }],
};

beforeEach(() => {
  vi.useFakeTimers();
  useSessionStore.setState({ venueId: 'venue' });
  vi.spyOn(apiClient.payment, 'splitStatus').mockResolvedValue({ total: 5, paidBase: 5, remainingBase: 0 });
});

/** Watches a paid order whose first reading fails, and answers how often it was sent to the kitchen. */
async function watchThrough(failure: Error) {
  vi.spyOn(apiClient.orders, 'details').mockRejectedValueOnce(failure).mockResolvedValue(PAID);
  const fire = vi.spyOn(apiClient.orders, 'fire').mockResolvedValue(undefined);
  watchOrder('order');
  const { unmount } = renderHook(() => useOrderWatch('token'));
  await act(() => vi.advanceTimersByTimeAsync(ORDER_POLL_MS));
  unmount();
  expect(recordOf('order')).toEqual({});
  return fire.mock.calls.length;
}

it.each([
  ['no answer', new TypeError('Failed to fetch')],
  ['a 502', new ApiError('HTTP_ERROR', 'Bad Gateway', 502)],
  ['a 403', new ApiError('FORBIDDEN', 'Nein', 403)],
])('sends a paid order although a reading got %s', async (_name, failure) => {
  expect(await watchThrough(failure)).toBe(1);
});

it('gives up an order that the server does not know', async () => {
  expect(await watchThrough(new ApiError('NOT_FOUND', 'Unbekannt', 404))).toBe(0);
});
