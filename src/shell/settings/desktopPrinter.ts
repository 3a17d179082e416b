import { getBridge } from '../../core/host/host';
import type { Translator } from '../../core/i18n/translator';
import { readPrinterConfig } from '../../core/preferences/printers';
import { ownMessageOf } from '../../core/values';

export type PrinterTestState = { phase: 'idle' | 'testing' | 'ok' } | { phase: 'error'; message: string };

export const hasDesktopPrinter = (): boolean => typeof getBridge()?.printReceipt === 'function';

export const isWindowsDesktop = (): boolean => getBridge()?.platform === 'win32';

/** Device paths; on Windows, the names of the installed printers. A search that fails has found none. */
export async function findUsbPrinters(): Promise<string[]> {
  try {
    return (await getBridge()?.listUsbPrinters?.()) ?? [];
  } catch {
    return [];
  }
}

/** Prints a test receipt on the primary printer, as it is stored. */
export async function testStoredPrinter(t: Translator): Promise<PrinterTestState> {
  const bridge = getBridge();
  if (!bridge?.testPrinter) return { phase: 'error', message: t('printer.notSupported') };

  const failed = (reason?: string) => ({ phase: 'error', message: reason || t('printer.testFailedGeneric') }) as const;
  try {
    const answer = await bridge.testPrinter(readPrinterConfig());
    return answer?.ok === true ? { phase: 'ok' } : failed(answer?.error);
  } catch (failure) {
    return failed(ownMessageOf(failure));
  }
}
