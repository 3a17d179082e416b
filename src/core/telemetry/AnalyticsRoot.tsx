import { type ReactNode, useEffect, useState } from 'react';
import { buildSettings } from '../buildSettings';
import { readHostText } from '../host/host';
import { startAnalytics } from './analytics';
import type { AnalyticsSettings } from './analyticsClient';

const MISSING_KEY_WARNING = '[analytics] The analytics key is not set; analytics is disabled.';

interface AnalyticsProviderProps extends Omit<AnalyticsSettings, 'projectKey'> {
  projectKey?: string;
  missingKeyWarning: string;
  children: ReactNode;
}

/** Starts the client; the screens below reach it through the functions of `analytics.ts`. */
export function AnalyticsProvider({
  projectKey,
  host,
  recording,
  missingKeyWarning,
  children,
}: AnalyticsProviderProps) {
  useEffect(() => {
    if (projectKey) startAnalytics({ projectKey, host, recording });
    else console.warn(missingKeyWarning);
  }, [projectKey, host, recording, missingKeyWarning]);

  return children;
}

export function AnalyticsRoot({ children }: { children: ReactNode }) {
  const [{ projectKey, host }] = useState(() => ({
    projectKey: readHostText('__ANALYTICS_KEY') ?? buildSettings.analyticsKey,
    host: readHostText('__ANALYTICS_HOST') ?? buildSettings.analyticsHost,
  }));

  return (
    <AnalyticsProvider projectKey={projectKey} host={host} recording="masked" missingKeyWarning={MISSING_KEY_WARNING}>
      {children}
    </AnalyticsProvider>
  );
}
