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

/** Null after any failure: the checkout sells without the settings too. */
export async function loadVenueSettings(token: string, venueId: string): Promise<VenueSettings | null> {
  try {
    const { name, address, organization, settings } = await apiClient.venues.settings(token, venueId);
    return {
      name,
      address,
      org: organization,
      receipt: parseReceiptSettings(settings?.receipt),
      settings: settings ?? {},
    };
  } catch {
    return null;
  }
}
