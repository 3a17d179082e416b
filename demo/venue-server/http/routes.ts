/*
 * Merges the route tables of all areas into the one that api.ts registers. Keys have to be unique
 * across areas, since a later spread silently replaces an earlier entry of the same name.
 */
import { authRoutes } from '../areas/auth';
import { dailyNoteRoutes } from '../areas/dailyNotes';
import { hotelRoutes } from '../areas/hotel';
import { kitchenRoutes } from '../areas/kitchen';
import { kitchenStationRoutes } from '../areas/kitchenStations';
import { menuRoutes } from '../areas/menu';
import { operationRoutes } from '../areas/operations';
import { orderRoutes } from '../areas/orders';
import { paymentRoutes } from '../areas/payment';
import { reservationRoutes } from '../areas/reservations';
import { tableRoutes } from '../areas/tables';
import { terminalRoutes } from '../areas/terminals';
import { timeclockRoutes } from '../areas/timeclock';
import { venueRoutes } from '../areas/venues';

/** Named like the operations of the terminal's `apiClient`. */
export const routes = {
  ...authRoutes,
  ...terminalRoutes,
  ...dailyNoteRoutes,
  ...timeclockRoutes,
  ...menuRoutes,
  ...venueRoutes,
  ...tableRoutes,
  ...reservationRoutes,
  ...orderRoutes,
  ...operationRoutes,
  ...kitchenRoutes,
  ...kitchenStationRoutes,
  ...paymentRoutes,
  ...hotelRoutes,
};

/**
 * Derived from the keys, so a misspelt route name in a fault fails to compile. Typing an area's
 * table as a Record with string keys would widen this to string and lose that.
 */
export type RouteName = keyof typeof routes;
