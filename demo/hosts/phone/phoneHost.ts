// The mobile shell, played inside the page: the terminal's real plug-in packages run against it.

import { readText, writeText } from '../../../src/core/storage';
import { append, diskFile } from '../disk';
import { createFaults, type FaultTable } from '../faults';
import { element, faultSwitches, mountTray } from '../tray';
import { installNativeBridge, type Platform } from './nativeBridge';
import { closeConnections, createNativeSqlite, databaseFile } from './nativeSqlite';
import { PHONE_FAULTS, type PhoneStep } from './phoneFaults';

/**
 * Like the desktop's options these arrive as JSON, so they hold plain data.
 */
export interface PhoneOptions {
  /** The server that the phone is paired with at its first start; without one it asks the cloud. */
  apiUrl?: string;
  platform?: Platform;
  /**
   * Not stored: it is whatever the current start was given.
   */
  version?: string;
  /**
   * Used until a fault has been set for the first time; after that the stored table counts.
   */
  faults?: FaultTable<PhoneStep>;
}

/** The page global `demoPhone`: how a test looks into the host. */
export type PhoneControls = ReturnType<typeof createPhone>;

/**
 * Builds the phone around one shared set of faults: first the native bridge that the plug-in
 * packages call, then the tray. The plug-in methods use redraw, which is declared further down, so
 * none of them may run before the tray is mounted.
 */
function createPhone({ platform = 'android', version = '1.0.0', faults: initialFaults }: PhoneOptions) {
  const faults = createFaults('phone', initialFaults);
  const openedUrls = diskFile<string[]>('phone.openedUrls', []);
  // Kept in memory, so that reloading the page starts the app again.
  let hasExited = false;

  const sendEvent = installNativeBridge(platform, {
    App: {
      getInfo() {
        faults.throwIfOn('version');
        return { version };
      },
      exitApp() {
        hasExited = true;
        // Connections belong to the app and end with it, whereas a mere reload leaves them in
        // place.
        closeConnections();
        redraw();
      },
    },
    Browser: {
      open({ url }: { url: string }) {
        faults.throwIfOn('browser');
        append(openedUrls, url);
        redraw();
      },
    },
    CapacitorSQLite: createNativeSqlite(faults),
  });
  // Answers whether the page was listening for the button.
  const pressBack = () => sendEvent('App', 'backButton');

  const redraw = mountTray({
    summary: () => (hasExited ? 'Phone · app closed' : 'Phone'),
    body: () => [
      element('p', {}, `Demo mobile shell, ${platform}, version ${version}`),
      hasExited
        ? element('button', { onclick: () => location.reload() }, 'Start the app again')
        : element('button', { onclick: pressBack }, '◁ Hardware back button'),
      faultSwitches(faults, PHONE_FAULTS),
      ...openedUrls.read().map((url) => element('p', {}, `In-app browser: ${url}`)),
    ],
  });

  return {
    setFault: faults.set,
    pressBack,
    // A function, because a plain property would stay at the false of the start.
    hasExited: () => hasExited,
    openedUrls: openedUrls.read,
    // Gives the stored file as text with one character per byte, as of the last change.
    databaseFile: (database: string) => databaseFile(database).read(),
  };
}

export function start(options: PhoneOptions): void {
  // An address that is already stored is kept, so a pairing made later in the app survives the
  // next start. It is written before the page's own scripts run and can read it.
  if (options.apiUrl && readText('pos.apiUrl') === null) writeText('pos.apiUrl', options.apiUrl);
  Object.assign(window, { demoPhone: createPhone(options) });
}
