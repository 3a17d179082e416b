// The only file that touches what the host puts on the page.

import { trimmed } from '../values';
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

interface HostPage extends Partial<Record<TextGlobal, unknown>> {
  __BROWSER_MODE?: unknown;
  velmora?: DesktopBridge;
  Capacitor?: { isNativePlatform?(): boolean; getPlatform?(): string };
}

const page = globalThis as HostPage;

/** A page global without surrounding blanks; undefined unless it is a text that says something. */
export const readHostText = (name: TextGlobal): string | undefined => trimmed(page[name]);

export const isBrowserMode = (): boolean => page.__BROWSER_MODE === true;

export const getBridge = (): DesktopBridge | undefined => page.velmora ?? undefined;

export function setBridgeOutbox(outbox: Outbox): void {
  page.velmora ??= {};
  page.velmora.outbox = outbox;
}

export const isDesktopShell = (): boolean => /electron/i.test(globalThis.navigator?.userAgent ?? '');

export const isMobileShell = (): boolean => Boolean(page.Capacitor);

export const isNativeMobile = (): boolean =>
  page.Capacitor?.isNativePlatform?.() === true || location.protocol === 'capacitor:';

export const getMobilePlatform = (): string | undefined => page.Capacitor?.getPlatform?.();

export const reloadPage = (): void => location.reload();
