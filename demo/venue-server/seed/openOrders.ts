/*
 * Opens five orders at fixed tables, through the same openOrder action that seedBusyFloor uses.
 * That seed dates these tables' orders back and skips a table without one, so it has to run after
 * this.
 */
import { openOrder } from '../actions';
import type { Venue } from '../state';
import { TABLES } from './floorPlans';
import { PRODUCTS as P } from './menu';
import { STAFF } from './world';

/** One table in each state of the kitchen. */
export function seedOpenOrders(venue: Venue): void {
  openOrder(venue, { table: TABLES[1], by: STAFF.teammate, items: [P.apfelschorle, P.riesling, P.bruschetta] });
  // The spreads copy the product before changing it, so PRODUCTS keeps its own values.
  openOrder(venue, {
    table: TABLES[3],
    guestCount: 3,
    items: [
      { ...P.schnitzel, quantity: 2 },
      { ...P.kaesespaetzle, note: 'ohne Zwiebeln' },
      { ...P.helles, quantity: 3 },
    ],
    status: 'PREPARING',
  });
  // The beer has a status of its own, already SERVED, while the order goes in as SENT_TO_KDS.
  openOrder(venue, {
    table: TABLES[5],
    by: STAFF.teammate,
    items: [{ ...P.weizen, quantity: 2, status: 'SERVED' }, P.margherita, P.diavola],
    status: 'SENT_TO_KDS',
  });
  openOrder(venue, { table: TABLES[6], items: [{ ...P.cappuccino, quantity: 2 }, P.apfelstrudel], status: 'READY' });
  openOrder(venue, {
    table: TABLES[8],
    guestCount: 4,
    items: [P.sauerbraten, P.risotto, { ...P.maultaschen, quantity: 2 }, { ...P.spaetburgunder, quantity: 4 }],
    status: 'SERVED',
  });
}
