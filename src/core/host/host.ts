// The only file that touches what the host puts on the page.

import type { AppPlugin } from '@capacitor/app';
import type { BrowserPlugin } from '@capacitor/browser';
import type { CapacitorSQLitePlugin } from '@capacitor-community/sqlite';
import { asText, trimmed } from '../values';
import type { DesktopBridge, Outbox } from './bridge';

type TextGlobal =
  | '__API_URL'
  | '__PAY_URL'
  | '__VENUE_ID'
  | '__PAIRING'
  | '__POS_LOCALE'
  | '__POS_VERSION'
  | '__ANALYTICS_KEY'
  | '__ANALYTICS_HOST';

/** Put on the page by the error reporter of the desktop shell. */
interface ErrorReportChannel {
  sendEnvelope(report: string | Uint8Array): void;
}

export interface MobilePlugins {
  App: AppPlugin;
  Browser: BrowserPlugin;
  CapacitorSQLite: CapacitorSQLitePlugin;
}

interface HostPage extends Partial<Record<TextGlobal, unknown>> {
  __BROWSER_MODE?: unknown;
  velmora?: DesktopBridge;
  __SENTRY_IPC__?: { 'sentry-ipc'?: ErrorReportChannel };
  Capacitor?: { isNativePlatform?(): boolean; getPlatform?(): string; Plugins?: Partial<MobilePlugins> };
}

const page = globalThis as HostPage;

/** A page global without surrounding blanks; undefined unless it is a text that says something. */
export const readHostText = (name: TextGlobal): string | undefined => trimmed(page[name]);

/** An address may also be given as a URL object; empty when there is none. */
export const readHostAddress = (name: '__API_URL' | '__PAY_URL'): string => String(page[name] ?? '');

/** A page global exactly as the host wrote it; undefined unless it is a text. */
export const readRawHostText = (name: TextGlobal): string | undefined => asText(page[name]);

export const isBrowserMode = (): boolean => page.__BROWSER_MODE === true;

export const getBridge = (): DesktopBridge | undefined => page.velmora ?? undefined;

export function setBridgeOutbox(outbox: Outbox): void {
  page.velmora ??= {};
  page.velmora.outbox = outbox;
}

export const isDesktopShell = (): boolean => /electron/i.test(globalThis.navigator?.userAgent ?? '');

export const getErrorReportChannel = (): ErrorReportChannel | undefined => page.__SENTRY_IPC__?.['sentry-ipc'];

export const isMobileShell = (): boolean => Boolean(page.Capacitor);

export const isNativeMobile = (): boolean =>
  page.Capacitor?.isNativePlatform?.() === true || location.protocol === 'capacitor:';

export const getMobilePlatform = (): string | undefined => page.Capacitor?.getPlatform?.();

export const getMobilePlugins = (): Partial<MobilePlugins> => page.Capacitor?.Plugins ?? {};

/** A plug-in's package writes its own platform tests and its own plug-in over the shell's: the shell's are put back. */
export async function importMobilePackage<Package>(load: () => Promise<Package>): Promise<Package> {
  const { Plugins, ...shell } = page.Capacitor ?? {};
  const plugins = { ...Plugins };
  try {
    return await load();
  } finally {
    Object.assign(page.Capacitor ?? {}, shell);
    Object.assign(getMobilePlugins(), plugins);
  }
}

export const reloadPage = (): void => location.reload();
