/*
 * Keeps the panel's list up to date by polling and sends its changes to the server. An effect
 * polls for the current token and venue and stores the listed rows in `day`. Both actions go
 * through `update`, which marks the row as busy, sends the change and, on success, empties the
 * list and starts a fresh poll. Failures end up in the panel while it is open and with the caller
 * after that.
 */
import { useEffect, useEffectEvent, useReducer, useState } from 'react';
import { apiClient } from '../../../core/api/client';
import { ApiError } from '../../../core/api/errors';
import type { Reservation, ReservationChanges } from '../../../core/api/guests';
import { describeFailure, describeFailureWithCode } from '../../../core/i18n/describeFailure';
import { useTranslator } from '../../../core/i18n/translator';
import { keepIfSame } from '../../../core/polling';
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

/** The server's side of the reservations panel. */
export function useReservationsPanel({ token, venueId, onAssigned, onFailureAfterClose }: PanelInputs) {
  const t = useTranslator();
  /** Null while it loads. */
  const [day, setDay] = useState<Day | null>(null);
  // The reservation whose request runs; only its row is held.
  const [busyId, setBusyId] = useState<string | null>(null);
  const [actionError, setActionError] = useState<string | null>(null);
  // The count itself means nothing; raising it reruns the polling effect, which reads at once
  // instead of at the next interval.
  const [reloadCount, reload] = useReducer((count: number) => count + 1, 0);
  const isOpen = useIsOpen();

  // Only the first load has nothing better to show.
  const showLoadFailure = useEffectEvent((failure: unknown) =>
    setDay((shown) => shown ?? { rows: [], loadError: describeFailureWithCode(failure, t) }),
  );
  useEffect(() => {
    // Clears the previous rows, and also makes the next failure count as a first load, which
    // `showLoadFailure` reports only while `day` is null.
    setDay(null);
    return pollReservations(
      token,
      venueId,
      (list) => setDay((shown) => keepIfSame(shown, { rows: list.filter(isListedInPanel) })),
      showLoadFailure,
    );
  }, [token, venueId, reloadCount]);

  const inWords = (failure: unknown) => describeFailure(failure, t);

  // A table that is taken gets its own wording; other failures are described as usual.
  const describeAssignment = (failure: unknown) =>
    failure instanceof ApiError && failure.code === 'GUEST_TABLE_NOT_AVAILABLE'
      ? t('suite.tische.reservations.conflict')
      : inWords(failure);

  async function update({ id }: Reservation, changes: ReservationChanges, describe = inWords) {
    setBusyId(id);
    setActionError(null);
    try {
      await apiClient.reservations.update(token, id, changes);
      // The rows are out of date after a change, so they go before the caller is told and the new
      // read begins.
      setDay(null);
      onAssigned();
      reload();
    } catch (failure) {
      // Asked only after the request has failed, since the panel may have been closed in the
      // meantime.
      const report = isOpen() ? setActionError : onFailureAfterClose;
      report(describe(failure));
    }
    // Reached after success and failure alike, so the row is released either way.
    setBusyId(null);
  }

  return {
    day,
    busyId,
    actionError,
    /** An empty id releases the table. */
    assignReservationTable: (reservation: Reservation, tableId: string) =>
      update(reservation, { tableId: tableId || null }, describeAssignment),
    seatReservation: (reservation: Reservation) => update(reservation, { status: 'SEATED' }),
  };
}
