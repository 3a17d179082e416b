/*
 * Manages the kitchen's stations and which menu category goes to which. Any operator may read, but
 * changes pass through administratorRoute, which checks the token's claim first. Stations are
 * never deleted here, only set inactive, and the list then leaves them out unless asked. An update
 * touches only the fields that the body contains.
 */
import type { StationCategory } from '../../../src/core/api/kitchen';
import type { Fields } from '../http/fields';
import { type Call, claimsOf, operatorRoute } from '../http/route';
import { byId, Refusal } from '../rules/refusal';
import { newId } from '../rules/secrets';
import type { Venue } from '../state';

const ADMINISTRATORS = ['MANAGER', 'OWNER', 'ADMIN'];

/** The token's claim decides, not the role in the service. */
const administratorRoute = (method: 'POST' | 'PATCH', path: string, handle: (venue: Venue, call: Call) => unknown) =>
  operatorRoute(method, path, ({ venue }, call) => {
    // auth.loginPin writes STAFF into the token of everyone but the owner, so a manager signed in
    // by that PIN is refused here.
    if (ADMINISTRATORS.includes(claimsOf(call).role)) return handle(venue, call);
    throw new Refusal(403, 'FORBIDDEN', 'Stationen dürfen nur Manager, Inhaber und Admins ändern.');
  });

function readColor(body: Fields): string | null {
  // A missing color becomes null, meaning none. Otherwise it takes a hash and six hex digits:
  // "#1a2B3c" passes, "#abc" is refused.
  const color = body.optional('text', 'color') ?? null;
  if (color === null || /^#[0-9a-f]{6}$/i.test(color)) return color;
  throw new Refusal(400, 'VALIDATION', 'Die Farbe ist ungültig.');
}

const readDisplayName = (body: Fields) => body.optional('text', 'displayName') ?? null;

export const kitchenStationRoutes = {
  'kdsStations.list': operatorRoute('GET', '/pos/kds-stations', ({ venue }, { query }) =>
    venue.kitchen.stations.filter(({ isActive }) => isActive || query.includeInactive === 'true'),
  ),

  'kdsStations.categories': operatorRoute('GET', '/pos/kds-stations/categories', ({ venue: { menu, kitchen } }) =>
    menu.categories.map(({ id, name }) => {
      // The defaults cover a category that was never routed as well as a stationId that
      // assignCategory has set to undefined; both are sent as null.
      const { stationId = null, printStation = null } = kitchen.routing[id] ?? {};
      return { id, name, stationId, printStation, isActive: true } satisfies StationCategory;
    }),
  ),

  'kdsStations.create': administratorRoute('POST', '/pos/kds-stations', ({ kitchen: { stations } }, { body }) => {
    const name = body.text('name').trim();
    if (!name) throw new Refusal(400, 'VALIDATION', 'Die Station braucht einen Namen.');
    // Compares the trimmed name with case, and with inactive stations too: the name of one that
    // was switched off stays taken.
    if (stations.some((station) => station.name === name)) {
      throw new Refusal(409, 'STATION_EXISTS', `Die Station „${name}“ gibt es schon.`);
    }
    const id = newId('station');
    // The color is checked while the object is being built, so an invalid one is refused before
    // anything is added.
    stations.push({ id, name, displayName: readDisplayName(body), color: readColor(body), isActive: true });
    return { id };
  }),

  'kdsStations.update': administratorRoute('PATCH', '/pos/kds-stations/:stationId', ({ kitchen }, { param, body }) =>
    Object.assign(byId(kitchen.stations, param('stationId'), 'Station'), {
      ...(body.has('displayName') && { displayName: readDisplayName(body) }),
      ...(body.has('color') && { color: readColor(body) }),
      ...(body.has('isActive') && { isActive: body.flag('isActive') }),
    }),
  ),

  'kdsStations.assignCategory': administratorRoute(
    'POST',
    '/pos/kds-stations/categories/:categoryId/station',
    ({ menu, kitchen }, { param, body }) => {
      const { id } = byId(menu.categories, param('categoryId'), 'Kategorie');
      const stationId = body.optional('text', 'stationId');
      // Both ids are looked up before the routing changes. A body without stationId skips this
      // lookup and takes the category off its station.
      if (stationId !== undefined) byId(kitchen.stations, stationId, 'Station');
      // The spread keeps the category's printStation.
      kitchen.routing[id] = { ...kitchen.routing[id], stationId };
    },
  ),
};
