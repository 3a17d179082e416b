import { createStore } from 'zustand';
import { apiClient } from '../../../core/api/client';
import { isRefusal } from '../../../core/api/errors';
import type { CorrectionPatch, StampAction, TeamEntry, TimeClockSession } from '../../../core/api/timeclock';
import { dismissAutoClockEvent, getAutoClockCredentials } from '../../../core/offline/autoClock';
import {
  countTimeClockOutbox,
  flushTimeClockOutbox,
  inOrderOfTaps,
  isStampUnderWay,
} from '../../../core/offline/timeClockOutbox';
import { type ClockState, openAfter, STATE_AFTER } from '../rules/clockState';
import { deliverStamp, StampLostError, type StampOutcome } from './deliverStamp';
import { type Credentials, readSession, readTeam } from './readings';
import { classifyTimeClockError, type TimeClockErrorKind, type TimeClockFailure } from './timeClockErrors';

export interface TimeClockState {
  /** Null while nobody is identified. */
  session: TimeClockSession | null;
  identifying: boolean;
  /** A stamp or a correction of this session runs. */
  busy: boolean;
  /** The server's message, with the kind `raw`. */
  error: string | null;
  errorKind: TimeClockErrorKind | null;
  /** The error is that of a stamp. */
  hasStampFailed: boolean;
  outcome: StampOutcome | null;
  /** Where this person's queued stamps lead, until `session` knows of them. */
  queuedState: ClockState | null;
  /** The length of the queue, whoever stamped. */
  pending: number;
  team: TeamEntry[] | null;
  teamPresent: number;
  teamError: 'forbidden' | 'load' | null;
}

/** One person's stay at the time clock. */
interface Visit extends Credentials {
  /** Of the visits to this screen, those of a wrong PIN included. */
  number: number;
  runningCalls: number;
  /** How often the record was asked for: only the latest answer counts. */
  readings: number;
  /** The same for the team. */
  teamReadings: number;
  /** The record may lack what has been done since: it is to be read anew. */
  isBehind: boolean;
}

const NO_ERROR = { error: null, errorKind: null, hasStampFailed: false };

const NOBODY = {
  ...NO_ERROR,
  session: null,
  identifying: false,
  busy: false,
  outcome: null,
  queuedState: null,
  team: null,
  teamPresent: 0,
  teamError: null,
};

function errorOf(failure: unknown) {
  const { kind, message } = classifyTimeClockError(failure);
  return { ...NO_ERROR, errorKind: kind, error: message ?? null };
}

async function freshRecord(visit: Visit): Promise<Partial<TimeClockState>> {
  const reading = ++visit.readings;
  const hadAllStamps = !isStampUnderWay();
  const session = await readSession(visit);
  if (reading < visit.readings) return {};
  visit.isBehind = !hadAllStamps || isStampUnderWay();
  return { session, ...(!visit.isBehind && { queuedState: null }) };
}

async function freshTeam(visit: Visit): Promise<Partial<TimeClockState>> {
  try {
    const { entries, presentCount } = await readTeam(visit);
    return { team: entries, teamPresent: presentCount, teamError: null };
  } catch (failure) {
    return { team: [], teamError: classifyTimeClockError(failure).kind === 'forbidden' ? 'forbidden' : 'load' };
  }
}

/** The state of one time-clock screen. The PIN is no part of it: it lives in the visit, and ends with it. */
export function createTimeClockStore(venueId: string | undefined) {
  const store = createStore<TimeClockState>(() => ({ ...NOBODY, pending: countTimeClockOutbox() }));
  let current: Visit | undefined;
  let visitCount = 0;

  /** What is answered after a visit has ended must not reach the next person. */
  function show(visit: Visit, change: Partial<TimeClockState>): void {
    if (visit === current) store.setState(change);
  }

  const identified = () => (store.getState().session ? current : undefined);

  async function whileBusy<T>(visit: Visit, work: () => Promise<T>): Promise<T> {
    visit.runningCalls++;
    show(visit, { busy: true });
    try {
      return await work();
    } finally {
      visit.runningCalls--;
      show(visit, { busy: visit.runningCalls > 0 });
      void followQueue();
    }
  }

  /** When it fails, the record before it stays for now. Nobody has asked for it: what is said of a stamp stays too. */
  async function reload(visit: Visit): Promise<void> {
    if (visit !== current) return;
    visit.isBehind = true;
    const record = await freshRecord(visit).catch(() => undefined);
    if (record) show(visit, store.getState().hasStampFailed ? record : { ...record, ...NO_ERROR });
  }

  /** Whoever stamps or sends the queue: once nothing waits, the record is read anew, for it may lack what did. */
  async function followQueue(): Promise<void> {
    const pending = countTimeClockOutbox();
    store.setState({ pending });
    const visit = identified();
    if (!visit) return;
    if (pending > 0) visit.isBehind = true;
    else if (visit.isBehind && visit.runningCalls === 0 && !isStampUnderWay()) await reload(visit);
  }

  async function identify(pin: string): Promise<boolean> {
    if (!venueId) return false;
    const visit = {
      venueId,
      pin,
      number: ++visitCount,
      runningCalls: 0,
      readings: 0,
      teamReadings: 0,
      isBehind: false,
    };
    current = visit;
    show(visit, { ...NOBODY, identifying: true });
    await flushTimeClockOutbox();
    try {
      show(visit, { ...(await freshRecord(visit)), identifying: false });
      void followQueue();
      return visit === current;
    } catch (failure) {
      show(visit, { ...errorOf(failure), identifying: false });
      if (visit === current) current = undefined;
      return false;
    }
  }

  function release(): void {
    current = undefined;
    store.setState(NOBODY);
  }

  async function refresh(): Promise<void> {
    const visit = identified();
    if (visit) show(visit, { ...NO_ERROR, ...(await freshRecord(visit).catch(errorOf)) });
  }

  async function runStamp(visit: Visit, action: StampAction): Promise<void> {
    show(visit, { outcome: null, ...NO_ERROR });
    try {
      const outcome = await inOrderOfTaps(visit.pin, () => deliverStamp(visit, action));
      show(visit, { ...NO_ERROR, outcome });
      // The launcher may still say that this person is clocked in.
      if (outcome.action === 'out' && getAutoClockCredentials()?.pin === visit.pin) dismissAutoClockEvent();
      if (outcome.kind === 'offline') return show(visit, { queuedState: STATE_AFTER[action] });
      const { session } = store.getState();
      show(visit, { session: session && { ...session, open: openAfter(outcome, session.open) }, queuedState: null });
      await reload(visit);
    } catch (failure) {
      const isLost = failure instanceof StampLostError;
      // An answer that could not be read may stand for a stamp that was booked.
      if (!isLost && !isRefusal(failure)) await reload(visit);
      // Whoever has just signed off may still be looking at the gate, until the next person has entered a PIN.
      if (visit.number === visitCount) store.setState({ ...errorOf(failure), hasStampFailed: true, outcome: null });
    }
  }

  /** In the order of the taps, each as the person who tapped, also when that person has left meanwhile. */
  async function stamp(action: StampAction): Promise<void> {
    const visit = identified();
    if (visit) await whileBusy(visit, () => runStamp(visit, action));
  }

  async function loadTeam(): Promise<void> {
    const visit = identified();
    if (!visit) return;
    // The empty list that a failure has left does not say that nobody is at work.
    if (store.getState().teamError) show(visit, { team: null, teamError: null });
    const reading = ++visit.teamReadings;
    const change = await freshTeam(visit);
    if (reading === visit.teamReadings) show(visit, change);
  }

  /** `onFailure` hears of this very failure; `errorKind` may be that of a call beside it. */
  async function correct(
    entryId: string,
    patch: CorrectionPatch,
    managerPin?: string,
    onFailure?: (failure: TimeClockFailure) => void,
  ): Promise<boolean> {
    const visit = identified();
    if (!visit) return false;
    show(visit, NO_ERROR);
    return whileBusy(visit, async () => {
      try {
        await apiClient.timeclock.correction(visit.venueId, visit.pin, entryId, patch, managerPin);
      } catch (failure) {
        show(visit, errorOf(failure));
        onFailure?.(classifyTimeClockError(failure));
        return false;
      }
      await reload(visit);
      if (visit === current && store.getState().team) await loadTeam();
      return true;
    });
  }

  return { store, followQueue, operations: { identify, release, refresh, stamp, loadTeam, correct } };
}
