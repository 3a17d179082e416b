/*
 * Tells from the venue's reservation book whether a table is expected to be taken today, and
 * refuses a table that another party holds around the same time.
 */
import type { TableReservation, Venue } from '../state';
import { Refusal } from './refusal';

/** A party holds its table for this long, and nobody else gets it for as long before. */
const SITTING_MS = 2 * 3_600_000;

const isExpected = ({ status }: TableReservation) => status === 'CONFIRMED' || status === 'PENDING';

/**
 * Compares calendar days in the process's own time zone, so a reservation still counts after its
 * hour has passed.
 */
const isToday = ({ date }: TableReservation) => new Date(date).toDateString() === new Date().toDateString();

export const isReservedToday = (venue: Venue, tableId: string): boolean =>
  venue.books.reservations.some((one) => one.tableId === tableId && isExpected(one) && isToday(one));

export function requireTableAvailable(venue: Venue, reservation: TableReservation, tableId: string): void {
  // Start is measured against start, strictly: beside a party at 18:00, 19:59 collides and 20:00
  // does not. The reservation is left out by identity, so it must be the object from the book
  // itself.
  const collides = (other: TableReservation) =>
    other !== reservation &&
    other.tableId === tableId &&
    (isExpected(other) || other.status === 'SEATED') &&
    Math.abs(Date.parse(other.date) - Date.parse(reservation.date)) < SITTING_MS;
  if (venue.books.reservations.some(collides)) {
    throw new Refusal(409, 'GUEST_TABLE_NOT_AVAILABLE', 'Der Tisch ist bereits reserviert.');
  }
}
