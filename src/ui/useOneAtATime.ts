import { useEffect, useEffectEvent, useRef, useState } from 'react';

/** `run` ignores a second tap while the first is at work. `onBusyChange` hears of the work, and of its end. */
export function useOneAtATime(onBusyChange?: (isBusy: boolean) => void) {
  const [busy, setBusy] = useState(false);
  // Two taps can arrive before the buttons are drawn disabled.
  const isInFlight = useRef(false);

  const report = useEffectEvent((isBusy: boolean) => onBusyChange?.(isBusy));
  useEffect(() => {
    if (!busy) return;
    report(true);
    return () => report(false);
  }, [busy]);

  async function run(work: () => Promise<void>): Promise<void> {
    if (isInFlight.current) return;
    isInFlight.current = true;
    setBusy(true);
    try {
      await work();
    } finally {
      isInFlight.current = false;
      setBusy(false);
    }
  }

  /** `isRunning` is for handlers, which may be older than the last drawing. */
  return { busy, run, isRunning: () => isInFlight.current };
}
