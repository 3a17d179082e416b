/*
 * Pins down how `apiRequest` turns answers into results or failures, and how the error helpers
 * judge those failures. A stub stands in for `fetch` and fake timers for the clock, so no test
 * needs a network or waits in real time. The cases run from successful answers through error
 * bodies and the two time limits to the difference between a failed connection and an unreadable
 * answer.
 */
import { describe, expect, it, vi } from 'vitest';
import { stubFetch } from '../../testing/stubFetch';
import { setApiUrl } from '../device/endpoints';
import { wait } from '../polling';
import { ApiError, isNetworkError, isTransportFailure } from './errors';
import { apiRequest } from './request';

/**
 * Turns the rejection into a value that can be inspected. Should the request succeed, its result
 * comes back instead and the expectations on the failure do not hold.
 */
const failureOf = (path = '/x') => apiRequest(path).catch((failure: unknown) => failure);

it('sends JSON to the base in force, with the token only where there is one', async () => {
  const requests = stubFetch(() => Response.json({ id: 'o1' }));
  setApiUrl('http://first');
  expect(await apiRequest('/a?b=c')).toEqual({ id: 'o1' });
  // The base changes between two requests to show that it is looked up for each one and not kept
  // from the first.
  setApiUrl('http://second');
  await apiRequest('/a', { method: 'PATCH', body: '{}', token: 't' });

  const json = { 'Content-Type': 'application/json' };
  expect(requests).toEqual([
    { method: 'GET', url: 'http://first/a?b=c', headers: json },
    { method: 'PATCH', url: 'http://second/a', headers: { ...json, Authorization: 'Bearer t' }, body: '{}' },
  ]);
});

// Two separate paths: 204 skips the body, while 200 reads it and finds an empty text, on which
// `JSON.parse` would throw.
it.each([204, 200])('gives no result for an empty answer with status %i', async (status) => {
  stubFetch(() => new Response(null, { status }));
  expect(await apiRequest('/x')).toBeUndefined();
});

// Each row holds status, body, expected code and expected message. The inner `error` wins over the
// outer message, a list is joined with commas, and an empty message still counts as one. The
// status text steps in only where no message is found, as with null or HTML.
it.each([
  [401, '{"error":{"code":"AUTH_INVALID_PIN","message":"Wrong"},"message":"Other"}', 'AUTH_INVALID_PIN', 'Wrong'],
  [400, '{"error":{"code":"BAD"},"message":"Beside"}', 'BAD', 'Beside'],
  [400, '{"message":["One","Two"]}', 'HTTP_ERROR', 'One, Two'],
  [400, '{"message":""}', 'HTTP_ERROR', ''],
  [409, '{"error":"GUEST_TABLE_NOT_AVAILABLE","message":null}', 'GUEST_TABLE_NOT_AVAILABLE', 'Status text'],
  [500, 'null', 'HTTP_ERROR', 'Status text'],
  [502, '<html>', 'HTTP_ERROR', 'Status text'],
])('turns %i %s into an ApiError', async (status, body, code, message) => {
  stubFetch(() => new Response(body, { status, statusText: 'Status text' }));
  const failure = await failureOf();
  expect(failure).toBeInstanceOf(ApiError);
  expect(failure).toMatchObject({ status, code, message });
});

describe('the time-out', () => {
  it('comes after ten seconds without an answer, and not earlier', async () => {
    vi.useFakeTimers();
    // This promise never settles, so nothing but the timer can end the request.
    stubFetch(() => new Promise(() => {}));
    const onFailure = vi.fn();
    // The handler is attached before the clock moves; otherwise the rejection would count as
    // unhandled.
    apiRequest('/x').catch(onFailure);
    await vi.advanceTimersByTimeAsync(9999);
    expect(onFailure).not.toHaveBeenCalled();
    // 9999 + 1 reaches the limit of 10,000 ms exactly.
    await vi.advanceTimersByTimeAsync(1);

    const [failure] = onFailure.mock.lastCall ?? [];
    expect(failure).toMatchObject({
      code: 'TIMEOUT',
      status: 0,
      message: 'Zeitüberschreitung: Server antwortet nicht (10s)',
    });
    // The time-out arises in `inTime` and not in the catch of `send`, so it is not remembered as a
    // failed connection: the request may have reached the server.
    expect(isTransportFailure(failure)).toBe(false);
  });

  /** Sends its headers after nine seconds, and its body when the test does. */
  function answerSlowly(status: number) {
    vi.useFakeTimers();
    // The response gets the readable end at once and the test keeps the writable one, so headers
    // can arrive while the body is still pending.
    const { readable, writable } = new TransformStream();
    stubFetch(() => wait(9000).then(() => new Response(readable, { status })));
    // `pipeTo` also closes the stream at its end, without which reading the body would never
    // finish.
    return (body: string) => new Response(body).body?.pipeTo(writable);
  }

  it('leaves a slow body its time, and no timer behind', async () => {
    const sendBody = answerSlowly(200);
    const result = apiRequest('/x');
    // The body's limit starts afresh with the headers: 38,999 ms after the start, the request is
    // still 1 ms inside it.
    await vi.advanceTimersByTimeAsync(9000 + 29_999);
    await sendBody('{"id":"o1"}');
    expect(await result).toEqual({ id: 'o1' });
    // Both limits must clear their timers, or a finished request would still be aborted later.
    expect(vi.getTimerCount()).toBe(0);
  });

  // 409 takes the other branch, where the error body is parsed. That happens inside `read`, so the
  // same limit covers it.
  it.each([200, 409])('ends an answer %i whose body stalls, thirty seconds after its headers', async (status) => {
    answerSlowly(status);
    const onFailure = vi.fn();
    apiRequest('/x').catch(onFailure);
    await vi.advanceTimersByTimeAsync(9000 + 30_000);
    expect(onFailure.mock.lastCall).toMatchObject([
      { code: 'TIMEOUT', status: 0, message: 'Zeitüberschreitung: Server antwortet nicht (30s)' },
    ]);
  });
});

it('tells a connection that failed from an answer that cannot be read', async () => {
  const refused = new TypeError('ECONNREFUSED');
  stubFetch(({ url }) => (url.endsWith('/down') ? Promise.reject(refused) : new Response('<html>')));
  // The very same object has to come back, since a transport failure is recognised by identity and
  // not by type.
  expect(await failureOf('/down')).toBe(refused);
  expect([isTransportFailure(refused), isNetworkError(refused)]).toEqual([true, true]);

  const unreadable = await failureOf();
  // The connection worked and only `JSON.parse` failed, so the server does not count as
  // unreachable.
  expect(unreadable).toBeInstanceOf(SyntaxError);
  expect([isTransportFailure(unreadable), isNetworkError(unreadable)]).toEqual([false, false]);
});

// For an `ApiError` code and status decide, so the 429 is false despite its text. Other objects
// are judged by their message, in any case of letters, and need not be an `Error`.
it.each([
  [new ApiError('TIMEOUT', '', 0), true],
  [new ApiError('HTTP_ERROR', '', 500), true],
  [new ApiError('HTTP_ERROR', 'Failed to fetch', 429), false],
  [new Error('NetworkError when attempting to fetch resource.'), true],
  [{ message: 'LOAD FAILED' }, true],
  [new Error('x is not a function'), false],
  [undefined, false],
])('judges whether %o means that the server is unreachable', (failure, isUnreachable) => {
  expect(isNetworkError(failure)).toBe(isUnreachable);
});
