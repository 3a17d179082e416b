import { type ReactNode, useEffect, useRef, useState } from 'react';
import { ChevronIcon } from './icons';
import './ScrollStrip.css';

const EDGE_TOLERANCE_PX = 1;
const MIN_NUDGE_PX = 160;
const NUDGE_SHARE = 0.7;

type Side = 'start' | 'end';

interface ScrollStripProps {
  /** The accessible name. */
  label: string;
  className: string;
  /** Without them the nudge buttons are for the pointer alone. */
  nudgeLabels?: Record<Side, string>;
  children: ReactNode;
}

/** One row that scrolls sideways without a scroll bar: a fade and a nudge button mark each edge that has more. */
export function ScrollStrip({ label, className, nudgeLabels, children }: ScrollStripProps) {
  const rowRef = useRef<HTMLDivElement>(null);
  const [isAtStart, setAtStart] = useState(true);
  const [isAtEnd, setAtEnd] = useState(true);

  useEffect(() => {
    const row = rowRef.current;
    if (!row) return;
    const measure = () => {
      // Right to left, the offset runs into the negative.
      const offset = Math.abs(row.scrollLeft);
      setAtStart(offset <= EDGE_TOLERANCE_PX);
      setAtEnd(offset >= row.scrollWidth - row.clientWidth - EDGE_TOLERANCE_PX);
    };
    // The track is watched too: it grows with new items, another language and a late font.
    const sizes = globalThis.ResizeObserver && new ResizeObserver(measure);
    for (const box of [row, ...row.children]) sizes?.observe(box);
    row.addEventListener('scroll', measure);
    return () => {
      sizes?.disconnect();
      row.removeEventListener('scroll', measure);
    };
  }, []);

  function nudge(side: Side) {
    const row = rowRef.current;
    if (!row) return;
    const distance = Math.max(MIN_NUDGE_PX, row.clientWidth * NUDGE_SHARE);
    const rightSide = document.dir === 'rtl' ? 'start' : 'end';
    row.scrollBy({ left: side === rightSide ? distance : -distance, behavior: 'smooth' });
  }

  const nudgeButton = (side: Side) => (
    <button
      type="button"
      className={`strip-nudge strip-nudge-${side}`}
      {...(nudgeLabels ? { 'aria-label': nudgeLabels[side] } : { 'aria-hidden': true, tabIndex: -1 })}
      onClick={() => nudge(side)}
    >
      <ChevronIcon dir={side} size={16} />
    </button>
  );

  // The arrow keys must reach the end of a row that has nothing in it to take the focus.
  const tabIndex = nudgeLabels && !(isAtStart && isAtEnd) ? 0 : undefined;

  return (
    <div className={`strip ${className}${isAtStart ? ' at-start' : ''}${isAtEnd ? ' at-end' : ''}`}>
      <div ref={rowRef} className="strip-row" role="group" aria-label={label} tabIndex={tabIndex}>
        <div className="strip-track">{children}</div>
      </div>
      {!isAtStart && nudgeButton('start')}
      {!isAtEnd && nudgeButton('end')}
    </div>
  );
}
