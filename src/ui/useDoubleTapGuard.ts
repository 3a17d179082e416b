import { useLayoutEffect, useRef } from 'react';

const DOUBLE_TAP_MS = 500;

/**
 * For buttons that appear under the finger which has just tapped, and that decide something for good. Once the screen
 * has appeared, or `view` has changed, a guarded action ignores all taps until there has been none for a moment. Never
 * for selling: a fast cashier's taps all count.
 */
export function useDoubleTapGuard(view: unknown = true) {
  const deafUntil = useRef(0);
  useLayoutEffect(() => {
    if (!view) return;
    const turnDeaf = () => {
      deafUntil.current = performance.now() + DOUBLE_TAP_MS;
    };
    // Whoever is tapping fast goes on for a while before seeing what has come up.
    const stayDeaf = () => {
      if (performance.now() < deafUntil.current) turnDeaf();
    };
    turnDeaf();
    window.addEventListener('pointerdown', stayDeaf, true);
    return () => window.removeEventListener('pointerdown', stayDeaf, true);
  }, [view]);

  return (action: () => unknown) => () => {
    if (performance.now() >= deafUntil.current) action();
  };
}
