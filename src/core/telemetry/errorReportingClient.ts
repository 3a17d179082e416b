import { createTransport, init } from '@sentry/browser';
import { getErrorReportChannel } from '../host/host';

const TRACES_SAMPLE_RATE = 0.2;

// The client does nothing without an address. This one is never called: the shell knows where reports go.
const PLACEHOLDER_DSN = 'https://terminal@desktop-shell.invalid/1';

export function initErrorReportingClient(): void {
  init({
    tracesSampleRate: TRACES_SAMPLE_RATE,
    dsn: PLACEHOLDER_DSN,
    transport: (options) =>
      createTransport(options, async ({ body }) => {
        getErrorReportChannel()?.sendEnvelope(body);
        return {};
      }),
    // The trail of clicks names each key pressed, and so spells out PINs.
    beforeBreadcrumb: (breadcrumb) => (breadcrumb.category?.startsWith('ui.') ? null : breadcrumb),
  });
}
