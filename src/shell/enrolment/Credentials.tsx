/*
 * Draws the e-mail and password step of enrolment. Both values, the busy state and the error text
 * belong to the enrolment object passed in, and only the choice to show the password is kept here.
 * The login button is a plain submit button without a handler, so a form around this component has
 * to do the sending.
 */
import { useId, useState } from 'react';
import { useTranslator } from '../../core/i18n/translator';
import { iconProps } from '../../ui/icons';
import { SignInError } from '../sign-in/SignInPage';
import type { Enrolment } from './useEnrolment';

export function Credentials({ enrolment }: { enrolment: Enrolment }) {
  const t = useTranslator();

  return (
    <>
      <p className="pos-login-muted">{t('termLogin.enrollSubtitle')}</p>
      <label className="field">
        <span>{t('termLogin.email')}</span>
        <input
          type="email"
          name="pos-email"
          dir="ltr"
          autoComplete="off"
          value={enrolment.email}
          onChange={(event) => enrolment.setEmail(event.target.value)}
        />
      </label>
      <PasswordField value={enrolment.password} onChange={enrolment.setPassword} />
      <SignInError text={enrolment.errorText} />
      <button type="submit" className="btn btn-primary" disabled={!enrolment.canSubmit}>
        {t(enrolment.isBusy ? 'termLogin.loggingIn' : 'termLogin.login')}
      </button>
    </>
  );
}

/**
 * The label points to the input by id instead of enclosing it, which keeps the eye button's text
 * out of the field's name. The tests find the field by exactly "Passwort".
 */
function PasswordField({ value, onChange }: { value: string; onChange: (password: string) => void }) {
  const t = useTranslator();
  const id = useId();
  // Starts hidden at every mount, so a password shown once is not still readable when this step is
  // drawn afresh.
  const [isShown, setIsShown] = useState(false);

  // Showing the password changes only the type of the same input, so the typed value stays. The
  // eye is left out of the tab order, and its type keeps a tap on it from submitting the form.
  return (
    <div className="field enrolment-password">
      <label className="hint" htmlFor={id}>
        {t('termLogin.password')}
      </label>
      <input
        id={id}
        type={isShown ? 'text' : 'password'}
        name="pos-password"
        // A shared device must not offer the owner's password to the next person, nor have it corrected while shown.
        autoComplete="new-password"
        autoCapitalize="none"
        spellCheck={false}
        value={value}
        onChange={(event) => onChange(event.target.value)}
      />
      <button
        type="button"
        className="icon-btn"
        tabIndex={-1}
        aria-label={t(isShown ? 'termLogin.hidePassword' : 'termLogin.showPassword')}
        // The field keeps the focus, and with it the on-screen keyboard.
        onMouseDown={(event) => event.preventDefault()}
        onClick={() => setIsShown(!isShown)}
      >
        <svg {...iconProps} width={22} height={22} aria-hidden="true">
          <path d="M2.8 12S6.2 5.8 12 5.8 21.2 12 21.2 12 17.8 18.2 12 18.2 2.8 12 2.8 12Z" />
          <circle cx="12" cy="12" r="2.7" />
          {isShown && <path d="m4.5 19.5 15-15" />}
        </svg>
      </button>
    </div>
  );
}
