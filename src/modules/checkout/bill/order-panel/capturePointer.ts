import type { PointerEvent } from 'react';

/** Keeps a drag's events coming when it leaves the element. The browser lets go by itself on release. */
export function capturePointer({ currentTarget, pointerId }: PointerEvent): void {
  try {
    currentTarget.setPointerCapture(pointerId);
  } catch {
    // The pointer is already gone; the drag then ends with the events that still arrive.
  }
}
