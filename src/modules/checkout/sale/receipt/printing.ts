// Neither the printer nor the drawer can undo a payment: both answer with a text for the cashier, or with nothing.

import { getBridge } from '../../../../core/host/host';
import type { Translator } from '../../../../core/i18n/translator';
import { fromCents } from '../../../../core/money/cents';
import { wait } from '../../../../core/polling';
import { type PrinterConfig, readPrinterConfig } from '../../../../core/preferences/printers';
import { useSessionStore } from '../../../../core/session/sessionStore';
import { messageOf } from '../../../../core/values';
import type { ReceiptContent } from './receiptContent';
import { buildReceiptHeader } from './receiptHeader';
import type { VenueSettings } from './venueSettings';

const HOST_TIMEOUT_MS = 10_000;

/** A printer or drawer that says nothing must not keep the till. */
const inTime = <T>(answer: T | Promise<T>): Promise<T> =>
  Promise.race([
    answer,
    wait(HOST_TIMEOUT_MS).then(() => {
      throw new Error(`Timeout (${HOST_TIMEOUT_MS / 1000} s)`);
    }),
  ]);

export async function printReceipt(
  { t, venueSettings }: { t: Translator; venueSettings: () => Promise<VenueSettings | null> },
  { discountCents, taxBreakdown, ...content }: ReceiptContent,
  printer?: PrinterConfig,
): Promise<string | undefined> {
  const bridge = getBridge();
  if (!bridge?.printReceipt) return t('suite.kasse.printUnavailable');

  const settings = await venueSettings();
  try {
    const printing = bridge.printReceipt({
      ...content,
      ...buildReceiptHeader(useSessionStore.getState().organization, settings),
      ...(taxBreakdown?.length && settings?.receipt.showTaxBreakdown !== false ? { taxBreakdown } : {}),
      ...(discountCents > 0 && { discount: { label: t('termDiscount.line'), amountEuro: fromCents(discountCents) } }),
      printer: printer ?? readPrinterConfig(),
    });
    const answer = await inTime(printing);
    if (answer?.ok === false) return t('suite.kasse.printFailed', { message: answer.error ?? '' });
    return answer?.provider === 'NONE' ? t('suite.kasse.printNoPrinter') : undefined;
  } catch (error) {
    return t('suite.kasse.printFailed', { message: messageOf(error) });
  }
}

export async function openCashDrawer(t: Translator, printer?: PrinterConfig): Promise<string | undefined> {
  try {
    const opening = getBridge()?.openCashDrawer?.({ printer: printer ?? readPrinterConfig() });
    const answer = await inTime(opening);
    return answer?.ok === false ? t('suite.kasse.drawerFailed', { message: answer.error ?? '' }) : undefined;
  } catch (error) {
    return t('suite.kasse.drawerFailed', { message: messageOf(error) });
  }
}
