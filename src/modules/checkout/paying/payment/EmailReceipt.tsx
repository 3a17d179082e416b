import { useState } from 'react';
import { useTranslator } from '../../../../core/i18n/translator';
import { useOneAtATime } from '../../../../ui/useOneAtATime';

const LOOKS_LIKE_EMAIL = /.@.+\../;

export function EmailReceipt({ onSend }: { onSend: (email: string) => Promise<boolean> }) {
  const t = useTranslator();
  const [email, setEmail] = useState('');
  const [outcome, setOutcome] = useState<'sent' | 'failed'>();
  const { busy, run, abandon } = useOneAtATime();

  const send = () =>
    run(async (attempt) => {
      setOutcome(undefined);
      const isSent = await onSend(email.trim());
      if (!attempt.aborted) setOutcome(isSent ? 'sent' : 'failed');
    });

  function edit(text: string) {
    // What is still under way went to another address, and must not be taken for this one's.
    abandon();
    setEmail(text);
    setOutcome(undefined);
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
          onChange={(event) => edit(event.target.value)}
        />
      </label>
      <button type="button" className="btn" disabled={busy || !LOOKS_LIKE_EMAIL.test(email)} onClick={send}>
        {t('suite.kasse.receiptEmailAction')}
      </button>
      {outcome === 'sent' && (
        <p className="alert alert-success" role="status">
          {t('suite.kasse.receiptEmailSent')}
        </p>
      )}
      {outcome === 'failed' && (
        <p className="alert" role="alert">
          {t('suite.kasse.receiptEmailFailed')}
        </p>
      )}
    </>
  );
}
