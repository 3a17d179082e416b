/*
 * Reads a venue's name, address, organisation and settings. Any part can be missing, and the
 * settings are `unknown` until the caller has checked them.
 */
import type { Organization, PostalAddress } from './auth';
import { get, path } from './calls';

export interface VenueSettingsAnswer {
  name?: string | null;
  address?: PostalAddress | null;
  organization?: Organization | null;
  settings?: { defaultConsumptionType?: unknown; receipt?: unknown } | null;
}

export const venues = {
  settings: (token: string, venueId: string) => get<VenueSettingsAnswer>(path`/pos/venues/${venueId}/settings`, token),
};
