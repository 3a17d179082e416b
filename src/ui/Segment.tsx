interface SegmentProps<Choice> {
  /** The accessible name. */
  label: string;
  className?: string;
  choices: readonly Choice[];
  labelOf(choice: Choice): string;
  chosen: NoInfer<Choice>;
  onChoose(choice: NoInfer<Choice>): void;
}

/** A row of buttons of which one is pressed. */
export function Segment<Choice extends string>(props: SegmentProps<Choice>) {
  const { label, className, choices, labelOf, chosen, onChoose } = props;
  return (
    <div className={className ? `segment ${className}` : 'segment'} role="group" aria-label={label}>
      {choices.map((choice) => (
        <button key={choice} type="button" aria-pressed={choice === chosen} onClick={() => onChoose(choice)}>
          {labelOf(choice)}
        </button>
      ))}
    </div>
  );
}
