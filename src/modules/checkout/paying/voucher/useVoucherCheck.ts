import { useEffect, useRef, useState } from 'react';
import { apiClient } from '../../../../core/api/client';
import { ApiError } from '../../../../core/api/errors';
import { load } from '../../../../core/polling';
import { voucherCodeMinLength } from './voucherRules';

interface VoucherCheck {
  isChecking?: boolean;
  /** Euros; known once the server has accepted the code. */
  balance?: number;
  error?: 'errorCodeTooShort' | 'errorInvalid' | 'errorNotFound' | 'errorValidationFailed';
}

/** The typed code and what the server says of it. A balance always belongs to the code in the field. */
export function useVoucherCheck(token: string) {
  const [code, setCode] = useState('');
  const [outcome, setOutcome] = useState<VoucherCheck>({});
  const dropAnswer = useRef<() => void>(undefined);
  useEffect(() => () => dropAnswer.current?.(), []);

  function editCode(text: string) {
    dropAnswer.current?.();
    setCode(text);
    setOutcome({});
  }

  function check() {
    if (code.trim().length < voucherCodeMinLength) return setOutcome({ error: 'errorCodeTooShort' });
    dropAnswer.current?.();
    setOutcome({ isChecking: true });
    dropAnswer.current = load({
      read: () => apiClient.vouchers.validate(token, code.trim()),
      onValue: ({ isValid, balance }) => setOutcome(isValid ? { balance } : { error: 'errorInvalid' }),
      onError(failure) {
        const isUnknown = failure instanceof ApiError && failure.status === 404;
        setOutcome({ error: isUnknown ? 'errorNotFound' : 'errorValidationFailed' });
      },
    });
  }

  return { code, editCode, check, ...outcome };
}
