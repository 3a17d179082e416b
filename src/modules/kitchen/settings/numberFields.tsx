import { useState } from 'react';
import { MAX_THRESHOLD_MINUTES } from '../tickets/age';

interface CommitNumberInputProps {
  ariaLabel: string;
  value: number;
  /** Hints only: whoever gets the number clamps it. */
  min: number;
  max: number;
  onCommit: (value: number) => void;
}

/** Commits on blur and on Enter: the 1 on the way to 15 must not push other values about, or finish every ticket. */
export function CommitNumberInput({ ariaLabel, value, min, max, onCommit }: CommitNumberInputProps) {
  const [pendingText, setPendingText] = useState<string>();

  function commit(text: string) {
    setPendingText(undefined);
    if (text.trim() && Number.isFinite(Number(text))) onCommit(Number(text));
  }

  return (
    <input
      type="number"
      inputMode="numeric"
      className="input kds-number"
      aria-label={ariaLabel}
      min={min}
      max={max}
      value={pendingText ?? value}
      onChange={(event) => setPendingText(event.target.value)}
      onBlur={(event) => commit(event.target.value)}
      onKeyDown={(event) => event.key === 'Enter' && commit(event.currentTarget.value)}
    />
  );
}

type ThresholdFieldProps = { label: string } & Pick<CommitNumberInputProps, 'value' | 'onCommit'>;

export function ThresholdField({ label, value, onCommit }: ThresholdFieldProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the control is inside the component
    <label className="field">
      <span>{label}</span>
      <CommitNumberInput ariaLabel={label} value={value} min={1} max={MAX_THRESHOLD_MINUTES} onCommit={onCommit} />
    </label>
  );
}
