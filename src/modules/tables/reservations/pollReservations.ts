import { apiClient } from '../../../core/api/client';
import type { Reservation } from '../../../core/api/guests';
import { poll } from '../../../core/polling';
import { checked, isReservationList } from '../answers';
import { byDate, todayWindow } from './reservations';

const RESERVATIONS_POLL_MS = 60_000;

/** The day's reservations by time, of whichever day it is at each read. Returns its own stop. */
export const pollReservations = (
  token: string,
  venueId: string,
  onList: (list: Reservation[]) => void,
  onError?: (failure: unknown) => void,
): (() => void) =>
  poll({
    everyMs: RESERVATIONS_POLL_MS,
    read() {
      const { from, to } = todayWindow(Date.now());
      return checked(apiClient.reservations.list(token, venueId, from, to), isReservationList);
    },
    onValue: (list) => onList(list.sort(byDate)),
    onError,
  });
