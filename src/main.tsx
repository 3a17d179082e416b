import './ui/styles';
import { createRoot } from 'react-dom/client';
import { LocaleProvider } from './core/i18n/LocaleProvider';
import { installMobileOutbox } from './core/offline/orderOutbox';
import { applyDocumentPrefs } from './core/preferences/appearance';
import { AnalyticsRoot } from './core/telemetry/AnalyticsRoot';
import { initDesktopErrorReporting } from './core/telemetry/errorReporting';
import { AppShell } from './shell/AppShell';
import { ErrorBoundary } from './shell/crash/ErrorBoundary';

applyDocumentPrefs();
initDesktopErrorReporting();
installMobileOutbox();

// The boundary logs what it catches; React would log it a second time.
createRoot(document.getElementById('root') as HTMLElement, { onCaughtError: () => {} }).render(
  <ErrorBoundary>
    <LocaleProvider>
      <AnalyticsRoot>
        <AppShell />
      </AnalyticsRoot>
    </LocaleProvider>
  </ErrorBoundary>,
);
