/*
 * Draws the brand marks as inline SVG and the word mark as styled text. Both marks pass only their
 * shapes and a stroke width to a shared square, which adds the tile, the colours and the round
 * line ends.
 */
import './SuiteBrand.css';
import type { ReactNode } from 'react';

/** The mark and, unless compact, the word mark after it. */
export function SuiteBrand({ compact = false, size = 30 }: { compact?: boolean; size?: number }) {
  return (
    <>
      <BrandSquare size={size} strokeWidth={9}>
        <path d="M50 50C40 35 18 32 18 50s22 15 32 0" />
        <path d="M50 50c10-15 32-18 32 0s-22 15-32 0" opacity={0.62} />
      </BrandSquare>
      {!compact && <WordMark />}
    </>
  );
}

/**
 * The fixed direction keeps the two halves in order on a right-to-left page.
 */
export function WordMark() {
  return (
    <span className="suite-brand-word" dir="ltr">
      <span className="suite-brand-word-1">Dine</span>
      <span className="suite-brand-word-2">vra</span>
    </span>
  );
}

/** The mark of the sign-in screens. */
export function LoginMark({ size }: { size: number }) {
  return (
    <BrandSquare size={size} strokeWidth={8}>
      <circle cx="41" cy="50" r="20" />
      <path d="M76 28v44" />
    </BrandSquare>
  );
}

function BrandSquare({ size, strokeWidth, children }: { size: number; strokeWidth: number; children: ReactNode }) {
  // Shapes are drawn in a box of 100 units whatever the size: at size 30, a stroke of 9 comes out
  // 2.7 pixels wide. Screen readers skip the drawing, so a name has to come from text beside it.
  return (
    <svg className="brand-square" width={size} height={size} viewBox="0 0 100 100" aria-hidden="true">
      <rect width="100" height="100" rx="26" fill="var(--brand)" />
      <g fill="none" stroke="#fff" strokeWidth={strokeWidth} strokeLinecap="round">
        {children}
      </g>
    </svg>
  );
}
