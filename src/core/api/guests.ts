import { get, patch, path, query } from './calls';

export interface CheckedInReservation {
  id: string;
  roomNumber?: string | null;
  guestName: string;
  checkIn: string;
  checkOut: string;
}

export const hotel = {
  listCheckedIn: (token: string, venueId: string) =>
    get<CheckedInReservation[]>(`/hotel/reservations${query({ venueId, status: 'CHECKED_IN' })}`, token),
};

export const reservations = {
  list: (token: string, venueId: string, from: string, to: string) =>
    get<unknown[]>(`/guest/reservations${query({ venueId, from, to })}`, token),
  update: (token: string, reservationId: string, changes: { status?: string; tableId?: string | null }) =>
    patch(path`/guest/reservations/${reservationId}`, changes, token),
};
