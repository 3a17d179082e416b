/*
 * Lists a venue's reservations for a period and changes their status or table. Both routes answer
 * through reservationOf, which adds the table's id and name to the stored record. An update
 * changes that record in place, once all its checks have passed.
 */
import type { Reservation } from '../../../src/core/api/guests';
import { Fields } from '../http/fields';
import { operatorRoute } from '../http/route';
import { byId } from '../rules/refusal';
import { requireTableAvailable } from '../rules/reservations';
import { findTable } from '../rules/tables';
import type { TableReservation, Venue } from '../state';

function reservationOf(venue: Venue, reservation: TableReservation): Reservation {
  const table = reservation.tableId ? findTable(venue, reservation.tableId) : null;
  return { ...reservation, table: table && { id: table.id, name: table.name } };
}

export const reservationRoutes = {
  'reservations.list': operatorRoute('GET', '/guest/reservations', ({ venue }, { query }) => {
    // Query values go through Fields, so a missing or unreadable bound is refused with 400 instead
    // of turning into NaN, which would match nothing.
    const timeOf = (name: string) => Date.parse(new Fields(query).instant(name));
    const [from, to] = [timeOf('from'), timeOf('to')];
    // Both bounds are inclusive. Comparing milliseconds keeps dates with different UTC offsets in
    // the right order.
    return venue.books.reservations
      .filter(({ date }) => Date.parse(date) >= from && Date.parse(date) <= to)
      .map((reservation) => reservationOf(venue, reservation));
  }),

  'reservations.update': operatorRoute('PATCH', '/guest/reservations/:reservationId', ({ venue }, { param, body }) => {
    const reservation = byId(venue.books.reservations, param('reservationId'), 'Reservierung');
    // Read before the table is touched: a refused status must not leave the reservation half
    // changed.
    const status = body.has('status') ? body.oneOf('status', ['SEATED']) : reservation.status;
    if (body.has('tableId')) {
      // Null and an empty text both take the table away, without an availability check. Leaving
      // the field out keeps the table.
      const tableId = body.optional('text', 'tableId');
      if (tableId) requireTableAvailable(venue, reservation, findTable(venue, tableId).id);
      reservation.tableId = tableId || null;
    }
    reservation.status = status;
    return reservationOf(venue, reservation);
  }),
};
