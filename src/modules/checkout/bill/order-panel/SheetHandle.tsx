import { type PointerEvent, type RefObject, useRef } from 'react';
import { capturePointer } from './capturePointer';

const COLLAPSE_PX = 60;

interface SheetHandleProps {
  sheetRef: RefObject<HTMLElement | null>;
  onCollapse(): void;
}

/** Drags the bottom sheet down. It moves the element itself, so that the bill is not drawn again for every pixel. */
export function SheetHandle({ sheetRef, onCollapse }: SheetHandleProps) {
  const drag = useRef<{ startY: number; distance: number }>(null);

  function shiftSheet(distance: number | null) {
    const style = sheetRef.current?.style;
    if (!style) return;
    style.transition = distance === null ? '' : 'none';
    style.transform = distance === null ? '' : `translateY(${distance}px)`;
  }

  function start(event: PointerEvent) {
    capturePointer(event);
    drag.current = { startY: event.clientY, distance: 0 };
  }

  function follow({ clientY }: PointerEvent) {
    if (!drag.current) return;
    drag.current.distance = Math.max(0, clientY - drag.current.startY);
    shiftSheet(drag.current.distance);
  }

  function end() {
    const distance = drag.current?.distance ?? 0;
    drag.current = null;
    shiftSheet(null);
    if (distance > COLLAPSE_PX) onCollapse();
  }

  return (
    <div
      className="order-handle"
      data-testid="kasse-side-handle"
      onPointerDown={start}
      onPointerMove={follow}
      onPointerUp={(event) => {
        follow(event);
        end();
      }}
      onPointerCancel={end}
    />
  );
}
