import { useEffectEvent, useLayoutEffect } from 'react';

export const isDigitKey = (event: KeyboardEvent): boolean => /^[0-9]$/.test(event.key);

/** Keys pressed anywhere in the window, but for those typed into a field or a selection list. */
export function useWindowKeys(onKey: (event: KeyboardEvent) => void, enabled = true): void {
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    const isTyping = event.target instanceof Element && event.target.matches('input, textarea, select');
    if (!isTyping) onKey(event);
  });

  // Before the paint: a pad that can be seen takes the keys.
  useLayoutEffect(() => {
    if (!enabled) return;
    const listener = (event: KeyboardEvent) => handleKey(event);
    window.addEventListener('keydown', listener);
    return () => window.removeEventListener('keydown', listener);
  }, [enabled]);
}
