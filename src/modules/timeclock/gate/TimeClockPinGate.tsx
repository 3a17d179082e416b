/*
 * Collects a PIN from the keypad on the screen or from the keyboard and hands it to `onSubmit`.
 * Both ways of typing use the same functions, so the limit on length and the lock while busy hold
 * for either. The digits are dropped as soon as they are handed on; the outcome comes back through
 * `errorKind` and `errorText`, and the next try starts empty.
 */
import './TimeClockPinGate.css';
import { type ReactNode, useState } from 'react';
import { useTranslator } from '../../../core/i18n/translator';
import { useWayBack } from '../../../core/navigation/backHandler';
import { isDialogOpen } from '../../../ui/dialogStack';
import { Keypad } from '../../../ui/Keypad';
import { isDigitKey, useWindowKeys } from '../../../ui/useWindowKeys';
import type { TimeClockErrorKind } from '../session/timeClockErrors';

export const CLOCK_PIN_MIN_DIGITS = 4;
export const CLOCK_PIN_MAX_DIGITS = 6;

/**
 * Used only where `errorText` is null: the server's own words come first.
 */
const ERROR_TEXTS = {
  wrongPin: 'timeclock.wrongPin',
  throttled: 'timeclock.throttled',
  forbidden: 'timeclock.correctForbidden',
  raw: 'timeclock.loadError',
  load: 'timeclock.loadError',
} as const;

interface TimeClockPinGateProps {
  busy: boolean;
  errorKind: TimeClockErrorKind | null;
  /** The server's own message, where it has given one. */
  errorText: string | null;
  onSubmit: (pin: string) => void;
  onBack?: () => void;
  /** A note, shown last. */
  children?: ReactNode;
}

export function TimeClockPinGate({ busy, errorKind, errorText, onSubmit, onBack, children }: TimeClockPinGateProps) {
  const t = useTranslator();
  const [pin, setPin] = useState('');
  const [isTooShort, setIsTooShort] = useState(false);

  useWayBack(onBack);

  function addDigit(digit: string) {
    if (busy) return;
    // Cut after adding, so a seventh digit has no effect: 123456 and then 7 stays 123456. The
    // updater form keeps both digits when two keys come before the next render.
    setPin((typed) => (typed + digit).slice(0, CLOCK_PIN_MAX_DIGITS));
    setIsTooShort(false);
  }

  const removeDigit = () => setPin((typed) => typed.slice(0, -1));

  function clear() {
    setPin('');
    setIsTooShort(false);
  }

  function submit() {
    // The button is disabled while busy, but Enter gets here without it.
    if (busy) return;
    // Reached by Enter alone, as the button is disabled for a short PIN. The digits stay, so that
    // typing can go on.
    if (pin.length < CLOCK_PIN_MIN_DIGITS) return setIsTooShort(true);
    onSubmit(pin);
    clear();
  }

  useWindowKeys((event) => {
    // The keys are heard on the whole window: without this, digits typed while a dialog is open
    // would land in the PIN as well.
    if (isDialogOpen()) return;
    if (event.key === 'Escape') return clear();
    if (isDigitKey(event)) addDigit(event.key);
    else if (event.key === 'Backspace') removeDigit();
    else if (event.key === 'Enter') submit();
    else return;
    // Keeps Enter from also pressing a button that has the focus, such as a digit of the keypad.
    // Escape and keys not used here have returned before and keep their usual effect.
    event.preventDefault();
  });

  return (
    <div className="clock-gate">
      {onBack && (
        <button type="button" className="btn clock-gate-back" onClick={onBack}>
          {t('timeclockScreen.back')}
        </button>
      )}
      <div className="clock-gate-words">
        <h1>{t('timeclock.identifyTitle')}</h1>
        <p className="clock-gate-hint">{t('timeclock.identifyHint')}</p>
        {errorKind && (
          <p className="alert" role="alert">
            {errorText ?? t(ERROR_TEXTS[errorKind])}
          </p>
        )}
        {isTooShort && (
          <p className="alert" role="alert">
            {t('timeclock.pinTooShort')}
          </p>
        )}
        <PinDots count={pin.length} label={t('timeclock.identifyTitle')} />
      </div>
      <div className="clock-gate-keys">
        <Keypad
          disabled={busy}
          onDigit={addDigit}
          clear={{ label: t('timeclock.identifyClear'), caption: '✕', onPress: clear }}
          backspace={{ label: t('timeclock.identifyBackspace'), onPress: removeDigit }}
        />
        <button
          type="button"
          className="btn btn-primary"
          disabled={busy || pin.length < CLOCK_PIN_MIN_DIGITS}
          onClick={submit}
        >
          {t('timeclock.identifySubmit')}
        </button>
      </div>
      {children}
    </div>
  );
}

/**
 * Gets the number of digits, not the digits. With two typed, the first two dots are filled, the
 * next two are plain because they are still required, and the last two are optional.
 */
function PinDots({ count, label }: { count: number; label: string }) {
  function lookOf(position: number) {
    if (position < count) return 'filled';
    return position < CLOCK_PIN_MIN_DIGITS ? undefined : 'optional';
  }

  return (
    <div className="clock-dots" role="img" aria-label={label}>
      {[...Array(CLOCK_PIN_MAX_DIGITS).keys()].map((position) => (
        <span key={position} className={lookOf(position)} />
      ))}
    </div>
  );
}
