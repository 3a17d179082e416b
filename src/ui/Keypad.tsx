import { spokenName } from './spokenName';

interface EditKey {
  /** The accessible name. */
  label: string;
  caption?: string;
  onPress: () => void;
}

interface KeypadProps {
  onDigit: (digit: string) => void;
  clear: EditKey;
  backspace: EditKey;
  /** The accessible name of a digit key, where the digit alone is not enough. */
  digitLabel?: (digit: string) => string;
  label?: string;
  disabled?: boolean;
  className?: string;
}

/** 1 to 9, then clear, 0 and backspace. */
export function Keypad({ onDigit, clear, backspace, digitLabel, label, disabled, className = '' }: KeypadProps) {
  const digitKey = (digit: string) => (
    <button
      key={digit}
      type="button"
      aria-label={digitLabel?.(digit)}
      disabled={disabled}
      onClick={() => onDigit(digit)}
    >
      {digit}
    </button>
  );
  const editKey = (key: EditKey, glyph: string) => (
    <button
      type="button"
      className="key-edit"
      aria-label={spokenName(key.label, key.caption)}
      disabled={disabled}
      onClick={() => key.onPress()}
    >
      {key.caption ?? glyph}
    </button>
  );

  return (
    <div className={`keypad ${className}`} role="group" aria-label={label} data-rapid-taps>
      {[...'123456789'].map(digitKey)}
      {editKey(clear, 'C')}
      {digitKey('0')}
      {editKey(backspace, '⌫')}
    </div>
  );
}
