import { isDesktopShell } from '../host/host';

/** Only the desktop shell takes error reports; no other host even loads the client. */
export function initDesktopErrorReporting(): void {
  if (!isDesktopShell()) return;
  import('./errorReportingClient')
    .then(({ initErrorReportingClient }) => initErrorReportingClient())
    .catch((failure) => console.warn('[error-reporting] The client could not be started.', failure));
}
