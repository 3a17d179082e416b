import type { LoginResponse, Organization } from '../../core/api/auth';
import { apiClient } from '../../core/api/client';
import type { TerminalRegistration } from '../../core/api/terminals';
import { getDeviceId, saveVenue } from '../../core/device/device';
import { autoConfigureSyncUrl } from '../../core/device/endpoints';
import { isMobileShell } from '../../core/host/host';
import { useSessionStore } from '../../core/session/sessionStore';
import { groupAnalytics } from '../../core/telemetry/analytics';

/** Lives only until the device is bound: the owner's token is never stored. */
export interface OwnerSignIn {
  accessToken: string;
  organization: Organization;
  modules: string[];
  venueAccess: string[];
}

type SignInAnswer = Exclude<LoginResponse, { requiresOrgSelection: true }>;

/** Learns what the account may use. When the server does not say, the account has no venue. */
export async function readOwnerSignIn(answer: SignInAnswer, attempt: AbortSignal): Promise<OwnerSignIn> {
  const { accessToken, organization } = answer;
  const me = await apiClient.auth.me(accessToken).catch(() => undefined);
  attempt.throwIfAborted();
  void autoConfigureSyncUrl(me?.syncEndpoint ?? answer.syncEndpoint);
  return {
    accessToken,
    organization,
    modules: me?.modules ?? answer.modules ?? [],
    venueAccess: me?.venueAccess ?? [],
  };
}

/** The names by venue id, without the venues that did not tell theirs. */
export async function readVenueNames(venueIds: readonly string[]): Promise<Map<string, string>> {
  const names = new Map<string, string>();
  await Promise.allSettled(
    venueIds.map(async (venueId) => {
      const { name } = await apiClient.auth.venueInfo(venueId);
      if (name) names.set(venueId, name);
    }),
  );
  return names;
}

export function bindDeviceToVenue({ accessToken, organization, modules }: OwnerSignIn, venueId: string): void {
  saveVenue(venueId, organization.name);
  // The terminal works just as well when the server does not list it.
  apiClient.terminals.create(accessToken, terminalRegistration(venueId)).catch(() => {});
  useSessionStore.getState().setAuth({ organization, venueId, modules });
  if (organization.id) groupAnalytics('organization', organization.id, { name: organization.slug });
}

function terminalRegistration(venueId: string): TerminalRegistration {
  const deviceId = getDeviceId();
  const isHandheld = isMobileShell();
  return {
    venueId,
    name: `POS ${isHandheld ? 'Android' : 'Windows'} ${deviceId.slice(0, 6)}`,
    type: isHandheld ? 'HANDHELD_ANDROID' : 'POS_WINDOWS',
    deviceId,
  };
}
