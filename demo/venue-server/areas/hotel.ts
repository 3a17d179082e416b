/*
 * Answers the venue's stays whose status is exactly the one in the query, in stored order.
 */
import type { CheckedInReservation } from '../../../src/core/api/guests';
import { operatorRoute } from '../http/route';

export const hotelRoutes = {
  'hotel.listCheckedIn': operatorRoute('GET', '/hotel/reservations', ({ venue }, { query }) => {
    return venue.stays.filter(({ status }) => status === query.status) satisfies CheckedInReservation[];
  }),
};
