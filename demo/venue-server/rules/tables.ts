/*
 * Looks up tables across all floor plans and derives their state from the open orders and today's
 * reservations, so no status has to be kept in step.
 */
import type { Order, Table, Venue } from '../state';
import { byId } from './refusal';
import { isReservedToday } from './reservations';

export const allTables = (venue: Venue): Table[] => venue.floorPlans.flatMap((plan) => plan.tables);

/**
 * Throws a 404 refusal for an unknown id, whereas tableOf gives undefined and leaves that case to
 * its caller.
 */
export const findTable = (venue: Venue, tableId: string): Table => byId(allTables(venue), tableId, 'Tisch');

export const tableOf = (venue: Venue, order: Order): Table | undefined =>
  allTables(venue).find(({ id }) => id === order.tableId);

/** A split may leave two orders at one table: the older one counts. */
export const openOrderAt = (venue: Venue, table: Table): Order | undefined =>
  venue.books.orders.find(({ tableId, status }) => tableId === table.id && status === 'OPEN');

export function tableStatus(venue: Venue, table: Table): 'occupied' | 'reserved' | 'free' {
  // The open order is asked first: a table that is both in use and reserved today shows as
  // occupied.
  if (openOrderAt(venue, table)) return 'occupied';
  return isReservedToday(venue, table.id) ? 'reserved' : 'free';
}
