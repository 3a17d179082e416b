/*
 * Checks the queue of time clock stamps from queueing to delivery, with a stubbed fetch and the
 * queue's entries read straight from local storage. Stamps wait there with a sealed PIN until a
 * flush sends them in order. The failure cases separate answers that drop a stamp from those that
 * keep it and end the flush. Others cover stamps still being sealed, a change of venue, damaged
 * entries and storage that refuses a write.
 */
import 'fake-indexeddb/auto';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { breakStorage } from '../../testing/breakStorage';
import { type SentRequest, stubFetch } from '../../testing/stubFetch';
import { clearVenue, saveVenue } from '../device/device';
import { wait } from '../polling';
import { seal, unseal } from '../secrets/secrets';
import {
  countTimeClockOutbox,
  flushTimeClockOutbox,
  queueTimeClockStamp,
  queueTimeClockToggle,
} from './timeClockOutbox';

// Keeps the real functions but makes them mocks, so a single test can have seal or unseal fail or
// wait once.
vi.mock('../secrets/secrets', { spy: true });

const STORAGE_KEY = 'pos.timeclock.outbox';
const MORNING = '2026-03-01T09:30:00.000Z';
const NOON = '2026-03-01T12:00:00.000Z';

const stored = () => JSON.parse(localStorage.getItem(STORAGE_KEY) ?? '[]');
/**
 * Reduces each request to its path and parsed body, in the order of sending.
 */
const sent = (requests: SentRequest[]) =>
  requests.map(({ url, body = '' }) => [new URL(url).pathname, JSON.parse(body)]);
const timesSent = (requests: SentRequest[]) => sent(requests).map(([, body]) => body.at);
const accepting = () => Response.json({});

/**
 * Two stamps by different routes, a toggle and then a stamp, so that order is tested across both
 * kinds.
 */
async function queueTwo() {
  await queueTimeClockToggle('v1', '482913', MORNING, 'in');
  await queueTimeClockStamp('v1', '482913', NOON, 'break-start');
}

beforeEach(() => saveVenue('v1'));

it('keeps stamps with their PINs sealed and delivers them in order, at their own times', async () => {
  await queueTwo();
  // The leading zeros must survive sealing and sending: the PIN is text, not a number.
  await queueTimeClockStamp('v1', '0042', NOON, 'out');
  const sealed = { id: expect.any(String), sealedPin: expect.not.stringContaining('482913') };
  expect(stored()).toEqual([
    { ...sealed, venueId: 'v1', at: MORNING, direction: 'in' },
    { ...sealed, venueId: 'v1', at: NOON, action: 'break-start' },
    { ...sealed, venueId: 'v1', at: NOON, action: 'out', direction: 'out' },
  ]);

  const requests = stubFetch(accepting);
  await flushTimeClockOutbox();
  expect(sent(requests)).toEqual([
    ['/hr/time/clock-toggle-pin', { venueId: 'v1', pin: '482913', at: MORNING, direction: 'in' }],
    ['/hr/time/terminal/stamp', { venueId: 'v1', pin: '482913', action: 'break-start', at: NOON }],
    ['/hr/time/terminal/stamp', { venueId: 'v1', pin: '0042', action: 'out', at: NOON }],
  ]);
  expect(countTimeClockOutbox()).toBe(0);
});

it('sends a stamp only while the device belongs to its venue, and holds up no other for it', async () => {
  await queueTimeClockStamp('v2', '0042', MORNING, 'in');
  await queueTimeClockStamp('v1', '1234', NOON, 'in');
  // Only the stamp of v1 counts while the device belongs to v1, although the one of v2 waits ahead
  // of it.
  expect(countTimeClockOutbox()).toBe(1);
  const requests = stubFetch(accepting);
  await flushTimeClockOutbox();
  // With no venue, the flush that follows sends nothing.
  clearVenue();
  await flushTimeClockOutbox();
  expect(timesSent(requests)).toEqual([NOON]);

  saveVenue('v2');
  await flushTimeClockOutbox();
  // The stamp of v2 was kept all along and goes out once its venue is back, after the later one of
  // v1.
  expect(timesSent(requests)).toEqual([NOON, MORNING]);
});

it('counts, orders and flushes stamps that are still being sealed', async () => {
  const sealedPin = await seal('1234');
  // The first seal takes 30 ms and the second does not wait, so the second stamp would overtake
  // the first if order came from the end of sealing.
  vi.mocked(seal).mockImplementationOnce(() => wait(30).then(() => sealedPin));
  const requests = stubFetch(accepting);

  // Not awaited on purpose: the count and the flush below must include stamps that are not written
  // yet.
  queueTimeClockStamp('v1', '1234', MORNING, 'in');
  queueTimeClockStamp('v1', '1234', NOON, 'out');
  expect(countTimeClockOutbox()).toBe(2);
  await flushTimeClockOutbox();
  expect(timesSent(requests)).toEqual([MORNING, NOON]);
});

it('shares a running flush, which also delivers what is queued meanwhile, each stamp once', async () => {
  await queueTimeClockToggle('v1', '1234', MORNING, 'in');
  const requests = stubFetch(async () => {
    // Queued while the first request is under way, and only then; otherwise each answer would add
    // another stamp.
    if (requests.length === 1) await queueTimeClockToggle('v1', '1234', NOON, 'out');
    return accepting();
  });
  const flush = flushTimeClockOutbox();
  // The very same promise, not merely an equal result.
  expect(flushTimeClockOutbox()).toBe(flush);
  await flush;
  expect(timesSent(requests)).toEqual([MORNING, NOON]);
});

describe('when the first of two stamps fails', () => {
  // Refusals that sending again would not change: the stamp is given up so that it cannot block
  // those behind it.
  it.each([400, 401, 403, 499])('with %i, it is dropped and the flush goes on', async (status) => {
    await queueTwo();
    const requests = stubFetch(() => (requests.length === 1 ? new Response(null, { status }) : accepting()));
    await flushTimeClockOutbox();
    expect([timesSent(requests), stored()]).toEqual([[MORNING, NOON], []]);
  });

  // Failures that may pass. The captive portal answers with status 200, so success needs more than
  // the status: a body of HTML does not count as delivery.
  it.each([
    ['408', () => new Response(null, { status: 408 })],
    ['429', () => new Response(null, { status: 429 })],
    ['500', () => new Response(null, { status: 500 })],
    ['no connection', () => Promise.reject(new TypeError('Failed to fetch'))],
    ['the page of a captive portal', () => new Response('<html>')],
  ])('with %s, both wait for the next flush', async (_, fail) => {
    await queueTwo();
    const requests = stubFetch(() => (requests.length === 1 ? fail() : accepting()));
    await flushTimeClockOutbox();
    // One request only: the second stamp is not tried, since it would arrive before the first.
    expect([timesSent(requests), countTimeClockOutbox()]).toEqual([[MORNING], 2]);
    await flushTimeClockOutbox();
    expect(timesSent(requests)).toEqual([MORNING, MORNING, NOON]);
  });

  it('because the key store is away for a moment, nothing is lost', async () => {
    await queueTwo();
    const requests = stubFetch(accepting);
    // Not a PIN that is unreadable for good, but a key store that fails once: the flush ends
    // before any request and both stamps stay.
    vi.mocked(unseal).mockRejectedValueOnce(new DOMException('Connection lost', 'UnknownError'));
    await flushTimeClockOutbox();
    expect([requests, countTimeClockOutbox()]).toEqual([[], 2]);
  });
});

describe('what is found in storage', () => {
  // Text that does not parse, a value that is no list, and a list without a usable entry.
  it.each(['{broken', '{}', '[null, 7]'])('is an empty queue when it is %s', (text) => {
    localStorage.setItem(STORAGE_KEY, text);
    expect(countTimeClockOutbox()).toBe(0);
  });

  it('is replayed without a venue and with a PIN in clear text, and dropped aloud with a PIN that cannot be opened', async () => {
    const log = vi.spyOn(console, 'error').mockImplementation(() => {});
    // The first PIN cannot be opened. The second entry has neither a venue nor a sealed PIN; it is
    // sent with the device's venue, v1.
    const entries = [
      { id: 'a', venueId: 'v1', sealedPin: 'damaged', at: MORNING, direction: 'in' },
      { id: 'b', pin: '1234', at: NOON, direction: 'out' },
    ];
    localStorage.setItem(STORAGE_KEY, JSON.stringify(entries));
    const requests = stubFetch(accepting);
    await flushTimeClockOutbox();
    expect(sent(requests)).toEqual([
      ['/hr/time/clock-toggle-pin', { venueId: 'v1', pin: '1234', at: NOON, direction: 'out' }],
    ]);
    expect(stored()).toEqual([]);
    // The log names the time of the lost stamp, so that it can be entered again by hand.
    expect(log).toHaveBeenCalledExactlyOnceWith(expect.stringContaining(MORNING));
  });
});

it('sends a stamp once, not without end, when storage refuses to remove it', async () => {
  await queueTwo();
  // From here on the queue can be read but not written, so the delivered stamp stays first.
  breakStorage('setItem');
  // The first four requests succeed and later ones fail, so that a flush that did repeat itself
  // would come to an end and fail the expectation instead of hanging.
  const requests = stubFetch(() => new Response(null, { status: requests.length < 5 ? 200 : 500 }));
  await flushTimeClockOutbox();
  expect(timesSent(requests)).toEqual([MORNING]);
});

it('says so when a PIN cannot be sealed, writes nothing, and takes the next stamp', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // Fails once only: the stamp after it must not suffer from the failure before.
  vi.mocked(seal).mockRejectedValueOnce(new Error('no key store'));
  // The caller learns of the loss from false, not from a rejection.
  expect(await queueTimeClockStamp('v1', '1234', MORNING, 'in')).toBe(false);
  expect([stored(), countTimeClockOutbox()]).toEqual([[], 0]);
  expect(await queueTimeClockStamp('v1', '1234', NOON, 'in')).toBe(true);
});
