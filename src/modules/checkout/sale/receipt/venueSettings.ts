import type { Organization, PostalAddress } from '../../../../core/api/auth';
import { apiClient } from '../../../../core/api/client';
import type { VenueSettingsAnswer } from '../../../../core/api/venues';
import { parseReceiptSettings, type ReceiptSettings } from './receiptHeader';

export interface VenueSettings {
  name?: string | null;
  address?: PostalAddress | null;
  org?: Organization | null;
  receipt: ReceiptSettings;
  settings: NonNullable<VenueSettingsAnswer['settings']>;
}

export async function readVenueSettings(token: string, venueId: string): Promise<VenueSettings> {
  const { name, address, organization, settings } = await apiClient.venues.settings(token, venueId);
  return {
    name,
    address,
    org: organization,
    receipt: parseReceiptSettings(settings?.receipt),
    settings: settings ?? {},
  };
}
