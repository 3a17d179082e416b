/*
 * Small marks shared by the reservation card and the reservation row: a chip for each wish of the
 * guests, and the VIP badge.
 */
import type { Reservation } from '../../../core/api/guests';
import { useTranslator } from '../../../core/i18n/translator';
import './marks.css';

/**
 * The order here is the order of the chips. `text` is the stem of two translation keys, the full
 * wording and its `Short` form.
 */
const RESERVATION_PREFERENCES = [
  { field: 'needsWheelchairAccess', text: 'prefWheelchair' },
  { field: 'needsHighChair', text: 'prefHighChair' },
  { field: 'barTableOk', text: 'prefBarTable' },
  { field: 'prefersOutdoor', text: 'prefOutdoor' },
] as const;

export function ReservationPrefChips({ reservation }: { reservation: Reservation }) {
  const t = useTranslator();
  // Only an explicit true counts, so a missing wish gives no chip.
  return RESERVATION_PREFERENCES.filter(({ field }) => reservation[field] === true).map(({ field, text }) => {
    // The chip shows the short form; the full wording serves as its tooltip and its accessible
    // name.
    const fullText = t(`suite.tische.reservations.${text}`);
    return (
      <span key={field} className="reservation-pref" role="img" title={fullText} aria-label={fullText}>
        {t(`suite.tische.reservations.${text}Short`)}
      </span>
    );
  });
}

export function VipBadge() {
  const t = useTranslator();
  return <span className="reservation-vip">{t('suite.tische.reservations.vip')}</span>;
}
