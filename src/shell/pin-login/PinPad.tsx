import { useTranslator } from '../../core/i18n/translator';
import { Keypad } from '../../ui/Keypad';
import { ignoreLateTap } from '../../ui/secondTaps';
import { isDigitKey, useWindowKeys } from '../../ui/useWindowKeys';
import { expectedPinLength, PIN_MIN_DIGITS } from './pinRules';
import type { PinLogin } from './usePinLogin';

/** Hint, dots and keys, for fingers and for a keyboard. */
export function PinPad({ login }: { login: PinLogin }) {
  const t = useTranslator();
  const { area, digitCount } = login;
  const total = expectedPinLength(area);
  useWindowKeys((event) => handleKey(event, login));

  return (
    <>
      <p className="pin-hint pos-login-muted">
        {area === 'hotel'
          ? t.rich('termPinLogin.hotelStaffHint', { strong: (text) => <strong>{text}</strong> })
          : t('termPinLogin.staffPinHint')}
        {login.hasBothAreas && (
          <>
            {' — '}
            <button type="button" className="link" onClick={() => login.chooseArea(undefined)}>
              {t('termPinLogin.backToArea')}
            </button>
          </>
        )}
      </p>
      <div className="pin-dots" role="img" aria-label={t('termPinLogin.pinDisplayAria', { count: digitCount, total })}>
        {[...Array(total).keys()].map((position) => (
          <span key={position}>{position < digitCount ? '●' : '○'}</span>
        ))}
      </div>
      <div className="pin-keys">
        <Keypad
          onDigit={login.addDigit}
          clear={{ label: 'C', onPress: login.clear }}
          backspace={{ label: '⌫', onPress: login.removeDigit }}
        />
        <button
          // The last digit has sent the PIN: a tap out of habit must not ring up the dish that has come up here.
          ref={ignoreLateTap}
          type="button"
          className="btn btn-primary"
          aria-label={t('posPinPad.submitAriaLabel')}
          disabled={digitCount < PIN_MIN_DIGITS}
          onClick={login.submit}
        >
          ✓
        </button>
      </div>
    </>
  );
}

function handleKey(event: KeyboardEvent, login: PinLogin): void {
  if (isDigitKey(event)) {
    event.preventDefault();
    login.addDigit(event.key);
  } else if (event.key === 'Backspace') {
    event.preventDefault();
    login.removeDigit();
  } else if (event.key === 'Enter' && !(event.target instanceof HTMLButtonElement)) {
    event.preventDefault();
    login.submit();
  } else if (event.key === 'Escape') {
    if (login.digitCount > 0) login.clear();
    else if (login.hasBothAreas) login.chooseArea(undefined);
  }
}
