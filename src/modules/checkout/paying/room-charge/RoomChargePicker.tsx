/*
 * Lets a cashier find a checked-in stay to charge and type the guest's name as a check. The parent
 * owns the chosen stay and the typed name, while the loaded list and the search text live here.
 * Without a choice the search field and its matches are shown; choosing one hands the stay to the
 * parent, whose new value then swaps the search for a summary.
 */
import { useId, useState } from 'react';
import type { CheckedInReservation } from '../../../../core/api/guests';
import { useTranslator } from '../../../../core/i18n/translator';
import { formatStayDates, searchStays } from './stays';
import { type StayList, useStays } from './useStays';
import './RoomChargePicker.css';

interface RoomChargePickerProps {
  token: string;
  venueId: string;
  /**
   * Null means nothing is chosen yet and brings up the search. The link in the summary reports
   * null through onChange to get back there.
   */
  value: CheckedInReservation | null;
  guestNameVerify: string;
  onChange: (reservation: CheckedInReservation | null) => void;
  onGuestNameVerify: (text: string) => void;
}

/**
 * The test is for any falsy room number, so an empty string shows as a question mark just like
 * null.
 */
const roomOf = (stay: CheckedInReservation) => stay.roomNumber || '?';

export function RoomChargePicker(props: RoomChargePickerProps) {
  const { token, venueId, value, guestNameVerify, onChange, onGuestNameVerify } = props;
  const t = useTranslator();
  // Called here and not in Matches, so the list is kept while a stay is chosen and need not be
  // loaded again when the choice is undone.
  const list = useStays(token, venueId);
  // Outlives a choice for the same reason: going back to the search finds the earlier text still
  // in the field.
  const [search, setSearch] = useState('');
  const hintId = useId();

  return (
    <div className="room-picker">
      {value ? (
        <div className="room-chosen chosen">
          <p>{t('termReservation.roomGuest', { room: roomOf(value), guest: value.guestName })}</p>
          <button type="button" className="link" onClick={() => onChange(null)}>
            {t('termReservation.change')}
          </button>
          <StayDates stay={value} />
        </div>
      ) : (
        <div className="room-search">
          <label className="field">
            <span>{t('termReservation.selectActivePrompt')}</span>
            <input
              type="text"
              autoComplete="off"
              placeholder={t('termReservation.searchPlaceholder')}
              value={search}
              onChange={(event) => setSearch(event.target.value)}
            />
          </label>
          <Matches {...list} search={search} onChoose={onChange} />
        </div>
      )}
      <div className="room-verify">
        <label className="field">
          <span>{t('termReservation.guestNameVerifyLabel')}</span>
          <input
            type="text"
            autoComplete="off"
            placeholder={t('termReservation.guestNameVerifyPlaceholder')}
            aria-describedby={hintId}
            value={guestNameVerify}
            onChange={(event) => onGuestNameVerify(event.target.value)}
          />
        </label>
        <p id={hintId} className="hint">
          {t('termReservation.guestNameVerifyHint')}
        </p>
      </div>
    </div>
  );
}

interface MatchesProps extends StayList {
  search: string;
  onChoose: (stay: CheckedInReservation) => void;
}

/**
 * Shows either one sentence or the list of buttons. The order of the checks matters: a failed load
 * also carries an empty array, so the error has to be looked at before the length, or a lost
 * connection would read as a house without guests.
 */
function Matches({ stays, error, search, onChoose }: MatchesProps) {
  const t = useTranslator();
  if (!stays) return <p className="hint">{t('termReservation.loading')}</p>;
  if (error !== undefined) {
    return (
      <p className="alert" role="alert">
        {t('termReservation.loadError', { error })}
      </p>
    );
  }
  if (stays.length === 0) return <p className="hint">{t('termReservation.emptyNoGuests')}</p>;

  // From here on the house has guests, so an empty result can only come from the search text.
  const matches = searchStays(stays, search);
  if (matches.length === 0) return <p className="hint">{t('termReservation.emptyNoMatch')}</p>;
  return (
    <ul className="room-list">
      {matches.map((stay) => (
        <li key={stay.id}>
          <button type="button" onClick={() => onChoose(stay)}>
            <b>{t('termReservation.roomLabel', { room: roomOf(stay) })}</b> · <bdi>{stay.guestName}</bdi>
            <StayDates stay={stay} />
          </button>
        </li>
      ))}
    </ul>
  );
}

function StayDates({ stay }: { stay: CheckedInReservation }) {
  return (
    <small className="room-dates hint">
      <bdi>{formatStayDates(stay)}</bdi>
    </small>
  );
}
