// What the terminal tells product analytics. Without a project key none of it has any effect.

import type { AnalyticsClient, AnalyticsSettings } from './analyticsClient';
import { wipeAnalyticsStorage } from './analyticsStorage';
import { readCookieConsent } from './consent';

let client: AnalyticsClient | undefined;
let loading: Promise<void> | undefined;

const isConsentRefused = () => readCookieConsent()?.analytics === false;

export const isAnalyticsRefused = (): boolean => isConsentRefused() || client?.has_opted_out_capturing() === true;

/** Loads and initialises the client, once. */
export function startAnalytics(settings: AnalyticsSettings): void {
  loading ??= import('./analyticsClient')
    .then(({ initAnalyticsClient }) => {
      client = initAnalyticsClient(settings, isConsentRefused());
    })
    .catch((failure) => console.warn('[analytics] The client could not be started.', failure));
}

/** Calls wait for the client in their order; none of them can make a sign-in or a sign-out fail. */
function withClient(call: (client: AnalyticsClient) => void): void {
  loading?.then(() => client && call(client)).catch(() => {});
}

interface OperatorIdentity {
  userId: string;
  role: string;
  orgId?: string;
  venueId?: string;
}

export function identifyOperator({ userId, role, orgId = '', venueId }: OperatorIdentity): void {
  withClient((analytics) => {
    if (isAnalyticsRefused()) return;
    analytics.identify(userId, { role });
    analytics.group('organization', orgId);
    if (venueId) analytics.group('venue', venueId);
  });
}

export function groupAnalytics(type: string, key: string, properties?: Record<string, unknown>): void {
  withClient((analytics) => analytics.group(type, key, properties));
}

export const posEvents = {
  pinLogin: (properties: { venue_id?: string }): void =>
    withClient((analytics) => analytics.capture('pin_login', properties)),
};

/** Ends the operator's identification; where analytics is refused, also every trace of the client. */
export function resetAnalytics(): void {
  if (!client && isAnalyticsRefused()) wipeAnalyticsStorage();

  withClient((analytics) => {
    if (!isAnalyticsRefused()) return analytics.reset();
    analytics.opt_out_capturing();
    wipeAnalyticsStorage();
  });
}
