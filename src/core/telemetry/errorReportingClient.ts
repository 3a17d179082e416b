import { createTransport, init } from '@sentry/browser';
import { getErrorReportChannel } from '../host/host';
import { redactVoucherCode } from './redaction';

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
    beforeBreadcrumb: (breadcrumb) => {
      // The trail of clicks names each key pressed, and so spells out PINs.
      if (breadcrumb.category?.startsWith('ui.')) return null;
      if (breadcrumb.data?.url) breadcrumb.data.url = redactVoucherCode(breadcrumb.data.url);
      return breadcrumb;
    },
  });
}
