// The only file that touches what the host puts on the page.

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

interface HostPage extends Partial<Record<TextGlobal, unknown>> {
  __BROWSER_MODE?: unknown;
  velmora?: DesktopBridge;
  __SENTRY_IPC__?: { 'sentry-ipc'?: ErrorReportChannel };
  Capacitor?: { isNativePlatform?(): boolean; getPlatform?(): string };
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

export const reloadPage = (): void => location.reload();
