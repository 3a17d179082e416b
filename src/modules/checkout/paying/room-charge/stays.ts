import type { CheckedInReservation } from '../../../../core/api/guests';

/** The stays in the order of their rooms, without whatever else the hotel knows of its guests. */
export function listStays(reservations: readonly CheckedInReservation[]): CheckedInReservation[] {
  const { compare } = new Intl.Collator(undefined, { numeric: true });
  return reservations
    .map(({ id, roomNumber, guestName, checkIn, checkOut }) => ({ id, roomNumber, guestName, checkIn, checkOut }))
    .sort(({ roomNumber: a }, { roomNumber: b }) => (a && b ? compare(a, b) : Number(!a) - Number(!b)));
}

export function searchStays(stays: readonly CheckedInReservation[], search: string): readonly CheckedInReservation[] {
  if (search.trim() === '') return stays;
  const wanted = search.toLowerCase();
  return stays.filter(({ guestName, roomNumber }) =>
    [guestName, roomNumber].some((text) => text?.toLowerCase().includes(wanted)),
  );
}

export const formatStayDates = ({ checkIn, checkOut }: CheckedInReservation): string =>
  `${formatDay(checkIn)} – ${formatDay(checkOut)}`;

function formatDay(text: string): string {
  // A bare date would be read as midnight in UTC, which west of Greenwich is the day before.
  const date = new Date(/^\d{4}-\d\d-\d\d$/.test(text) ? `${text}T00:00` : text);
  return Number.isNaN(date.getTime()) ? text.slice(0, 10) : date.toLocaleDateString();
}
