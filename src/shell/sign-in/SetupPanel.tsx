// The panels below the enrolment, which point a device at its server. They speak German in every language.

import type { ReactNode } from 'react';
import './SetupPanel.css';

export function SetupPanel({ className = '', children }: { className?: string; children: ReactNode }) {
  return (
    <section className={`setup-panel ${className}`} lang="de" dir="ltr">
      {children}
    </section>
  );
}

export function SetupLink({ onClick, children }: { onClick: () => void; children: ReactNode }) {
  return (
    <button type="button" className="link" lang="de" onClick={onClick}>
      <bdi>{children}</bdi>
    </button>
  );
}

/** The panel's button, and the link that closes it. */
export function SetupActions({ children }: { children: ReactNode }) {
  return <div className="setup-actions">{children}</div>;
}
