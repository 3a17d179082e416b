import './ui/styles';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { loadAllCatalogues, MESSAGE_CATALOGUES } from './core/i18n/catalogues';
import { LocaleProvider } from './core/i18n/LocaleProvider';
import { keepSalesListed } from './core/offline/keptSales';
import { installMobileOutbox } from './core/offline/orderOutbox';
import { keepStampsLeaving } from './core/offline/timeClockOutbox';
import { wait } from './core/polling';
import { applyDocumentPrefs, readLocale } from './core/preferences/appearance';
import { followOtherWindows } from './core/session/sessionStore';
import { AnalyticsRoot } from './core/telemetry/AnalyticsRoot';
import { initDesktopErrorReporting } from './core/telemetry/errorReporting';
import { AppShell } from './shell/AppShell';
import { ErrorBoundary } from './shell/crash/ErrorBoundary';
import { moduleScreens } from './shell/lateScreen';
import { ignoreSecondTaps } from './ui/secondTaps';

// After this long the terminal starts in German, and changes over when its own language has arrived.
const LANGUAGE_WAIT_MS = 1500;

function showFirstScreen(): void {
  // The boundary logs what it catches; React would log it a second time.
  const root = createRoot(document.getElementById('root') as HTMLElement, { onCaughtError: () => {} });
  flushSync(() =>
    root.render(
      <ErrorBoundary>
        <LocaleProvider>
          <AnalyticsRoot>
            <AppShell />
          </AnalyticsRoot>
        </LocaleProvider>
      </ErrorBoundary>,
    ),
  );
}

const nextPaint = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));

async function start(): Promise<void> {
  applyDocumentPrefs();
  initDesktopErrorReporting();
  installMobileOutbox();
  keepSalesListed();
  followOtherWindows();
  ignoreSecondTaps();
  await Promise.race([MESSAGE_CATALOGUES[readLocale()].load(), wait(LANGUAGE_WAIT_MS)]);
  showFirstScreen();
  await nextPaint();
  keepStampsLeaving();
  // All of it now, not on first use: by then the connection may be gone.
  await Promise.all([moduleScreens.load(), loadAllCatalogues()]);
}

void start();
