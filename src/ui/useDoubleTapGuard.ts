import { useLayoutEffect, useRef } from 'react';

const DOUBLE_TAP_MS = 500;

/**
 * For buttons that appear under the finger which has just tapped, and that decide something for good. A guarded
 * action ignores taps for a moment after the screen has appeared, or after `view` has changed; without a view (null)
 * it takes them all. Never for selling: a fast cashier's taps all count.
 */
export function useDoubleTapGuard(view: unknown = true) {
  const deafUntil = useRef(0);
  useLayoutEffect(() => {
    deafUntil.current = view ? performance.now() + DOUBLE_TAP_MS : 0;
  }, [view]);

  return (action: () => unknown) => () => {
    if (performance.now() >= deafUntil.current) action();
  };
}
