/**
 * Draws a labelled group of buttons of which one is pressed. The parent owns the choice: a click
 * only calls `onChoose`, and the pressed button changes once `chosen` does.
 */
interface SwitchProps<Choice extends string> {
  label: string;
  /** Each choice with its text, in their order. */
  choices: Record<Choice, string>;
  chosen: Choice;
  onChoose(choice: NoInfer<Choice>): void;
}

export function Switch<Choice extends string>({ label, choices, chosen, onChoose }: SwitchProps<Choice>) {
  return (
    <div className="segment" role="group" aria-label={label}>
      {(Object.keys(choices) as Choice[]).map((choice) => (
        <button key={choice} type="button" aria-pressed={choice === chosen} onClick={() => onChoose(choice)}>
          {choices[choice]}
        </button>
      ))}
    </div>
  );
}
