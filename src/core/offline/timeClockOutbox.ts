// Stamps that could not be delivered wait here, and are booked later at the time they were made.

import { apiClient } from '../api/client';
import { isErrorAnswer, wasTurnedAway } from '../api/errors';
import type { ClockDirection, StampAction } from '../api/timeclock';
import { getVenueId } from '../device/device';
import { randomChars, randomUuid } from '../ids';
import { createListeners } from '../listeners';
import { poll, wait } from '../polling';
import { seal, UnreadableSecretError, unseal } from '../secrets/secrets';
import { loadSessionState } from '../session/persistence';
import { readJson, writeJson } from '../storage';
import { asText } from '../values';
import { createFlush } from './flush';

const STORAGE_KEY = 'pos.timeclock.outbox';
const SEND_EVERY_MS = 30_000;
const TURN_LIMIT_MS = 3000;
/** For some 10 ms, a tab still finds stamps that another one has sent and removed. */
const STORAGE_DELAY_MS = 100;

export interface TimeClockOutboxEntry {
  id: string;
  venueId: string;
  sealedPin?: string;
  /** Read, but never written. */
  pin?: string;
  at: string;
  /** An entry without one is a clock toggle. */
  action?: StampAction;
  direction?: ClockDirection;
}

type StampDetails = Pick<TimeClockOutboxEntry, 'venueId' | 'at' | 'action' | 'direction'>;

const listeners = createListeners();

/** Tells when a stamp has been made, or has joined or left the queue. */
export const onTimeClockOutboxChange = listeners.add;

/** By PIN, each only until it has been made. */
const lastStamps = new Map<string, Promise<unknown>>();
let beingMade = 0;

/**
 * A person's stamps are made in the order of the taps: an old "in" must not land behind an "out". One that waits here
 * takes its time only when its turn comes, for until then the server may still book the one before it.
 */
export function inOrderOfTaps<T>(pin: string, makeStamp: () => Promise<T>): Promise<T> {
  beingMade++;
  const made = Promise.resolve(lastStamps.get(pin))
    .then(makeStamp)
    .finally(() => {
      beingMade--;
      if (lastStamps.get(pin) === end) lastStamps.delete(pin);
      listeners.notify();
    });
  const end = made.catch(() => {});
  lastStamps.set(pin, end);
  return made;
}

function readQueue(): TimeClockOutboxEntry[] {
  const stored = readJson(STORAGE_KEY);
  const entries = Array.isArray(stored) ? stored.filter((entry) => asText(entry?.id)) : [];
  // Older versions kept stamps without their venue.
  return entries.map((entry) => ({ ...entry, venueId: entry.venueId || getVenueId() }));
}

/** Without those of a venue that the device has left: another server must not get their PINs, and would refuse them. */
function readSendable(): TimeClockOutboxEntry[] {
  // A sign-in may name another venue than the enrolment did.
  const venueIds = [getVenueId(), loadSessionState().venueId];
  return readQueue().filter(({ venueId }) => venueId && venueIds.includes(venueId));
}

// Sealing takes a moment, and not always the same: each stamp waits for the one before it.
let lastAppend: Promise<unknown> = Promise.resolve();
let beingSealed = 0;

async function sealAndStore(pin: string, details: StampDetails): Promise<boolean> {
  try {
    const sealedPin = await seal(pin);
    const id = randomUuid() ?? `st-${Date.now()}-${randomChars()}`;
    return writeJson(STORAGE_KEY, [...readQueue(), { id, sealedPin, ...details }]);
  } catch (failure) {
    console.error('[timeclock] A stamp could not be queued.', failure);
    return false;
  } finally {
    beingSealed--;
    listeners.notify();
  }
}

function append(pin: string, details: StampDetails): Promise<boolean> {
  beingSealed++;
  const isStored = lastAppend.then(() => sealAndStore(pin, details));
  lastAppend = isStored;
  return isStored;
}

/** Answers whether the device has kept the stamp; never fails. */
export const queueTimeClockStamp = (venueId: string, pin: string, at: string, action: StampAction): Promise<boolean> =>
  append(pin, { venueId, at, action, direction: action === 'in' || action === 'out' ? action : undefined });

/** Answers whether the device has kept the stamp; never fails. */
export const queueTimeClockToggle = (
  venueId: string,
  pin: string,
  at: string,
  direction: ClockDirection,
): Promise<boolean> => append(pin, { venueId, at, direction });

export const countTimeClockOutbox = (): number => readSendable().length + beingSealed;

/** Some stamp has not reached the server yet, or has not been answered. */
export const isStampUnderWay = (): boolean => beingMade > 0 || countTimeClockOutbox() > 0;

async function send({ venueId, sealedPin = '', pin: clearPin, at, action, direction }: TimeClockOutboxEntry) {
  const pin = clearPin ?? (await unseal(sealedPin));
  if (action) await apiClient.timeclock.stamp(venueId, pin, action, at);
  else await apiClient.timeclock.toggle(venueId, pin, at, direction);
}

function shouldDrop(failure: unknown, { at }: TimeClockOutboxEntry): boolean {
  if (failure instanceof UnreadableSecretError) {
    console.error(`[timeclock] The stamp of ${at} is dropped: its PIN can no longer be opened.`);
    return true;
  }
  // "Try later" is no refusal: dropping that stamp would lose working time.
  return isErrorAnswer(failure) && failure.status >= 400 && failure.status < 500 && !wasTurnedAway(failure);
}

function remove({ id }: TimeClockOutboxEntry): void {
  const others = readQueue().filter((entry) => entry.id !== id);
  writeJson(STORAGE_KEY, others);
  listeners.notify();
}

/**
 * One tab at a time, or the slow "in" of one lands after the "out" of the other. A flush whose turn does not come soon
 * gives up: a stamp that waits for it is then queued, and not held back by another tab.
 */
async function inTurn(replay: () => Promise<void>): Promise<void> {
  // Pages on plain http have none.
  if (!navigator.locks) return replay();
  await navigator.locks.request(STORAGE_KEY, { signal: AbortSignal.timeout(TURN_LIMIT_MS) }, async () => {
    if (countTimeClockOutbox() > 0) await wait(STORAGE_DELAY_MS);
    await replay();
  });
}

export const flushTimeClockOutbox = createFlush(
  { first: () => lastAppend.then(() => readSendable()[0]), send, remove, shouldDrop },
  inTurn,
);

async function sendWaiting(): Promise<void> {
  // Without locks, tabs in the background leave it to the one in front.
  if (!navigator.locks && document.hidden) return;
  if (countTimeClockOutbox() > 0) await flushTimeClockOutbox();
}

/** A step of the start-up: stamps leave by themselves, whoever is signed in and whatever is open. */
export function keepStampsLeaving(): void {
  poll({ read: sendWaiting, everyMs: SEND_EVERY_MS, onValue: () => {} });
  window.addEventListener('online', sendWaiting);
  // Another tab has queued or sent one.
  window.addEventListener('storage', ({ key }) => key === STORAGE_KEY && listeners.notify());
}
