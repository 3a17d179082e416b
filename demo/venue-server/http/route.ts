import type { Operator } from '../rules/access';
import { byId, Refusal } from '../rules/refusal';
import { type Claims, verifyToken } from '../rules/tokens';
import type { Suite, Venue } from '../state';
import type { Fields } from './fields';

export interface Call {
  suite: Suite;
  /** The address under which the server was reached. */
  origin: string;
  token: string | undefined;
  param(name: string): string;
  query: Record<string, string | undefined>;
  body: Fields;
}

type Method = 'GET' | 'POST' | 'PATCH' | 'DELETE';

export interface Route {
  method: Method;
  path: string;
  /** Never waits, so no request sees half of another. Gives the JSON answer; nothing means 204. */
  handle(call: Call): unknown;
}

export const route = (method: Method, path: string, handle: Route['handle']): Route => ({ method, path, handle });

export const findVenue = (suite: Suite, venueId: string | undefined): Venue => byId(suite.venues, venueId, 'Betrieb');

const notSignedIn = () => new Refusal(401, 'UNAUTHORIZED', 'Bitte melde dich neu an.');

export function claimsOf({ token }: Call): Claims {
  const claims = verifyToken(token);
  if (!claims) throw notSignedIn();
  return claims;
}

/** A route for restaurant staff. They see their own venue only: any other that the request names does not exist. */
export const operatorRoute = (method: Method, path: string, handle: (operator: Operator, call: Call) => unknown) =>
  route(method, path, (call) => {
    const { venueId, staffId } = claimsOf(call);
    const venue = call.suite.venues.find(({ id }) => id === venueId);
    const staff = venue?.staff.find(({ id }) => id === staffId);
    if (!venue || !staff) throw notSignedIn();
    const named = [call.param('venueId'), call.query.venueId, call.body.optional('text', 'venueId')];
    for (const id of named.filter(Boolean)) byId([venue], id, 'Betrieb');
    return handle({ venue, staff }, call);
  });
