import { useEffect, useMemo } from 'react';
import { useStore } from 'zustand';
import { flushTimeClockOutbox, onTimeClockOutboxChange } from '../../../core/offline/timeClockOutbox';
import { createTimeClockStore } from './timeClockStore';

export const STAMP_OUTCOME_MS = 6000;

export type TimeClock = ReturnType<typeof useTimeClockSession>;

/** Who stands at the time clock, for as long as the screen is shown. */
export function useTimeClockSession(venueId: string | undefined) {
  const { store, followQueue, operations } = useMemo(() => createTimeClockStore(venueId), [venueId]);
  const state = useStore(store);

  useEffect(() => {
    const stopFollowing = onTimeClockOutboxChange(followQueue);
    void flushTimeClockOutbox();
    return () => {
      stopFollowing();
      operations.release();
    };
  }, [followQueue, operations]);

  useEffect(() => {
    if (!state.outcome) return;
    const timer = setTimeout(() => store.setState({ outcome: null }), STAMP_OUTCOME_MS);
    return () => clearTimeout(timer);
  }, [store, state.outcome]);

  return { ...state, ...operations };
}
