import { trimmed } from '../core/values';

export type EntryRoute = 'enroll' | 'pin' | 'pos';

export function resolveEntryRoute(venueId?: string, accessToken?: string): EntryRoute {
  if (!trimmed(venueId)) return 'enroll';
  return trimmed(accessToken) ? 'pos' : 'pin';
}
