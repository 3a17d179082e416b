import { ApiError } from '../../../../core/api/errors';
import type { Translator } from '../../../../core/i18n/translator';
import type { ManagerApproval } from '../../../../service/manager-pin/approval';
import type { VenueSettings } from '../receipt/venueSettings';
import { getSale, setSale, showMessage, useSaleStore } from './saleStore';

/** What the steps need of the screen that runs them. */
export interface Till {
  token: string;
  venueId: string;
  staffId?: string;
  t: Translator;
  withApproval: ManagerApproval['run'];
  refreshTables(): void;
  venueSettings(): Promise<VenueSettings | null>;
}

export const failureText = (failure: unknown, noAnswerText: string): string =>
  (failure instanceof ApiError && failure.message) || noAnswerText;

/** Runs one action against the server and shows its failure. A second tap while one runs does nothing. */
export async function runStep(
  till: Till,
  step: () => Promise<void>,
  noAnswerText = till.t('suite.kasse.paymentRetry'),
): Promise<void> {
  if (getSale().busy) return;
  setSale({ busy: true, message: null });
  try {
    await step();
  } catch (error) {
    showMessage(failureText(error, noAnswerText));
  } finally {
    setSale({ busy: false });
  }
}

/** At once, or as soon as the running step has ended. */
export function whenIdle(action: () => void): void {
  if (!getSale().busy) {
    action();
    return;
  }
  const unsubscribe = useSaleStore.subscribe(({ busy }) => {
    if (busy) return;
    unsubscribe();
    action();
  });
}
