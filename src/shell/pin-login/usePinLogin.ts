import { useEffect, useState } from 'react';
import { apiClient } from '../../core/api/client';
import { describeFailure } from '../../core/i18n/describeFailure';
import { useTranslator } from '../../core/i18n/translator';
import { useSessionStore } from '../../core/session/sessionStore';
import { useOneAtATime } from '../../ui/useOneAtATime';
import { expectedPinLength, PIN_MAX_DIGITS, PIN_MIN_DIGITS, type PinArea, soleArea } from './pinRules';
import { isWrongPin, signInWithPin } from './pinSignIn';

export type PinLogin = ReturnType<typeof usePinLogin>;

export function usePinLogin(venueId: string) {
  const t = useTranslator();
  const venueArea = soleArea(useVenueModules(venueId));
  const [chosenArea, setChosenArea] = useState<PinArea>();
  const [pin, setPin] = useState('');
  const [errorText, setErrorText] = useState<string>();
  const { run, abandon, isRunning } = useOneAtATime();
  const area = chosenArea ?? venueArea;

  async function submitPinLogin(digits: string) {
    if (!area || digits.length < PIN_MIN_DIGITS) return;
    await run(async (attempt) => {
      setErrorText(undefined);
      try {
        await signInWithPin(area, venueId, digits, attempt);
      } catch (failure) {
        if (attempt.aborted) return;
        setErrorText(isWrongPin(failure) ? t('termPinLogin.wrongPin') : describeFailure(failure, t));
        setPin('');
      }
    });
  }

  function changePin(digits: string) {
    setPin(digits);
    // Whoever types next may be somebody else, and must not be signed in by the answer to this PIN.
    if (digits === '') abandon();
    if (digits.length === expectedPinLength(area)) void submitPinLogin(digits);
  }

  function clear() {
    changePin('');
    setErrorText(undefined);
  }

  return {
    /** None while the area chooser is shown. */
    area,
    hasBothAreas: venueArea === undefined,
    digitCount: pin.length,
    errorText,
    clear,
    submit: () => void submitPinLogin(pin),
    /** For leaving the pad: what has only been typed stays, but the next person must not find a PIN that was sent. */
    giveUpSignIn() {
      if (isRunning()) clear();
    },
    removeDigit: () => changePin(pin.slice(0, -1)),
    addDigit(digit: string) {
      if (pin.length >= PIN_MAX_DIGITS) return;
      setErrorText(undefined);
      changePin(pin + digit);
    },
    /** None leads back to the chooser. */
    chooseArea(chosen: PinArea | undefined) {
      setChosenArea(chosen);
      clear();
    },
  };
}

/** The modules known from the last sign-in, until the server says what the venue has booked today. */
function useVenueModules(venueId: string): string[] | undefined {
  const [modules, setModules] = useState(() => useSessionStore.getState().modules);

  useEffect(() => {
    apiClient.auth
      .venueModules(venueId)
      .then((answer) => setModules(answer.modules))
      .catch(() => {});
  }, [venueId]);

  return modules;
}
