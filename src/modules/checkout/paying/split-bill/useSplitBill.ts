import { useEffect, useRef, useState } from 'react';
import { apiClient } from '../../../../core/api/client';
import { randomChars } from '../../../../core/ids';
import { clampCents, fromCents, toCents } from '../../../../core/money/cents';
import { load } from '../../../../core/polling';
import { useSessionStore } from '../../../../core/session/sessionStore';
import { useOneAtATime } from '../../../../ui/useOneAtATime';
import { sendPayment, useUnsettledPayment } from '../../sale/steps/paymentAttempts';
import { describeFailure } from '../describeFailure';
import { isSettled, type SplitMethod, type SplitStatus, toSplitStatus } from './splitStatus';

export interface SplitBillInputs {
  orderId: string;
  accessToken: string;
  /** Completes when the checkout has dealt with the paid order. */
  onAllPaid: () => Promise<void>;
  onBusyChange: (isBusy: boolean) => void;
}

/** A share or a free amount on its way to the server. */
interface Charge {
  amount: number;
  method: SplitMethod;
  /** Unique within one opening of the screen. */
  key: string;
  /** What was open when it was first sent. */
  openBefore: number;
  /** The place of a share in its plan. */
  shareIndex?: number;
  onRecorded: () => void;
}

export type SplitBill = ReturnType<typeof useSplitBill>;

const fetchStatus = (token: string, orderId: string) =>
  apiClient.payment.splitStatus(token, orderId).then(toSplitStatus);

/** What the three ways of splitting share: the order's status, and one payment at a time. */
export function useSplitBill({ orderId, accessToken, onAllPaid, onBusyChange }: SplitBillInputs) {
  const staffId = useSessionStore((session) => session.user?.id);
  const { busy, run } = useOneAtATime(onBusyChange);
  const [status, setStatus] = useState<SplitStatus>();
  const [hasOpeningFailed, setHasOpeningFailed] = useState(false);
  // Set by a payment until the next reading: when that fails, nobody may be charged from the older status.
  const [openAtMost, setOpenAtMost] = useState(Number.POSITIVE_INFINITY);
  const [error, setError] = useState<string>();
  // Counters start again with every opening; the server would take their keys for repetitions.
  const [opening] = useState(randomChars);
  const [lastCharge, setLastCharge] = useState<Charge>();
  const unsettled = useUnsettledPayment(orderId) && lastCharge;
  const hasFinished = useRef(false);

  useEffect(
    () =>
      load({
        read: () => fetchStatus(accessToken, orderId),
        onValue: (first) => setStatus((later) => later ?? first),
        onError: () => setHasOpeningFailed(true),
      }),
    [accessToken, orderId],
  );

  const open = Math.min(status?.remaining ?? 0, openAtMost);

  async function readStatus(): Promise<SplitStatus | undefined> {
    const fresh = await fetchStatus(accessToken, orderId).catch(() => undefined);
    if (fresh) {
      setStatus(fresh);
      setOpenAtMost(Number.POSITIVE_INFINITY);
    }
    return fresh;
  }

  function notePayment(amount: number, openBefore: number): void {
    setOpenAtMost(fromCents(clampCents(toCents(openBefore) - toCents(amount))));
  }

  async function finish(): Promise<void> {
    if (hasFinished.current) return;
    hasFinished.current = true;
    await onAllPaid();
  }

  /** A failure is shown beside a fresh status, and never ends the screen: someone else may have paid the rest. */
  const attempt = (payment: () => Promise<void>) =>
    run(async () => {
      setError(undefined);
      try {
        await payment();
      } catch (failure) {
        setError(describeFailure(failure));
        await readStatus();
      }
    });

  const send = (charge: Charge) =>
    attempt(async () => {
      const { amount, method, key } = charge;
      setLastCharge(charge);
      const payment = { orderId, amount, method, tip: 0, staffId, requestKey: `${key}-${opening}` };
      await sendPayment(accessToken, payment, toCents(charge.openBefore));
      charge.onRecorded();
      notePayment(amount, charge.openBefore);
      if (isSettled(await readStatus())) await finish();
    });

  return {
    orderId,
    accessToken,
    staffId,
    status,
    isUnavailable: hasOpeningFailed && !status,
    /** Euros that can still be charged. */
    open,
    busy,
    error,
    /** The charge that got no answer. */
    unsettled,
    /** Nothing may change while a payment runs or waits for its repetition. */
    isLocked: busy || unsettled !== undefined,
    /** While a charge is unsettled, that one is repeated instead. */
    charge: (charge: Omit<Charge, 'openBefore'>) => send(unsettled ?? { ...charge, openBefore: open }),
    attempt,
    notePayment,
    readStatus,
    finish,
  };
}
