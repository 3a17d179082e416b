// What the display options and the stations' dialogs are built from.

import './dialogParts.css';
import type { ReactNode } from 'react';
import { useTranslator } from '../../core/i18n/translator';
import { Dialog, DialogHead } from '../../ui/Dialog';

interface SetupDialogProps {
  title: string;
  subtitle?: string;
  /** Stays in sight above what scrolls. */
  notices?: ReactNode;
  onClose: () => void;
  children: ReactNode;
}

/** A dialog whose controls take effect at once, so that Close is its only button. */
export function SetupDialog({ title, subtitle, notices, onClose, children }: SetupDialogProps) {
  const t = useTranslator();
  return (
    <Dialog label={title} className="dialog kds-setup" onClose={onClose}>
      <DialogHead title={title} subtitle={subtitle} />
      {notices}
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: with every control disabled the keyboard must still scroll it */}
      <div className="dialog-body" tabIndex={0}>
        {children}
      </div>
      <footer className="dialog-foot">
        <button type="button" className="btn btn-primary" onClick={onClose}>
          {t('kitchen.displayClose')}
        </button>
      </footer>
    </Dialog>
  );
}

export function DialogSection({ heading, hint, children }: { heading: string; hint?: string; children: ReactNode }) {
  return (
    <section className="kds-section">
      <header>
        <h2>{heading}</h2>
        {hint && <p className="hint">{hint}</p>}
      </header>
      {children}
    </section>
  );
}

interface CheckRowProps {
  label: string;
  hint?: string;
  checked: boolean;
  onChange: (checked: boolean) => void;
}

export function CheckRow({ label, hint, checked, onChange }: CheckRowProps) {
  return (
    <label className="kds-check">
      <input type="checkbox" className="tick" checked={checked} onChange={(event) => onChange(event.target.checked)} />
      <span>
        {label} {hint && <small className="hint">{hint}</small>}
      </span>
    </label>
  );
}
