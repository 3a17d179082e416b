/*
 * Answers with the settings of the operator's venue, taking the organization's billing address as
 * its address; operatorRoute has by then refused a path that names another venue.
 */
import type { VenueSettingsAnswer } from '../../../src/core/api/venues';
import { operatorRoute } from '../http/route';

export const venueRoutes = {
  'venues.settings': operatorRoute('GET', '/pos/venues/:venueId/settings', ({ venue }) => {
    const { name, organization, settings } = venue;
    return { name, address: organization.billingAddress, organization, settings } satisfies VenueSettingsAnswer;
  }),
};
