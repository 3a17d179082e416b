import { useState } from 'react';
import { saveVenue } from '../../core/device/device';
import { reloadPage } from '../../core/host/host';
import { useTranslator } from '../../core/i18n/translator';
import { SignInEmoji, SignInPage } from '../sign-in/SignInPage';

/** For a device that is enrolled but has lost its venue id. */
export function VenueBindingScreen() {
  const t = useTranslator();
  const [typed, setTyped] = useState('');
  const venueId = typed.trim();

  function bind() {
    saveVenue(venueId);
    reloadPage();
  }

  return (
    <SignInPage>
      <SignInEmoji>🏪</SignInEmoji>
      <h1>{t('termPinLogin.terminalNotConfiguredTitle')}</h1>
      <p className="pos-login-muted">{t('termPinLogin.bindVenueHint')}</p>
      <label className="field">
        <span>{t('termPinLogin.bindVenueLabel')}</span>
        <input
          type="text"
          dir="ltr"
          placeholder="cuid..."
          autoComplete="off"
          autoCapitalize="none"
          value={typed}
          onChange={(event) => setTyped(event.target.value)}
        />
      </label>
      <button type="button" className="btn btn-primary" disabled={!venueId} onClick={bind}>
        {t('termPinLogin.bindVenueSubmit')}
      </button>
      <p className="pos-login-foot hint">{t('termPinLogin.bindVenueAlternative')}</p>
    </SignInPage>
  );
}
