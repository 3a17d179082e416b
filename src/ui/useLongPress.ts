import { type MouseEvent, type PointerEvent, useEffect, useRef } from 'react';

const DELAY_MS = 500;
const TOLERANCE_PX = 12;

/**
 * Spread `handlers` over the element, and let its click handler ask `consumeLongPress()` first:
 * the click that ends a long press is not a tap.
 */
export function useLongPress(onLongPress: () => void, { disabled = false } = {}) {
  const latest = useRef(onLongPress);
  const press = useRef<{ x: number; y: number; timer: number }>(null);
  const hasFired = useRef(false);

  useEffect(() => {
    latest.current = onLongPress;
  });
  useEffect(() => () => window.clearTimeout(press.current?.timer), []);

  function end() {
    window.clearTimeout(press.current?.timer);
    press.current = null;
  }

  function consumeLongPress(): boolean {
    const wasLong = hasFired.current;
    hasFired.current = false;
    return wasLong;
  }

  const handlers = {
    onPointerDown({ button, clientX, clientY, pointerType }: PointerEvent) {
      if (disabled || button !== 0) return;
      end();
      hasFired.current = false;
      const timer = window.setTimeout(() => {
        hasFired.current = true;
        if (pointerType === 'touch') muteRestOfTouch();
        latest.current();
      }, DELAY_MS);
      press.current = { x: clientX, y: clientY, timer };
    },
    onPointerMove({ clientX, clientY }: PointerEvent) {
      const start = press.current;
      if (start && Math.max(Math.abs(clientX - start.x), Math.abs(clientY - start.y)) > TOLERANCE_PX) end();
    },
    onPointerUp: end,
    onPointerLeave: end,
    onPointerCancel: end,
    // Phones offer their own menu a little before our delay is over.
    onContextMenu(event: MouseEvent) {
      if (press.current) event.preventDefault();
    },
    // When a dialog caught the release, no click came; the click of a key must not be taken for it.
    onKeyDown() {
      hasFired.current = false;
    },
  };

  return { handlers, consumeLongPress };
}

/** The finger now rests on whatever the long press has opened, and would select its text or click it on leaving. */
function muteRestOfTouch(): void {
  const muting = new AbortController();
  const options = { capture: true, passive: false, signal: muting.signal };
  const mute = (event: Event) => event.cancelable && event.preventDefault();
  for (const type of ['contextmenu', 'selectstart', 'touchend']) window.addEventListener(type, mute, options);
  for (const type of ['touchend', 'touchcancel', 'pointerdown']) {
    window.addEventListener(type, () => muting.abort(), options);
  }
}
