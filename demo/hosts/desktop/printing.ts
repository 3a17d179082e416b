/*
 * Plays the desktop shell's receipt printer, cash drawer and printer list. What would reach the
 * hardware is appended to one of three files in local storage, which the tray and the tests read.
 * Printing, drawer and printer test share attempt(), which settles the fault before anything is
 * recorded.
 */
import type { DesktopBridge, ReceiptPrintJob } from '../../../src/core/host/bridge';
import type { PrinterSettings } from '../../../src/core/preferences/printers';
import { append, diskFile } from '../disk';
import type { DesktopFaults } from './desktopFaults';

export const receipts = diskFile<ReceiptPrintJob[]>('desktop.receipts', []);
export const drawerOpenings = diskFile<PrinterSettings[]>('desktop.drawerOpenings', []);
export const printerTests = diskFile<PrinterSettings[]>('desktop.printerTests', []);

const installedPrinters = (platform: string) =>
  platform === 'win32' ? ['Counter printer', 'Kitchen printer'] : ['/dev/usb/lp0', '/dev/usb/lp1'];

/** The tray is this host's own printer: it prints also while the terminal has none set up. */
export function createPrinting(platform: string, faults: DesktopFaults, onPrinted: () => void) {
  // A refused step leaves no record. The callback comes after the record, so that the redraw
  // already finds it. A fault marked "rejects" throws here, which the async callers turn into a
  // rejection.
  function attempt(step: 'print' | 'drawer' | 'testPrinter', record: () => void) {
    const error = faults.refusal(step);
    if (error !== undefined) return { ok: false, error };
    record();
    onPrinted();
    return { ok: true };
  }

  return {
    async printReceipt(job) {
      // Looked at before the "print" fault: the job counts as done, yet nothing is recorded.
      if (faults.get('noPrinter')) return { ok: true, provider: 'NONE' };
      return { ...attempt('print', () => append(receipts, job)), provider: 'DEMO_TRAY' };
    },
    openCashDrawer: async ({ printer }) => attempt('drawer', () => append(drawerOpenings, printer)),
    testPrinter: async (printer) => attempt('testPrinter', () => append(printerTests, printer)),
    async listUsbPrinters() {
      faults.throwIfOn('listPrinters');
      return installedPrinters(platform);
    },
  } satisfies DesktopBridge;
}
