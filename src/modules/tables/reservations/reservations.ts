/*
 * Rules on reservations that involve no request: which statuses can be seated or listed, how
 * entries sort, which span counts as today, and how a time is written.
 */
import type { Reservation, ReservationStatus } from '../../../core/api/guests';

const SEATABLE_RESERVATION_STATUSES: readonly ReservationStatus[] = ['CONFIRMED', 'PENDING'];

const HIDDEN_RESERVATION_STATUSES: readonly ReservationStatus[] = ['CANCELLED', 'NO_SHOW', 'COMPLETED', 'WAITLIST'];

export const isSeatable = ({ status }: Reservation): boolean => SEATABLE_RESERVATION_STATUSES.includes(status);

/**
 * Lists whatever is not hidden. A 'SEATED' guest therefore stays in the panel although
 * `isSeatable` is false.
 */
export const isListedInPanel = ({ status }: Reservation): boolean => !HIDDEN_RESERVATION_STATUSES.includes(status);

/** ISO timestamps sort as texts. */
export const byDate = (a: Reservation, b: Reservation): number => Number(a.date > b.date) - Number(a.date < b.date);

/** The device's calendar day around that moment. */
export function todayWindow(nowMs: number): { from: string; to: string } {
  // `setHours` changes its date and returns a timestamp, so each end starts from a fresh `Date`.
  return {
    from: new Date(new Date(nowMs).setHours(0, 0, 0, 0)).toISOString(),
    to: new Date(new Date(nowMs).setHours(23, 59, 59, 999)).toISOString(),
  };
}

export function formatReservationTime(date: string): string {
  const time = new Date(date);
  // A text that cannot be parsed would print as "Invalid Date"; its hour and minute are cut out
  // instead, so "2025-03-05T25:00" gives "25:00".
  if (Number.isNaN(time.getTime())) return date.slice(11, 16);
  return time.toLocaleTimeString(undefined, { hour: '2-digit', minute: '2-digit' });
}
