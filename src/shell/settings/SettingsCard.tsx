/*
 * Frames one group of settings: a section with its title as heading, followed by the children.
 */
import './SettingsCard.css';
import type { ReactNode } from 'react';

export function SettingsCard({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="pos-settings-card">
      <h2 className="pos-settings-card-title">{title}</h2>
      {children}
    </section>
  );
}
