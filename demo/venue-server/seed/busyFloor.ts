// The floor in mid-service, at whatever hour the demo is started.

import { openOrder, reserve } from '../actions';
import { allTables, findTable, openOrderAt } from '../rules/tables';
import type { Venue } from '../state';
import { TABLES } from './floorPlans';
import { PRODUCTS as P } from './menu';
import { STAFF } from './world';

const MINUTE_MS = 60_000;
const QUARTER_MS = 15 * MINUTE_MS;

const SEATED_MINUTES = [
  [TABLES[1], 6],
  [TABLES[3], 34],
  [TABLES[5], 21],
  [TABLES[6], 48],
  [TABLES[8], 96],
] as const;

/** With these, "my tables" has every state for the waiter with whom the demo begins. */
const WAITERS_TABLES = [TABLES[2], TABLES[7], TABLES[8], TABLES[11], TABLES[12]];

export function seedBusyFloor(venue: Venue): void {
  for (const { id } of WAITERS_TABLES) findTable(venue, id).assignedStaffIds = [STAFF.waiter.id];
  for (const [table, minutes] of SEATED_MINUTES) {
    const order = openOrderAt(venue, table);
    if (!order) continue;
    order.createdAt = new Date(Math.min(Date.parse(order.createdAt), Date.now() - minutes * MINUTE_MS)).toISOString();
  }
  seedReservations(venue);
  seatFurtherTables(venue);
}

function seedReservations(venue: Venue): void {
  // Around the next quarter of an hour; close to midnight they are pushed back into the day.
  const [earliest, latest] = [new Date().setHours(0, 45, 0, 0), new Date().setHours(22, 15, 0, 0)];
  const start = Math.min(latest, Math.max(earliest, Math.ceil(Date.now() / QUARTER_MS) * QUARTER_MS));
  const at = (minutes: number) => new Date(start + minutes * MINUTE_MS).toISOString();

  reserve(venue, { guestName: 'Sophie Krüger', date: at(-45), partySize: 3, table: TABLES[3], status: 'SEATED' });
  reserve(venue, { guestName: 'Tobias Lang', date: at(-30), status: 'NO_SHOW' });
  reserve(venue, {
    guestName: 'Familie Hartmann',
    date: at(15),
    partySize: 9,
    table: TABLES[7],
    isVip: true,
    needsWheelchairAccess: true,
    needsHighChair: true,
    barTableOk: true,
    prefersOutdoor: true,
    note: '80. Geburtstag, die Torte steht im Kühlhaus',
  });
  // Would fit only at the family's table, and is refused there.
  reserve(venue, { guestName: 'Kegelclub Gut Holz', date: at(45), partySize: 8, status: 'PENDING' });
  reserve(venue, { guestName: 'Daniel Weiß', date: at(60), table: TABLES[12], prefersOutdoor: true });
  reserve(venue, { guestName: 'Leyla Demir', date: at(90), partySize: 4, table: TABLES[4], needsHighChair: true });
}

/** Of the tables that `tableCount` has added, every third is eating and every ninth wants to pay. */
function seatFurtherTables(venue: Venue): void {
  const further = allTables(venue).filter(({ id }) => !Object.values(TABLES).some((table) => table.id === id));
  further.forEach((table, index) => {
    if (index % 3 > 0) return;
    openOrder(venue, { table, items: [P.schnitzel, P.pils], status: index % 9 === 0 ? 'SERVED' : 'PENDING' });
  });
}
