/*
 * Reads a hotel's checked-in guests and the reservations of tables, and changes the latter. Both
 * lists are asked for one venue at a time, and the `id` of a table reservation addresses its
 * update.
 */
import { get, patch, path, query } from './calls';

export interface CheckedInReservation {
  id: string;
  roomNumber?: string | null;
  guestName: string;
  checkIn: string;
  checkOut: string;
}

export const hotel = {
  // The status is fixed here, so callers cannot ask for stays in another state.
  listCheckedIn: (token: string, venueId: string) =>
    get<CheckedInReservation[]>(`/hotel/reservations${query({ venueId, status: 'CHECKED_IN' })}`, token),
};

export type ReservationStatus = 'CONFIRMED' | 'PENDING' | 'SEATED' | 'CANCELLED' | 'NO_SHOW' | 'COMPLETED' | 'WAITLIST';

/** Of a table, unlike the hotel's. */
export interface Reservation {
  id: string;
  /** When the guests are expected. */
  date: string;
  guestName: string;
  partySize: number;
  isVip: boolean;
  status: ReservationStatus;
  tableId: string | null;
  table: { id: string; name: string } | null;
  note?: string | null;
  needsWheelchairAccess?: boolean | null;
  needsHighChair?: boolean | null;
  barTableOk?: boolean | null;
  prefersOutdoor?: boolean | null;
}

/**
 * Both fields are optional, so a status can change without a word about the table. `tableId` also
 * accepts null, which is a value of its own and not the same as leaving it out.
 */
export type ReservationChanges = Partial<Pick<Reservation, 'status' | 'tableId'>>;

export const reservations = {
  list: (token: string, venueId: string, from: string, to: string) =>
    get<Reservation[]>(`/guest/reservations${query({ venueId, from, to })}`, token),
  update: (token: string, reservationId: string, changes: ReservationChanges) =>
    patch(path`/guest/reservations/${reservationId}`, changes, token),
};
