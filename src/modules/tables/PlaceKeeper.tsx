import { type ReactNode, useLayoutEffect, useRef } from 'react';

interface PlaceKeeperProps {
  className: string;
  loading: boolean;
  children: ReactNode;
}

/** A box that scrolls. Every action ends with a reload that empties it for a moment; the waiter keeps their place. */
export function PlaceKeeper({ className, loading, children }: PlaceKeeperProps) {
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
