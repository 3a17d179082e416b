/*
 * Draws one reservation as a tile in the look of a reserved table, and the whole tile is a single
 * button. Time and party size are put into words once and used twice, in the spoken label and in
 * the visible content, so the two cannot drift apart.
 */
import { memo } from 'react';
import type { Reservation } from '../../../core/api/guests';
import { useTranslator } from '../../../core/i18n/translator';
import { Face, FaceTitle, joined } from '../Face';
import { TABLE_STATE_GLYPHS, tableStateClass } from '../floor-view/tableState';
import { ReservationPrefChips, VipBadge } from './marks';
import { formatReservationTime } from './reservations';
import './ReservationCard.css';

interface ReservationCardProps {
  reservation: Reservation;
  onOpen(): void;
}

/**
 * `memo` compares props by identity, so a card is spared a redraw only if the parent passes the
 * same reservation object and the same `onOpen` function again.
 */
export const ReservationCard = memo(function ReservationCard({ reservation, onOpen }: ReservationCardProps) {
  const t = useTranslator();
  // `table` may be absent: the label then gets undefined for it, while the foot of the card says
  // that there is no table.
  const { id, date, guestName, partySize, isVip, table } = reservation;
  const time = formatReservationTime(date);
  const party = t('suite.tische.reservations.party', { n: partySize });

  return (
    <button
      type="button"
      className={`table-tile reservation-card ${tableStateClass('reserved')}`}
      data-testid={`reservation-card-${id}`}
      onClick={onOpen}
    >
      <Face label={joined(t('suite.tische.reservations.title'), time, guestName, party, table?.name)}>
        <FaceTitle glyph={TABLE_STATE_GLYPHS.reserved} title={time}>
          {isVip && <VipBadge />}
        </FaceTitle>
        <b>
          <bdi>{guestName}</bdi>
        </b>
        <span className="reservation-party">
          <span>{party}</span> <ReservationPrefChips reservation={reservation} />
        </span>
        <span className="table-foot">
          <bdi>{table?.name ?? t('suite.tische.reservations.noTable')}</bdi>
        </span>
      </Face>
    </button>
  );
});
