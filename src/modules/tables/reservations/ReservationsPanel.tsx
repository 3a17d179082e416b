/*
 * Shows the day's reservations in a side panel, with one row for each and messages for loading,
 * failure and an empty day. The data and both actions come from `useReservationsPanel`; this
 * component only picks what to show and ties each row to its reservation. The rows sit in a
 * `PlaceKeeper`, which is told when the list is being loaded.
 */
import { useTranslator } from '../../../core/i18n/translator';
import { useLeftoverEscape } from '../../../ui/useLeftoverEscape';
import { PlaceKeeper } from '../PlaceKeeper';
import { type OfferedTable, ReservationRow } from './ReservationRow';
import { type PanelInputs, useReservationsPanel } from './useReservationsPanel';
import './ReservationsPanel.css';

interface ReservationsPanelProps extends PanelInputs {
  tables: readonly OfferedTable[];
  onClose(): void;
}

export function ReservationsPanel({ tables, onClose, ...inputs }: ReservationsPanelProps) {
  const t = useTranslator();
  // `day` is null while loading. A failed first load has no rows but a `loadError`, so the "empty"
  // text checks for both; otherwise a failure would also claim that nobody is coming.
  // `actionError` is separate and can stand above a list that is still shown.
  const { day, busyId, actionError, ...actions } = useReservationsPanel(inputs);
  const title = t('suite.tische.reservations.title');
  const close = t('suite.tische.reservations.close');
  useLeftoverEscape(onClose);

  return (
    <aside className="reservations" aria-label={title}>
      <header>
        <h2>{title}</h2>
        <button type="button" className="btn btn-quiet" aria-label={close} onClick={onClose}>
          {close}
        </button>
      </header>
      {actionError && (
        <p className="alert" role="alert">
          <bdi>{actionError}</bdi>
        </p>
      )}
      {!day && <p role="status">{t('suite.tische.reservations.loading')}</p>}
      {day?.loadError !== undefined && (
        <p className="alert" role="alert">
          {t('suite.tische.reservations.loadError', { error: day.loadError })}
        </p>
      )}
      {day?.rows.length === 0 && day.loadError === undefined && (
        <p role="status">{t('suite.tische.reservations.empty')}</p>
      )}
      <PlaceKeeper className="reservation-rows" loading={!day}>
        <ul>
          {day?.rows.map((reservation) => (
            <ReservationRow
              key={reservation.id}
              reservation={reservation}
              tables={tables}
              busy={reservation.id === busyId}
              onAssign={(tableId) => actions.assignReservationTable(reservation, tableId)}
              onSeat={() => actions.seatReservation(reservation)}
            />
          ))}
        </ul>
      </PlaceKeeper>
    </aside>
  );
}
