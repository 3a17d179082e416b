import { useTranslator } from '../../core/i18n/translator';
import { useSessionStore } from '../../core/session/sessionStore';
import { SignInEmoji, SignInPage } from './SignInPage';

/** Where hotel staff arrive: their work is not done on this terminal. */
export function HotelAreaScreen() {
  const t = useTranslator();
  const name = useSessionStore((session) => session.user?.name);
  const role = useSessionStore((session) => session.role);
  const logoutOperator = useSessionStore((session) => session.logoutOperator);

  return (
    <SignInPage>
      <SignInEmoji>🛎️</SignInEmoji>
      <h1>{t('termHotelArea.title')}</h1>
      {name && <p>{t('termHotelArea.signedInAs', { name, role: role ?? '' })}</p>}
      <p className="pos-login-muted">{t('termHotelArea.notAvailable')}</p>
      <p className="pos-login-muted">{t('termHotelArea.useWebHint')}</p>
      <button type="button" className="btn btn-primary" onClick={logoutOperator}>
        {t('termHotelArea.backToLogin')}
      </button>
    </SignInPage>
  );
}
