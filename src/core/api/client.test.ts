import { expect, it } from 'vitest';
import { stubFetch } from '../../testing/stubFetch';
import { setApiUrl } from '../device/endpoints';
import { apiClient } from './client';

const { auth, timeclock, kds, kdsStations, menu, tables, orders, vouchers, hotel, reservations } = apiClient;

/** The request in one line: method, path, the token if one was sent, the body. */
async function requestOf(call: () => Promise<unknown>): Promise<string> {
  setApiUrl('http://api');
  const requests = stubFetch(() => new Response());
  await call();
  return requests
    .flatMap(({ method, url, headers, body }) => [method, url.replace('http://api', ''), headers.Authorization, body])
    .filter(Boolean)
    .join(' ');
}

it.each<[string, () => Promise<unknown>]>([
  ['POST /auth/login {"email":"e","password":"p"}', () => auth.login('e', 'p', '')],
  ['POST /auth/login {"email":"e","password":"p","organizationSlug":"s"}', () => auth.login('e', 'p', 's')],
  ['POST /hr/time/clock-toggle-pin {"venueId":"v","pin":"0042"}', () => timeclock.toggle('v', '0042', '')],
  ['POST /hr/time/terminal/stamp {"venueId":"v","pin":"1","action":"out"}', () => timeclock.stamp('v', '1', 'out')],
  [
    'POST /hr/time/terminal/correction {"venueId":"v","pin":"1","entryId":"e","reason":"r","clockOut":null,"managerPin":"9"}',
    () => timeclock.correction('v', '1', 'e', { reason: 'r', clockOut: null }, '9'),
  ],
  ['GET /pos/orders/kds/active?venueId=v Bearer t', () => kds.active('t', 'v', 'all')],
  ['GET /pos/orders/kds/active?venueId=v&station=bar Bearer t', () => kds.active('t', 'v', 'bar')],
  ['POST /pos/orders/o/fire-course/0 Bearer t', () => kds.fireCourse('t', 'o', 0)],
  ['GET /pos/kds-stations?venueId=v Bearer t', () => kdsStations.list('t', 'v')],
  ['GET /pos/kds-stations?venueId=v&includeInactive=true Bearer t', () => kdsStations.list('t', 'v', true)],
  [
    'POST /pos/kds-stations/categories/c/station Bearer t {"stationId":null}',
    () => kdsStations.assignCategory('t', 'c'),
  ],
  ['GET /pos/products?venueId=v&activeOnly=true Bearer t', () => menu.products('t', 'v')],
  ['GET /pos/tables/floor-plan?venueId=v&floorPlanId=f Bearer t', () => tables.floorPlan('t', 'v', 'f')],
  ['DELETE /pos/orders/o/items/i Bearer t', () => orders.removeItem('t', 'o', 'i')],
  ['DELETE /pos/orders/o/items/i Bearer t {"reason":"r"}', () => orders.removeItem('t', 'o', 'i', { reason: 'r' })],
  [
    'POST /pos/orders/o/transfer Bearer t {"toStaffId":"s"}',
    () => orders.transfer('t', 'o', { toStaffId: 's', managerPin: '' }),
  ],
  ['GET /hotel/reservations?venueId=v&status=CHECKED_IN Bearer t', () => hotel.listCheckedIn('t', 'v')],
  ['PATCH /guest/reservations/r Bearer t {"tableId":null}', () => reservations.update('t', 'r', { tableId: null })],
])('sends %s', async (request, call) => {
  expect(await requestOf(call)).toBe(request);
});

it.each<[string, () => Promise<unknown>]>([
  ['GET /payment/vouchers/validate/A%20B%2FC Bearer t', () => vouchers.validate('t', 'A B/C')],
  ['GET /auth/venues/..%2Fme%3F/staff', () => auth.listStaff('../me?')],
  ['GET /auth/venues/%252E%252E/info', () => auth.venueInfo('..')],
  ['GET /pos/categories?venueId=v%26all%3D1%23 Bearer t', () => menu.categories('t', 'v&all=1#')],
])('lets no value change where a request goes: %s', async (request, call) => {
  expect(await requestOf(call)).toBe(request);
});
