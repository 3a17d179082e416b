/*
 * Gives a screen its manager approval and the pad that goes with it. A refused call creates a
 * request holding the resolver of its promise, the pad is drawn from that request, and its answer
 * resolves the promise. One request waits at a time.
 */
import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { useTranslator } from '../../core/i18n/translator';
import { createManagerApproval, type ManagerApproval, type PinPrompt } from './approval';
import { ManagerPinPad } from './ManagerPinPad';

/** `ask`, `run` and `runOp` keep their identity for the life of the screen. */
export interface ManagerPinGate extends ManagerApproval {
  /** The pad, while a request waits. */
  element: ReactNode;
}

interface PinRequest extends PinPrompt {
  serial: number;
  end(pin?: string): void;
}

export function useManagerPinGate(): ManagerPinGate {
  const t = useTranslator();
  const [request, setRequest] = useState<PinRequest | null>(null);
  const latest = useRef<PinRequest>(null);
  const isScreenClosed = useRef(false);

  const [approval] = useState(() =>
    createManagerApproval(
      (prompt) =>
        new Promise((end) => {
          // A refusal may arrive after the screen has gone; nobody could answer it any more.
          if (isScreenClosed.current) return end(undefined);
          // The older promise has to be resolved before it is replaced, or its caller would wait
          // forever. If it was already answered, resolving it again does nothing.
          latest.current?.end();
          latest.current = { ...prompt, end, serial: (latest.current?.serial ?? 0) + 1 };
          setRequest(latest.current);
        }),
    ),
  );

  useEffect(() => {
    isScreenClosed.current = false;
    return () => {
      isScreenClosed.current = true;
      latest.current?.end();
    };
  }, []);

  return useMemo(() => {
    const answer = (pin?: string) => {
      request?.end(pin);
      // Clears the request just when it is still the one shown, so a late answer cannot remove the
      // pad of a newer one.
      setRequest((current) => (current === request ? null : current));
    };
    const element = request && (
      <ManagerPinPad
        key={request.serial}
        open
        title={request.title ?? t('suite.kasse.managerPinTitle')}
        reason={request.reason ?? t('suite.kasse.managerPinReason')}
        onApprove={answer}
        onClose={() => answer()}
      />
    );
    return { ...approval, element };
  }, [approval, request, t]);
}
