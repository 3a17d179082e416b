import type { ReactNode } from 'react';

interface SegmentProps<Choice> {
  /** The accessible name. */
  label?: string;
  className?: string;
  /** Begins the identifiers of the row and of its buttons. */
  testId?: string;
  choices: readonly Choice[];
  labelOf(choice: Choice): ReactNode;
  chosen: NoInfer<Choice>;
  disabled?: boolean;
  onChoose(choice: NoInfer<Choice>): void;
}

/** A row of buttons of which one is pressed. */
export function Segment<Choice extends string>(props: SegmentProps<Choice>) {
  const { label, className, testId, choices, labelOf, chosen, disabled, onChoose } = props;
  return (
    <div
      className={className ? `segment ${className}` : 'segment'}
      role="group"
      aria-label={label}
      data-testid={testId && `${testId}-segment`}
    >
      {choices.map((choice) => (
        <button
          key={choice}
          type="button"
          // Its looks hang on `aria-pressed`; the class is a name for it.
          className={choice === chosen ? 'active' : undefined}
          aria-pressed={choice === chosen}
          data-testid={testId && `${testId}-${choice.toLowerCase().replace('_', '-')}`}
          disabled={disabled}
          onClick={() => onChoose(choice)}
        >
          {labelOf(choice)}
        </button>
      ))}
    </div>
  );
}
