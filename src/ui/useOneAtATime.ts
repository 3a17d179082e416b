import { useEffect, useEffectEvent, useRef, useState } from 'react';

/** `run` ignores a second tap while the first is at work. `onBusyChange` hears of the work, and of its end. */
export function useOneAtATime(onBusyChange?: (isBusy: boolean) => void) {
  const [busy, setBusy] = useState(false);
  // Two taps can arrive before the buttons are drawn disabled.
  const inFlight = useRef<AbortController>(undefined);
  useEffect(() => () => inFlight.current?.abort(), []);

  const report = useEffectEvent((isBusy: boolean) => onBusyChange?.(isBusy));
  useEffect(() => {
    if (!busy) return;
    report(true);
    return () => report(false);
  }, [busy]);

  /** `attempt` is aborted once nobody waits for the outcome: the work was abandoned, or its screen has closed. */
  async function run(work: (attempt: AbortSignal) => Promise<void>): Promise<void> {
    if (inFlight.current) return;
    const attempt = new AbortController();
    inFlight.current = attempt;
    setBusy(true);
    try {
      await work(attempt.signal);
    } finally {
      if (inFlight.current === attempt) makeWay();
    }
  }

  function makeWay() {
    inFlight.current = undefined;
    setBusy(false);
  }

  function abandon() {
    inFlight.current?.abort();
    makeWay();
  }

  /** `isRunning` is for handlers, which may be older than the last drawing. */
  return { busy, run, abandon, isRunning: () => inFlight.current !== undefined };
}
