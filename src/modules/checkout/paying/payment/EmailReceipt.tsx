import { useState } from 'react';
import { useTranslator } from '../../../../core/i18n/translator';

const LOOKS_LIKE_EMAIL = /.@.+\../;

export function EmailReceipt({ onSend }: { onSend: (email: string) => Promise<boolean> }) {
  const t = useTranslator();
  const [email, setEmail] = useState('');
  const [state, setState] = useState<'idle' | 'sending' | 'sent' | 'failed'>('idle');

  async function send() {
    setState('sending');
    setState((await onSend(email.trim())) ? 'sent' : 'failed');
  }

  return (
    <>
      <label className="field">
        <span>{t('suite.kasse.receiptEmailLabel')}</span>
        <input
          type="email"
          inputMode="email"
          dir="ltr"
          // The next guest must not be offered this one's address.
          autoComplete="off"
          value={email}
          onChange={(event) => {
            setEmail(event.target.value);
            setState('idle');
          }}
        />
      </label>
      <button
        type="button"
        className="btn"
        disabled={state === 'sending' || !LOOKS_LIKE_EMAIL.test(email)}
        onClick={send}
      >
        {t('suite.kasse.receiptEmailAction')}
      </button>
      {state === 'sent' && (
        <p className="alert alert-success" role="status">
          {t('suite.kasse.receiptEmailSent')}
        </p>
      )}
      {state === 'failed' && (
        <p className="alert" role="alert">
          {t('suite.kasse.receiptEmailFailed')}
        </p>
      )}
    </>
  );
}
