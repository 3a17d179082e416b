/*
 * Turns a typed voucher code and one server request into a checking flag, a balance or an error
 * key. Every change replaces the whole outcome, so these three never mix. Editing the code drops
 * the pending request and clears the outcome, and the next check starts afresh.
 */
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

async function validate(token: string, code: string): Promise<VoucherCheck> {
  const { isValid, balance } = await apiClient.vouchers.validate(token, code);
  if (isValid === false) return { error: 'errorInvalid' };
  // A reply without isValid or with a balance that is not a finite number is neither a refusal nor
  // an acceptance, so it must not show up as errorInvalid.
  if (!isValid || !Number.isFinite(balance)) throw new Error('The server said nothing of the voucher.');
  return { balance };
}

/** The typed code and what the server says of it. A balance always belongs to the code in the field. */
export function useVoucherCheck(token: string) {
  const [code, setCode] = useState('');
  const [outcome, setOutcome] = useState<VoucherCheck>({});
  const dropAnswer = useRef<() => void>(undefined);
  // Reads the ref at unmount, so it reaches the request that is pending then.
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
      // Trimmed as in the length test: "  ab " counts as 2 characters and is refused before this
      // request.
      read: () => validate(token, code.trim()),
      onValue: setOutcome,
      onError(failure) {
        const isUnknown = failure instanceof ApiError && failure.status === 404;
        setOutcome({ error: isUnknown ? 'errorNotFound' : 'errorValidationFailed' });
      },
    });
  }

  return { code, editCode, check, ...outcome };
}
