interface ChoiceProps<Value extends string> {
  label?: string;
  options: readonly (readonly [value: Value, text: string])[];
  value: Value;
  disabled?: boolean;
  className?: string;
  onChoose: (value: Value) => void;
}

/** A row of buttons of which one is pressed. */
export function Choice<Value extends string>(props: ChoiceProps<Value>) {
  const { label, options, disabled, className = '', onChoose } = props;
  return (
    <div className={`segment ${className}`} role="group" aria-label={label}>
      {options.map(([value, text]) => (
        <button
          key={value}
          type="button"
          aria-pressed={value === props.value}
          disabled={disabled}
          onClick={() => onChoose(value)}
        >
          {text}
        </button>
      ))}
    </div>
  );
}
