/*
 * Signs in owners by email and password, and staff and hotel staff by PIN, and tells what a venue
 * offers. Each login ends in a token whose claims carry the identity onward: an owner's names the
 * organisation, from which ownedVenues later finds the venues, while a PIN's names the venue and
 * the person. The routes for staff, modules and info take their venue from the path and read no
 * claims.
 */
import type {
  HotelPinLoginResponse,
  LoginResponse,
  MeResponse,
  PinLoginResponse,
  StaffMember,
} from '../../../src/core/api/auth';
import { type Call, claimsOf, findVenue, route } from '../http/route';
import { identify, identifyStaff } from '../rules/access';
import { found, Refusal } from '../rules/refusal';
import { matchesHash } from '../rules/secrets';
import { issueToken } from '../rules/tokens';
import type { Venue } from '../state';

/** The venues that an owner's token gives access to. */
export function ownedVenues(call: Call): Venue[] {
  const { organizationId } = claimsOf(call);
  return call.suite.venues.filter(({ organization }) => organization.id === organizationId);
}

const venueInPath = ({ suite, param }: Call) => findVenue(suite, param('venueId'));

export const authRoutes = {
  'auth.login': route('POST', '/auth/login', ({ suite, body, origin }): LoginResponse => {
    // Only the input is trimmed and put in lower case, so an account's email has to be stored that
    // way to be found.
    const account = suite.accounts.find(({ email }) => email === body.text('email').trim().toLowerCase());
    // An unknown email and a wrong password get the same answer, which does not tell which of the
    // two was wrong.
    if (!account || !matchesHash(body.text('password'), account.passwordHash)) {
      throw new Refusal(401, 'AUTH_INVALID_CREDENTIALS', 'E-Mail oder Passwort ist falsch.');
    }
    const chosenSlug = body.optional('text', 'organizationSlug');
    // Without a slug all organisations remain. An account with two first gets the list to choose
    // from, and a second login with one of the slugs leaves one choice and reaches the token.
    const choices = account.organizations.filter(({ slug }) => !chosenSlug || slug === chosenSlug);
    if (choices.length > 1) {
      return { requiresOrgSelection: true, organizations: choices.map(({ slug, name }) => ({ slug, name })) };
    }
    // A slug that fits none of the account's organisations leaves the choices empty; `found` deals
    // with that before a token is issued.
    const organization = found(choices[0], 'Organisation');
    const accessToken = issueToken({ role: 'OWNER', organizationId: organization.id });
    return { accessToken, organization, syncEndpoint: origin };
  }),

  'auth.me': route('GET', '/auth/me', (call) => {
    const venues = ownedVenues(call);
    // Modules shared by several venues are listed once. Without a venue both lists are empty.
    return {
      modules: [...new Set(venues.flatMap(({ modules }) => modules))],
      venueAccess: venues.map(({ id }) => id),
      syncEndpoint: call.origin,
    } satisfies MeResponse;
  }),

  'auth.listStaff': route('GET', '/auth/venues/:venueId/staff', (call) =>
    venueInPath(call).staff.map(({ id, name, role }) => ({ id, name, role }) satisfies StaffMember),
  ),

  'auth.venueModules': route('GET', '/auth/venues/:venueId/modules', (call) => ({
    modules: venueInPath(call).modules,
  })),

  'auth.venueInfo': route('GET', '/auth/venues/:venueId/info', (call) => ({ name: venueInPath(call).name })),

  'auth.loginPin': route('POST', '/auth/login-pin', ({ suite, body, origin }) => {
    const venue = findVenue(suite, body.text('venueId'));
    const { id, name, role } = identifyStaff(venue, body.text('pin'));
    return {
      // The claim is the right to administer, not the role in the service: a PIN gives it to the owner alone.
      accessToken: issueToken({ role: role === 'OWNER' ? role : 'STAFF', venueId: venue.id, staffId: id }),
      staff: { id, name, venueId: venue.id },
      organization: venue.organization,
      role,
      modules: venue.modules,
      syncEndpoint: origin,
    } satisfies PinLoginResponse;
  }),

  'auth.loginHotelPin': route('POST', '/auth/login-hotel-pin', ({ suite, body }) => {
    const venue = findVenue(suite, body.text('venueId'));
    // Made beforehand and handed to `identify`, so that a wrong PIN here is answered with a code
    // of its own.
    const refusal = new Refusal(401, 'INVALID_HOTEL_PIN', 'Falsche PIN.');
    const { id, name, role } = identify(venue, venue.hotelStaff, body.text('pin'), refusal);
    // Unlike in loginPin, the token carries the role unchanged.
    return {
      accessToken: issueToken({ role, venueId: venue.id, staffId: id }),
      hotelStaff: { id, name, role, venueId: venue.id },
    } satisfies HotelPinLoginResponse;
  }),
};
