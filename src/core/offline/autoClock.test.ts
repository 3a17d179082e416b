import 'fake-indexeddb/auto';
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { breakStorage } from '../../testing/breakStorage';
import { type SentRequest, stubFetch } from '../../testing/stubFetch';
import { saveVenue } from '../device/device';
import { wait } from '../polling';
import { useSessionStore } from '../session/sessionStore';
import {
  dismissAutoClockEvent,
  getAutoClockEvent,
  runAutoClock,
  startAutoClockIn,
  subscribeAutoClockEvent,
} from './autoClock';
import { countTimeClockOutbox, flushTimeClockOutbox, queueTimeClockToggle } from './timeClockOutbox';

const EARLIER = '2026-03-01T08:00:00.000Z';
const NOW = '2026-03-01T09:30:00.000Z';
const anna = { venueId: 'v1', pin: '1234', staffName: 'Anna' };
const answer = { staffName: 'Anna Berg', at: '2026-03-01T09:30:02.000Z', noop: true };

const bodies = (requests: SentRequest[]) => requests.map(({ body = '' }) => JSON.parse(body));
const unavailable = () => new Response(null, { status: 503 });

beforeEach(() => {
  vi.setSystemTime(NOW);
  saveVenue('v1');
  dismissAutoClockEvent();
});

it('delivers older stamps first, then clocks in by the time of the server and tells what it answered', async () => {
  await queueTimeClockToggle('v1', '9999', EARLIER, 'out');
  const requests = stubFetch(() => Response.json(answer));
  const listener = vi.fn();
  const unsubscribe = subscribeAutoClockEvent(listener);

  await runAutoClock('in', anna);
  expect(bodies(requests)).toEqual([
    { venueId: 'v1', pin: '9999', at: EARLIER, direction: 'out' },
    { venueId: 'v1', pin: '1234', direction: 'in' },
  ]);
  expect(getAutoClockEvent()).toEqual({ kind: 'in', ...answer });

  dismissAutoClockEvent();
  unsubscribe();
  dismissAutoClockEvent();
  expect(getAutoClockEvent()).toBeNull();
  expect(listener.mock.calls).toEqual([[], []]);
});

it('queues while the server is away, and never overtakes a stamp that waits', async () => {
  const attempts = stubFetch(unavailable);
  await runAutoClock('in', anna);
  expect(getAutoClockEvent()).toEqual({ kind: 'offline-in', staffName: 'Anna', at: NOW });
  await runAutoClock('out', { ...anna, pin: '5678', staffName: 'Ben' });
  expect(getAutoClockEvent()).toEqual({ kind: 'offline-out', staffName: 'Ben', at: NOW });
  expect(bodies(attempts).map(({ pin }) => pin)).toEqual(['1234', '1234']);

  const requests = stubFetch(() => Response.json(answer));
  await flushTimeClockOutbox();
  expect(bodies(requests)).toEqual([
    { venueId: 'v1', pin: '1234', at: NOW, direction: 'in' },
    { venueId: 'v1', pin: '5678', at: NOW, direction: 'out' },
  ]);
});

it.each([
  [403, undefined, 0],
  [408, 'offline-in', 1],
  [429, 'offline-in', 1],
])('after the answer %i tells %s and has queued %i', async (status, kind, count) => {
  stubFetch(() => new Response(null, { status }));
  await runAutoClock('in', anna);
  expect([getAutoClockEvent()?.kind, countTimeClockOutbox()]).toEqual([kind, count]);
});

it('tells the next operator nothing of a clock-in, whether it was answered before the sign-out or after', async () => {
  const { logoutOperator } = useSessionStore.getState();
  stubFetch(() => Response.json(answer));
  startAutoClockIn('v1', '1234', 'Anna');
  await vi.waitUntil(getAutoClockEvent);
  logoutOperator();
  expect(getAutoClockEvent()).toBeNull();

  stubFetch(unavailable);
  startAutoClockIn('v1', '5678', 'Ben');
  logoutOperator();
  const told: unknown[] = [];
  onTestFinished(subscribeAutoClockEvent(() => told.push(getAutoClockEvent()?.staffName)));
  startAutoClockIn('v1', '9012', 'Cem');
  await vi.waitUntil(() => told.includes('Cem'));
  expect([told, countTimeClockOutbox()]).toEqual([['Cem'], 2]);
});

it('does not report a stamp as buffered that the device could not keep', async () => {
  stubFetch(unavailable);
  breakStorage('setItem');
  await runAutoClock('in', anna);
  expect(getAutoClockEvent()).toBeNull();
});

it('runs for PINs of four to six digits only, one after another for each, also after a failure', async () => {
  const steps: string[] = [];
  stubFetch(async ({ body = '' }) => {
    const { pin } = JSON.parse(body);
    steps.push(`sent ${pin}`);
    await wait(5);
    steps.push(`answered ${pin}`);
    return steps.length === 2 ? new Response('<html>') : Response.json(answer);
  });
  for (const pin of ['123', '1234567', '12a4', '1234\n', '0042', '0042']) startAutoClockIn('v1', pin, 'Anna');
  await vi.waitUntil(getAutoClockEvent);
  expect(steps).toEqual(['sent 0042', 'answered 0042', 'sent 0042', 'answered 0042']);
});
