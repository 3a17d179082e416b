// The lines of a settings card: a label at the start, its control at the end.

import './rows.css';
import { type ComponentProps, type ReactNode, useId, useState } from 'react';
import { useTranslator } from '../../core/i18n/translator';

/**
 * The rows show `value` and report through `onChange`; the parent has to hand the new value back,
 * or the control keeps showing the old one.
 */
interface RowProps<Value> {
  label: string;
  value: Value;
  onChange: (value: Value) => void;
}

type FieldAttributes = Pick<ComponentProps<'input'>, 'placeholder' | 'inputMode' | 'list' | 'dir'>;

/**
 * The control is passed as a function because the id is made here and both label and control need
 * it. It differs per row, so two rows labelled alike do not clash.
 */
function LabelledRow({ label, children }: { label: string; children: (id: string) => ReactNode }) {
  const id = useId();
  return (
    <div className="settings-row">
      <label htmlFor={id}>{label}</label>
      {children(id)}
    </div>
  );
}

/**
 * The cast below holds because a select can only yield one of its options, and those are typed as
 * `Value`.
 */
export function SelectRow<Value extends string>({
  label,
  value,
  options,
  onChange,
}: RowProps<Value> & { options: readonly { value: Value; label: string }[] }) {
  return (
    <LabelledRow label={label}>
      {(id) => (
        <select id={id} className="input" value={value} onChange={(event) => onChange(event.target.value as Value)}>
          {options.map((option) => (
            <option key={option.value} value={option.value}>
              {option.label}
            </option>
          ))}
        </select>
      )}
    </LabelledRow>
  );
}

/**
 * The attributes are spread first, so that none of them can replace the id, the value or the
 * handler set here.
 */
export function TextRow({ label, value, onChange, ...attributes }: RowProps<string> & FieldAttributes) {
  return (
    <LabelledRow label={label}>
      {(id) => (
        <input
          {...attributes}
          id={id}
          type="text"
          className="input"
          value={value}
          onChange={(event) => onChange(event.target.value)}
        />
      )}
    </LabelledRow>
  );
}

interface NumberRowProps extends RowProps<number> {
  min: number;
  max: number;
  /** What counts while the field holds no positive number. */
  fallback: number;
}

/**
 * An emptied port field shows nothing and reports 0. Once it is left, `typed` is dropped, and as 0
 * is not positive the fallback, such as 9100, appears. `min` and `max` are only passed to the
 * input: numbers outside them are reported unchanged.
 */
export function NumberRow({ label, value, min, max, fallback, onChange }: NumberRowProps) {
  // Until the field is left it shows what was typed: an emptied field must not fill itself under the fingers.
  const [typed, setTyped] = useState<string>();

  return (
    <LabelledRow label={label}>
      {(id) => (
        <input
          id={id}
          type="number"
          className="input"
          min={min}
          max={max}
          placeholder={String(fallback)}
          value={typed ?? (value > 0 ? value : fallback)}
          onChange={(event) => {
            // The raw text is kept because the number cannot give it back: an empty field and a
            // typed 0 both become 0.
            setTyped(event.target.value);
            onChange(Number(event.target.value));
          }}
          onBlur={() => setTyped(undefined)}
        />
      )}
    </LabelledRow>
  );
}

/**
 * Does without `LabelledRow`, because the button already has a name, its on or off text; the label
 * is attached as its description. It keeps no state and reports the opposite of `value` when
 * clicked.
 */
export function SwitchRow({ label, value, testId, onChange }: RowProps<boolean> & { testId?: string }) {
  const t = useTranslator();
  const labelId = useId();

  return (
    <div className="settings-row">
      <span id={labelId}>{label}</span>
      <button
        type="button"
        className="settings-switch own-look"
        role="switch"
        aria-checked={value}
        aria-describedby={labelId}
        data-testid={testId}
        onClick={() => onChange(!value)}
      >
        {t(value ? 'settings.on' : 'settings.off')}
        <span className="settings-switch-track" />
      </button>
    </div>
  );
}
