import { useEffect, useReducer, useState } from 'react';
import { apiClient } from '../../../core/api/client';
import { ApiError } from '../../../core/api/errors';
import type { Reservation, ReservationChanges } from '../../../core/api/guests';
import { useTranslator } from '../../../core/i18n/translator';
import { keepIfSame } from '../../../core/polling';
import { messageOf } from '../../../core/values';
import { useIsOpen } from '../../../ui/useIsOpen';
import { pollReservations } from './pollReservations';
import { isListedInPanel } from './reservations';

export interface PanelInputs {
  token: string;
  venueId: string;
  /** After every assignment and every seating. */
  onAssigned(): void;
  /** The panel was closed while a request ran, and can no longer say so itself. */
  onFailureAfterClose(message: string): void;
}

interface Day {
  rows: readonly Reservation[];
  loadError?: string;
}

const withCode = (failure: unknown) =>
  failure instanceof ApiError ? `${failure.code}: ${failure.message}` : messageOf(failure);

/** The server's side of the reservations panel. */
export function useReservationsPanel({ token, venueId, onAssigned, onFailureAfterClose }: PanelInputs) {
  const t = useTranslator();
  /** Null while it loads. */
  const [day, setDay] = useState<Day | null>(null);
  const [busyId, setBusyId] = useState<string | null>(null);
  const [actionError, setActionError] = useState<string | null>(null);
  const [reloadCount, reload] = useReducer((count: number) => count + 1, 0);
  const isOpen = useIsOpen();

  useEffect(() => {
    setDay(null);
    return pollReservations(
      token,
      venueId,
      (list) => setDay((shown) => keepIfSame(shown, { rows: list.filter(isListedInPanel) })),
      // Only the first load has nothing better to show.
      (failure) => setDay((shown) => shown ?? { rows: [], loadError: withCode(failure) }),
    );
  }, [token, venueId, reloadCount]);

  async function update({ id }: Reservation, changes: ReservationChanges, describe: (failure: unknown) => string) {
    setBusyId(id);
    setActionError(null);
    try {
      await apiClient.reservations.update(token, id, changes);
      setDay(null);
      onAssigned();
      reload();
    } catch (failure) {
      const report = isOpen() ? setActionError : onFailureAfterClose;
      report(describe(failure));
    }
    setBusyId(null);
  }

  const describeAssignment = (failure: unknown) =>
    failure instanceof ApiError && failure.code === 'GUEST_TABLE_NOT_AVAILABLE'
      ? t('suite.tische.reservations.conflict')
      : messageOf(failure);

  return {
    day,
    busyId,
    actionError,
    /** An empty id releases the table. */
    assignReservationTable: (reservation: Reservation, tableId: string) =>
      update(reservation, { tableId: tableId || null }, describeAssignment),
    seatReservation: (reservation: Reservation) => update(reservation, { status: 'SEATED' }, messageOf),
  };
}
