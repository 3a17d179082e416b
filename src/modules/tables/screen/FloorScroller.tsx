import { type ReactNode, useLayoutEffect, useRef } from 'react';

interface FloorScrollerProps {
  className: string;
  loading: boolean;
  children: ReactNode;
}

/** Every action ends with a reload that empties the floor for a moment; the waiter keeps their place through it. */
export function FloorScroller({ className, loading, children }: FloorScrollerProps) {
  const boxRef = useRef<HTMLDivElement>(null);
  const place = useRef({ left: 0, top: 0 });

  useLayoutEffect(() => {
    const { left, top } = place.current;
    if (!loading && (left || top)) boxRef.current?.scrollTo({ left, top });
  }, [loading]);

  return (
    <div
      ref={boxRef}
      className={className}
      onScroll={({ currentTarget: box }) => {
        if (!loading) place.current = { left: box.scrollLeft, top: box.scrollTop };
      }}
    >
      {children}
    </div>
  );
}
