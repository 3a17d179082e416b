/*
 * Asks for a PIN of fixed length and hands it over as soon as the last digit is in; there is no
 * confirm key. Keypad and keyboard both go through edit, which drops input while an approval runs.
 * The digits live in a ref, and the state holds just their count for the masked display, so setPin
 * has to update both. Closing unmounts the inner component, and its digits and error go with it.
 */
import { useRef, useState } from 'react';
import { describeFailure } from '../../core/i18n/describeFailure';
import { useTranslator } from '../../core/i18n/translator';
import { ownMessageOf } from '../../core/values';
import { Dialog } from '../../ui/Dialog';
import { Keypad } from '../../ui/Keypad';
import { useOneAtATime } from '../../ui/useOneAtATime';
import { isDigitKey, useWindowKeys } from '../../ui/useWindowKeys';
import './ManagerPinPad.css';

const MANAGER_PIN_LENGTH = 6;

interface ManagerPinPadProps {
  open: boolean;
  title: string;
  reason: string;
  pinLength?: number;
  /** Gets the complete PIN. When it fails, the pad shows why and starts over. */
  onApprove: (pin: string) => unknown;
  onClose: () => void;
}

/** Every opening starts empty: what was typed lives only as long as the pad is shown. */
export function ManagerPinPad({ open, ...pad }: ManagerPinPadProps) {
  return open && <OpenPad {...pad} />;
}

function OpenPad({
  title,
  reason,
  pinLength = MANAGER_PIN_LENGTH,
  onApprove,
  onClose,
}: Omit<ManagerPinPadProps, 'open'>) {
  const t = useTranslator();
  const [digitCount, setDigitCount] = useState(0);
  const { busy, run, isRunning } = useOneAtATime();
  const [error, setError] = useState<string | null>(null);
  // Not state: keys may follow each other faster than the pad is redrawn.
  const pin = useRef('');

  function setPin(digits: string) {
    pin.current = digits;
    setDigitCount(digits.length);
  }

  function edit(digits: string) {
    // Asked at the moment of the key press, since busy still holds the value of the last redraw.
    if (isRunning()) return;
    setError(null);
    // Matters when an approval succeeded but the pad is still shown: the PIN is then full, and one
    // more digit must not lengthen it.
    if (digits.length > pinLength) return;
    setPin(digits);
    if (digits.length === pinLength) void run(approve);
  }

  async function approve() {
    try {
      await onApprove(pin.current);
    } catch (failure) {
      // A failure with a message of its own is described by it; anything else is shown as an
      // invalid PIN.
      setError(ownMessageOf(failure) ? describeFailure(failure, t) : t('termShell.pinInvalid'));
      setPin('');
    }
  }

  // Reads the ref, so two digits typed before a redraw are both kept.
  const addDigit = (digit: string) => edit(pin.current + digit);
  const removeDigit = () => edit(pin.current.slice(0, -1));

  useWindowKeys((event) => {
    if (isDigitKey(event)) addDigit(event.key);
    else if (event.key === 'Backspace') removeDigit();
    else return;
    // Reached for digits and Backspace alone; other keys keep their normal effect.
    event.preventDefault();
  });

  return (
    <Dialog
      label={title}
      busy={busy}
      onClose={onClose}
      backdropClassName="manager-pin-backdrop"
      className="manager-pin"
    >
      <h1>{title}</h1>
      <p>{reason}</p>
      <output aria-label={t('termShell.pinEntry')}>{'*'.repeat(digitCount).padEnd(pinLength, '_')}</output>
      <Keypad
        disabled={busy}
        onDigit={addDigit}
        digitLabel={(digit) => t('termShell.padDigit', { digit })}
        clear={{ label: t('termShell.padClear'), caption: t('termShell.padClearShort'), onPress: () => edit('') }}
        backspace={{ label: t('termShell.padBackspace'), caption: t('termShell.padBack'), onPress: removeDigit }}
      />
      {error && <p role="alert">{error}</p>}
      {busy && <p role="status">{t('termShell.managerPinChecking')}</p>}
      <button type="button" className="btn" disabled={busy} onClick={onClose}>
        {t('termShell.cancel')}
      </button>
    </Dialog>
  );
}
