// The desktop shell, played inside the page: its globals, the bridge `velmora`, and a tray for what it prints.

import type { DesktopBridge } from '../../../src/core/host/bridge';
import { diskFile } from '../disk';
import { createFaults, type FaultTable } from '../faults';
import { element, faultSwitches, mountTray } from '../tray';
import { createCache } from './cache';
import { DESKTOP_FAULTS, type DesktopFaults, type DesktopStep } from './desktopFaults';
import { createOutbox, outboxRows } from './outbox';
import { receiptPaper, testPaper } from './paper';
import { createPrinting, drawerOpenings, printerTests, receipts } from './printing';
import { createUpdater } from './updater';

/**
 * Limits the tray alone; the file keeps all receipts.
 */
const SHOWN_RECEIPTS = 10;

/**
 * The options reach the page as JSON, so they can hold plain data but no functions.
 */
export interface DesktopOptions {
  /** Page globals, such as `__API_URL` and `__PAIRING`. */
  globals?: Record<`__${string}`, string>;
  platform?: string;
  /**
   * Counts until an update has been installed; from then on the stored version wins.
   */
  version?: string;
  /** What the updater finds. */
  latestVersion?: string;
  /** Members that an older shell lacks. */
  without?: (keyof DesktopBridge)[];
  /**
   * The switches at the first start. Once a fault has been set, the stored table replaces these,
   * also after a reload.
   */
  faults?: FaultTable<DesktopStep>;
}

/** The page global `demoDesktop`: how a test looks into the host. */
export type DesktopControls = ReturnType<typeof controlsOf>;

/**
 * The readers go to local storage at each call, so a test also sees what was recorded before a
 * reload.
 */
const controlsOf = (faults: DesktopFaults) => ({
  setFault: faults.set,
  receipts: receipts.read,
  drawerOpenings: drawerOpenings.read,
  printerTests: printerTests.read,
  outboxRows: outboxRows.read,
});

/**
 * The summary and the body are functions, so that a redraw can read the files again. Receipts are
 * shown newest first, and of the printer tests just the last.
 */
const mountDesktopTray = (faults: DesktopFaults) =>
  mountTray({
    summary: () => `Desktop shell · Receipts ${receipts.read().length} · Drawer ${drawerOpenings.read().length}`,
    body: () => [
      element('p', {}, `Sales in the outbox: ${outboxRows.read().length}`),
      faultSwitches(faults, DESKTOP_FAULTS),
      ...receipts.read().slice(-SHOWN_RECEIPTS).reverse().map(receiptPaper),
      ...printerTests.read().slice(-1).map(testPaper),
    ],
  });

/**
 * The faults come first because the tray and the bridge's parts share them, then the tray, whose
 * redraw printing and the outbox call after a change.
 */
export function start(options: DesktopOptions): void {
  const { globals, platform = 'linux', version = '1.0.0', latestVersion = '1.1.0', without = [] } = options;
  const faults = createFaults('desktop', options.faults);
  const installedVersion = diskFile('desktop.version', version);
  const redraw = mountDesktopTray(faults);

  const velmora: DesktopBridge = {
    platform,
    ...createPrinting(platform, faults, redraw),
    updater: createUpdater(installedVersion, latestVersion, faults),
    cache: createCache(faults),
    outbox: createOutbox(faults, redraw),
  };
  // Deletes the key itself, so that a check with "in" finds the member missing, as in a shell that
  // never had it.
  for (const member of without) delete velmora[member];

  // The given globals are assigned last and so win over the three names before them.
  Object.assign(window, { __POS_VERSION: installedVersion.read(), velmora, demoDesktop: controlsOf(faults) }, globals);
}
