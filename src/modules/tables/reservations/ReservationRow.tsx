/*
 * Draws one reservation of the panel's list, with its guest details, a select for the table and,
 * where the status allows it, a button to seat the guests. The row keeps no state of its own: the
 * select shows the table id from the reservation, and choices go out through `onAssign` and
 * `onSeat`. A new choice therefore stays only once the parent passes a changed reservation.
 */
import type { Reservation } from '../../../core/api/guests';
import type { FloorTable } from '../../../core/api/tables';
import { useTranslator } from '../../../core/i18n/translator';
import { ReservationPrefChips, VipBadge } from './marks';
import { formatReservationTime, isSeatable } from './reservations';

export type OfferedTable = Pick<FloorTable, 'id' | 'name' | 'seats'>;

interface ReservationRowProps {
  reservation: Reservation;
  tables: readonly OfferedTable[];
  /**
   * True while this row's own request runs; it disables both the select and the button.
   */
  busy: boolean;
  /**
   * Receives '' when the "no table" option is picked, so the caller has to read an empty id as a
   * release.
   */
  onAssign(tableId: string): void;
  onSeat(): void;
}

/** An option cannot hold a `bdi`: a direction mark keeps the seats from joining a Latin name in Arabic. */
const setApart = (name: string) => (document.dir === 'rtl' ? `${name}\u200f` : name);

export function ReservationRow({ reservation, tables, busy, onAssign, onSeat }: ReservationRowProps) {
  const t = useTranslator();
  const { date, guestName, partySize, isVip, tableId, table, note } = reservation;
  const noTable = t('suite.tische.reservations.noTable');
  // The assigned table may be missing from `tables`. It then gets an extra option, since the
  // select would otherwise have none that matches its value. With T12 assigned and only T1
  // offered, the options are "no table", T12, T1.
  const isOnOtherPlan = table && !tables.some(({ id }) => id === table.id);

  return (
    <li className="reservation-row">
      <p className="reservation-head">
        <time dateTime={date}>{formatReservationTime(date)}</time> <bdi>{guestName}</bdi> {isVip && <VipBadge />}
      </p>
      <p className="reservation-party">
        <span>
          {t('suite.tische.reservations.party', { n: partySize })} · <bdi>{table?.name ?? noTable}</bdi>
        </span>{' '}
        <ReservationPrefChips reservation={reservation} />
      </p>
      {note && (
        <p className="hint">
          <bdi>{note}</bdi>
        </p>
      )}
      <div className="reservation-actions">
        <select
          className="input"
          aria-label={t('suite.tische.reservations.assignLabel', { name: guestName })}
          value={tableId ?? ''}
          disabled={busy}
          onChange={(event) => onAssign(event.target.value)}
        >
          <option value="">{noTable}</option>
          {isOnOtherPlan && <option value={table.id}>{table.name}</option>}
          {tables.map(({ id, name, seats }) => (
            <option key={id} value={id}>
              {t('suite.tische.reservations.tableOption', { name: setApart(name), seats })}
            </option>
          ))}
        </select>
        {isSeatable(reservation) && (
          <button
            type="button"
            className="btn"
            aria-label={t('suite.tische.reservations.seatFor', { name: guestName })}
            disabled={busy}
            onClick={onSeat}
          >
            {t('suite.tische.reservations.seat')}
          </button>
        )}
      </div>
    </li>
  );
}
