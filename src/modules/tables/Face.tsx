import type { ReactNode } from 'react';
import './Face.css';

/** The parts that apply, in one line. */
export const joined = (...parts: (string | false | null | undefined)[]): string => parts.filter(Boolean).join(' · ');

/** All that a table's or a reservation's button shows. It is taken in at a glance, and so read out as one text. */
export function Face({ label, children }: { label: string; children: ReactNode }) {
  return (
    <span className="table-face" role="img" aria-label={label}>
      {children}
    </span>
  );
}

export function FaceTitle({ glyph, title, children }: { glyph: string; title: string; children?: ReactNode }) {
  return (
    <span className="table-name">
      <i aria-hidden="true">{glyph}</i> <bdi>{title}</bdi> {children}
    </span>
  );
}
