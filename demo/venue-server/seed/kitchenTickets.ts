/*
 * Fills the kitchen with tickets that did not come from the floor plan's tables. Two parties stay
 * unpaid, the other orders are paid in full as soon as they are opened, and seedRush adds any
 * number of equal tickets on top. Each item is a menu product spread into a new object with its
 * own quantity, status or note, so PRODUCTS stays unchanged.
 */
import { openTicket, type TicketWish } from '../kitchenActions';
import { remainingCents } from '../rules/balance';
import { payDirectly } from '../rules/payments';
import type { Venue } from '../state';
import { PRODUCTS as P } from './menu';

/**
 * Spread over a product to set its course and cooking time; 12 minutes become 720 seconds.
 */
const course = (courseNumber: number, prepMinutes: number) => ({ courseNumber, prepSeconds: prepMinutes * 60 });

/** Booked in the suite's other applications, on a name: they take no table. */
const PARTIES: TicketWish[] = [
  {
    guestName: 'Geburtstag Meyer',
    type: 'DINE_IN',
    guestCount: 6,
    minutesAgo: 9,
    items: [
      { ...P.kuerbissuppe, ...course(1, 12), quantity: 6, status: 'READY' },
      { ...P.sauerbraten, ...course(2, 14), quantity: 4, status: 'PENDING' },
      { ...P.risotto, ...course(2, 18), quantity: 2, status: 'PENDING' },
    ],
  },
  {
    guestName: 'Stammtisch',
    type: 'DINE_IN',
    guestCount: 4,
    minutesAgo: 17,
    items: [
      { ...P.flaedlesuppe, ...course(1, 6), quantity: 2, status: 'PREPARING', note: 'Allergie: Sellerie' },
      { ...P.rumpsteak, ...course(2, 15), quantity: 2, modifiers: ['Medium', 'Pommes frites'] },
    ],
  },
];

/**
 * Only some of these have a guest name, a source or a type; the others leave it to openTicket. The
 * half-and-half pizza is the Salami with another name, so it keeps that product's id and price.
 */
const PAID_ORDERS: TicketWish[] = [
  {
    guestName: 'Jan Petersen',
    source: 'WOLT',
    type: 'DELIVERY',
    minutesAgo: 11,
    items: [{ ...P.salami, name: '½ Salami / ½ Funghi', status: 'PREPARING' }, P.beilagensalat],
  },
  {
    guestName: 'Nina Albrecht',
    source: 'ONLINE',
    minutesAgo: 4,
    items: [{ ...P.burger, modifiers: ['Röstzwiebeln', 'Gewürzgurke'], note: 'Soße extra' }, P.pommes],
  },
  { minutesAgo: 3, items: [{ ...P.currywurst, quantity: 2, status: 'READY' }] },
  {
    guestName: 'Tagung Raum 2',
    type: 'DINE_IN',
    source: 'KIOSK',
    minutesAgo: 1,
    items: [{ ...P.brezel, quantity: 12 }],
  },
];

/** Mid-service, whatever the hour: every lane, age and source has a ticket. */
export function seedKitchenTickets(venue: Venue): void {
  for (const wish of PARTIES) openTicket(venue, wish);
  for (const wish of PAID_ORDERS) {
    const order = openTicket(venue, wish);
    // The amount is asked for after the ticket is opened, since it depends on the order that
    // openTicket returns.
    payDirectly(venue, order, remainingCents(venue, order), 'ONLINE');
  }
}

/**
 * Six dishes from six different categories, so that one ticket reaches several stations.
 */
const RUSH_DISHES = [P.flaedlesuppe, P.feldsalat, P.schnitzel, P.margherita, P.pommes, P.apfelstrudel];

/** Every second ticket is being cooked. */
export function seedRush(venue: Venue, ticketCount: number): void {
  // Starts with a waiting ticket: a count of 5 gives three SENT_TO_KDS and two PREPARING, with 30
  // items in all. Zero opens none.
  for (let index = 0; index < ticketCount; index++) {
    const status = index % 2 === 0 ? 'SENT_TO_KDS' : 'PREPARING';
    // The status is set on each dish, not on the ticket, and the dishes are copied for every
    // ticket.
    openTicket(venue, { guestName: `Gast ${index + 1}`, items: RUSH_DISHES.map((dish) => ({ ...dish, status })) });
  }
}
