import { useEffect, useEffectEvent, useRef, useState } from 'react';

/** `run` ignores a second tap while the first is at work. The screen below hears of the work, and of its end. */
export function useOnePaymentAtATime(onBusyChange: (isBusy: boolean) => void) {
  const [busy, setBusy] = useState(false);
  // Two taps can arrive before the buttons are drawn disabled.
  const isInFlight = useRef(false);

  const report = useEffectEvent(onBusyChange);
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

  return { busy, run };
}
