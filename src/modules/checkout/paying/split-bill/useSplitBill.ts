import { useEffect, useRef, useState } from 'react';
import { describeFailureWithCode } from '../../../../core/i18n/describeFailure';
import { useTranslator } from '../../../../core/i18n/translator';
import { randomChars } from '../../../../core/ids';
import { load } from '../../../../core/polling';
import { useSessionStore } from '../../../../core/session/sessionStore';
import { usePaymentInDoubt } from '../../../../service/order-state/orderBook';
import { readSplitStatus, type SplitStatus } from '../../../../service/order-state/splitStatus';
import { useOneAtATime } from '../../../../ui/useOneAtATime';
import { sendPayment } from '../../sale/steps/paymentAttempts';
import { isSettled, type SplitMethod } from './splitStatus';

export interface SplitBillInputs {
  orderId: string;
  accessToken: string;
  /** Completes when the checkout has dealt with the paid order. */
  onAllPaid: () => Promise<void>;
  onBusyChange: (isBusy: boolean) => void;
}

/** A share, a free amount or some items on their way to the server. */
interface Charge {
  amount: number;
  method: SplitMethod;
  /** The items it pays for; or, for an amount, a key that is unique within one opening of the screen. */
  of: { itemIds: string[] } | { key: string };
  /** What was open when it was first sent. */
  openBefore: number;
  /** The place of a share in its plan. */
  shareIndex?: number;
  onRecorded: () => void | Promise<void>;
  onFailed?: () => Promise<void>;
  /** Asked when the status cannot be read afterwards. */
  isAllPaid?: () => Promise<boolean>;
}

export type SplitBill = ReturnType<typeof useSplitBill>;

/** What the three ways of splitting share: the order's status, and one payment at a time. */
export function useSplitBill({ orderId, accessToken, onAllPaid, onBusyChange }: SplitBillInputs) {
  const t = useTranslator();
  const staffId = useSessionStore((session) => session.user?.id);
  const { busy, run } = useOneAtATime(onBusyChange);
  const [status, setStatus] = useState<SplitStatus>();
  const [hasOpeningFailed, setHasOpeningFailed] = useState(false);
  // Set by a payment until the next reading: when that fails, nobody may be charged from the older status.
  const [workedOut, setWorkedOut] = useState<SplitStatus>();
  const [error, setError] = useState<string>();
  // Counters start again with every opening; the server would take their keys for repetitions.
  const [opening] = useState(randomChars);
  const [lastCharge, setLastCharge] = useState<Charge>();
  const unsettled = usePaymentInDoubt(orderId) && lastCharge;
  const hasFinished = useRef(false);

  useEffect(
    () =>
      load({
        read: () => readSplitStatus(accessToken, orderId),
        onValue: setStatus,
        onError: () => setHasOpeningFailed(true),
      }),
    [accessToken, orderId],
  );

  const known = workedOut ?? status;
  const open = known?.remaining ?? 0;

  async function readStatus(): Promise<SplitStatus | undefined> {
    const fresh = await readSplitStatus(accessToken, orderId).catch(() => undefined);
    if (fresh) {
      setStatus(fresh);
      setWorkedOut(undefined);
    }
    return fresh;
  }

  async function record(charge: Charge, before: SplitStatus): Promise<void> {
    const { amount, method, of } = charge;
    const particulars = 'key' in of ? { tip: 0, requestKey: `${of.key}-${opening}` } : of;
    const recorded = await sendPayment(accessToken, { orderId, amount, method, staffId, ...particulars }, before);
    setWorkedOut(recorded.status);
    await charge.onRecorded();
    const fresh = await readStatus();
    if (hasFinished.current || !(fresh ? isSettled(fresh) : await charge.isAllPaid?.())) return;
    hasFinished.current = true;
    await onAllPaid();
  }

  /** A failure is shown beside a fresh status, and never ends the screen: someone else may have paid the rest. */
  const send = (charge: Charge) =>
    run(async () => {
      if (!known) return;
      setError(undefined);
      setLastCharge(charge);
      try {
        await record(charge, known);
      } catch (failure) {
        setError(describeFailureWithCode(failure, t));
        await Promise.all([readStatus(), charge.onFailed?.()]);
      }
    });

  return {
    orderId,
    accessToken,
    status,
    isUnavailable: hasOpeningFailed && !status,
    /** Euros that can still be charged. */
    open,
    busy,
    error,
    /** The charge that is in doubt. */
    unsettled,
    /** Nothing may change while a payment runs or waits for its repetition. */
    isLocked: busy || unsettled !== undefined,
    /** While a charge is unsettled, that one is repeated instead. */
    charge: (charge: Omit<Charge, 'openBefore'>) => send(unsettled ?? { ...charge, openBefore: open }),
  };
}
