import { useEffect, useMemo } from 'react';
import { useStore } from 'zustand';
import { onTimeClockOutboxChange } from '../../../core/offline/timeClockOutbox';
import { createTimeClockStore } from './timeClockStore';

export const STAMP_OUTCOME_MS = 6000;

export type TimeClock = ReturnType<typeof useTimeClockSession>;

/** Who stands at the time clock, for as long as the screen is shown. */
export function useTimeClockSession(venueId: string | undefined) {
  const { store, flush, countPending, operations } = useMemo(() => createTimeClockStore(venueId), [venueId]);
  const state = useStore(store);

  useEffect(() => {
    void flush();
    window.addEventListener('online', flush);
    // The automatic clock-in, and a stamp from a screen closed just before, use the queue too.
    const stopCounting = onTimeClockOutboxChange(countPending);
    return () => {
      window.removeEventListener('online', flush);
      stopCounting();
      operations.release();
    };
  }, [flush, countPending, operations]);

  useEffect(() => {
    if (!state.outcome) return;
    const timer = setTimeout(() => store.setState({ outcome: null }), STAMP_OUTCOME_MS);
    return () => clearTimeout(timer);
  }, [store, state.outcome]);

  return { ...state, ...operations };
}
