// Who and what the demo knows, under the names by which tests and the start script speak of it.
// These sign-ins open nothing but the demo.

import type { DailyNote } from '../../../src/core/api/dailyNotes';

const lindenhof = {
  id: 'org-lindenhof',
  slug: 'lindenhof',
  name: 'Lindenhof Gastronomie',
  legalName: 'Lindenhof Gastronomie GmbH',
  billingAddress: { street: 'Lindenstraße 12', zip: '79098', city: 'Freiburg', country: 'DE' },
  taxId: '00/000/00001',
  vatNumber: 'DE000000001',
};

const seeblick = {
  id: 'org-seeblick',
  slug: 'seeblick',
  name: 'Seeblick Hotels',
  legalName: 'Seeblick Hotels KG',
  billingAddress: { street: 'Uferweg 3', zip: '78462', city: 'Konstanz', country: 'DE' },
  taxId: '00/000/00002',
  vatNumber: 'DE000000002',
};

const neustart = { id: 'org-neustart', slug: 'neustart', name: 'Café Neustart' };

export const VENUES = {
  restaurant: {
    id: 'venue-lindenhof',
    name: 'Gasthaus Lindenhof',
    organization: lindenhof,
    modules: ['restaurant-core'],
  },
  mixed: {
    id: 'venue-seeblick',
    name: 'Hotel Seeblick',
    organization: seeblick,
    modules: ['restaurant-core', 'hotel-core'],
  },
  hotel: { id: 'venue-bergfried', name: 'Pension Bergfried', organization: seeblick, modules: ['hotel-core'] },
} as const;

const password = process.env.DEMO_PASSWORD ?? 'demo1234';

export const ACCOUNTS = {
  /** The restaurant. */
  oneVenue: { email: 'lindenhof@demo.example', password, organizations: [lindenhof] },
  /** The mixed venue and the hotel. */
  twoVenues: { email: 'seeblick@demo.example', password, organizations: [seeblick] },
  twoOrganizations: { email: 'gruppe@demo.example', password, organizations: [lindenhof, seeblick] },
  noVenue: { email: 'neustart@demo.example', password, organizations: [neustart] },
};

/** The same people work in the restaurant and in the mixed venue. */
export const STAFF = {
  waiter: { id: 'staff-anna', name: 'Anna Berger', role: 'WAITER', pin: '111111', team: 'saal' },
  /** Not in the waiter's team. */
  otherWaiter: { id: 'staff-ben', name: 'Ben Yilmaz', role: 'WAITER', pin: '222222' },
  cashier: { id: 'staff-clara', name: 'Clara Nowak', role: 'CASHIER', pin: '333333' },
  /** In the waiter's team. */
  teammate: { id: 'staff-david', name: 'David Rossi', role: 'SERVER', pin: '444444', team: 'saal' },
  cook: { id: 'staff-elif', name: 'Elif Kaya', role: 'STAFF', pin: '555555' },
  admin: { id: 'staff-felix', name: 'Felix Wagner', role: 'ADMIN', pin: '666666' },
  manager: { id: 'staff-maria', name: 'Maria Keller', role: 'MANAGER', pin: '888888' },
  owner: { id: 'staff-otto', name: 'Otto Lindner', role: 'OWNER', pin: '999999' },
} as const;

/** In the mixed venue and in the hotel. */
export const HOTEL_STAFF = {
  reception: { id: 'hotel-staff-hanna', name: 'Hanna Vogt', role: 'RECEPTION', pin: '1234' },
} as const;

export const VOUCHERS = {
  large: { code: 'GESCHENK-100', isValid: true, balanceCents: 10_000 },
  small: { code: 'REST-5', isValid: true, balanceCents: 500 },
  invalid: { code: 'ABGELAUFEN', isValid: false, balanceCents: 2500 },
} as const;

/** In the mixed venue and in the hotel. A room charge takes the whole name or the surname. */
export const STAYS = {
  room2: { id: 'stay-2', roomNumber: '2', guestName: 'Petra Müller', status: 'CHECKED_IN' },
  room12: { id: 'stay-12', roomNumber: '12', guestName: 'Jonas Schneider', status: 'CHECKED_IN' },
  room101: { id: 'stay-101', roomNumber: '101', guestName: 'Amélie Dubois', status: 'CHECKED_IN' },
  roomB2: { id: 'stay-b2', roomNumber: 'B2', guestName: 'Karim Haddad', status: 'CHECKED_IN' },
  noRoom: { id: 'stay-waiting', roomNumber: null, guestName: 'Sofia Conti', status: 'CHECKED_IN' },
  checkedOut: { id: 'stay-left', roomNumber: '7', guestName: 'Lars Jensen', status: 'CHECKED_OUT' },
} as const;

/** In the mixed venue only, so that a first sign-in at the restaurant is not met by dialogs. */
export const DAILY_NOTES = {
  urgent: {
    id: 'note-allergy',
    title: 'Allergie an Tisch 7',
    body: 'Die Gesellschaft um 19 Uhr hat einen Gast mit Nussallergie.\nBitte jede Bestellung mit der Küche abstimmen.',
    priority: 'URGENT',
    authorName: STAFF.manager.name,
  },
  untitled: { id: 'note-terrace', body: 'Die Terrasse schließt heute um 22 Uhr.', priority: 'NORMAL' },
} satisfies Record<string, DailyNote>;
