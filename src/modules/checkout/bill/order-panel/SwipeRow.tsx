import { type MouseEvent, type PointerEvent, type ReactNode, useRef, useState } from 'react';
import { isDialogOpen } from '../../../../ui/dialogStack';
import { capturePointer } from './capturePointer';
import './SwipeRow.css';

const AXIS_DECISION_PX = 10;
const ACTION_PX = 72;
const LIMIT_PX = 104;

interface SwipeRowProps {
  disabled?: boolean;
  onSwipeLeft(): void;
  /** Shown in the area that the row uncovers. */
  leftReveal: ReactNode;
  children: ReactNode;
}

/** The swipe goes left in every language: it is a habit of the hand, and the staff share one terminal. */
export function SwipeRow({ disabled, onSwipeLeft, leftReveal, children }: SwipeRowProps) {
  /** Null while the row is not being dragged. */
  const [offset, setOffset] = useState<number | null>(null);
  const press = useRef<{ x: number; y: number; isHorizontal: boolean; dx: number }>(null);
  const hasMoved = useRef(false);

  function reset() {
    press.current = null;
    setOffset(null);
  }

  function start({ button, target, clientX, clientY }: PointerEvent) {
    if (button !== 0 || disabled) return;
    hasMoved.current = false;
    if (target instanceof Element && target.closest('button, a, input, textarea, select')) return;
    press.current = { x: clientX, y: clientY, isHorizontal: false, dx: 0 };
  }

  function follow(event: PointerEvent) {
    const current = press.current;
    if (!current) return;
    // A finger whose long press has opened the note must not remove the line behind it.
    if (isDialogOpen()) return reset();
    const dx = event.clientX - current.x;
    const dy = event.clientY - current.y;
    if (!current.isHorizontal) {
      if (Math.max(Math.abs(dx), Math.abs(dy)) < AXIS_DECISION_PX) return;
      if (Math.abs(dx) <= Math.abs(dy)) return reset();
      current.isHorizontal = true;
      capturePointer(event);
    }
    current.dx = dx;
    hasMoved.current = Math.abs(dx) > AXIS_DECISION_PX;
    setOffset(Math.max(-LIMIT_PX, Math.min(0, dx)));
  }

  function release() {
    if (press.current && press.current.dx <= -ACTION_PX) onSwipeLeft();
    reset();
  }

  /** A release elsewhere never arrives here; the mouse would drag the row by merely coming back. */
  function leave() {
    if (!press.current?.isHorizontal) reset();
  }

  function stopClickAfterSwipe(event: MouseEvent) {
    const isFromPointer = event.detail > 0;
    if (!hasMoved.current || !isFromPointer) return;
    event.stopPropagation();
    hasMoved.current = false;
  }

  return (
    <div className="swipe-row" onClickCapture={stopClickAfterSwipe}>
      {offset !== null && (
        <div className="swipe-reveal" style={{ opacity: Math.min(1, -offset / ACTION_PX) }}>
          {leftReveal}
        </div>
      )}
      <div
        className="swipe-surface"
        style={offset === null ? undefined : { transform: `translateX(${offset}px)`, transition: 'none' }}
        onPointerDown={start}
        onPointerMove={follow}
        onPointerUp={release}
        onPointerLeave={leave}
        onPointerCancel={reset}
      >
        {children}
      </div>
    </div>
  );
}
