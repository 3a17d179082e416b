import { useEffect, useState } from 'react';
import { useTranslator } from '../../core/i18n/translator';
import { SignInError } from '../sign-in/SignInPage';
import { readVenueNames } from './ownerSignIn';
import type { Enrolment, OrganizationChoice } from './useEnrolment';

interface OrganizationChooserProps {
  organizations: readonly OrganizationChoice[];
  enrolment: Enrolment;
}

export function OrganizationChooser({ organizations, enrolment }: OrganizationChooserProps) {
  return (
    <>
      <p className="pos-login-muted">Organisation wählen</p>
      {organizations.map(({ slug, name }) => (
        <button
          key={slug}
          type="button"
          className="btn enrolment-choice"
          disabled={enrolment.isBusy}
          onClick={() => enrolment.submitOwnerSignIn(slug)}
        >
          <bdi>{name}</bdi>
        </button>
      ))}
      <SignInError text={enrolment.errorText} />
      <BackLink onClick={enrolment.stepBack} />
    </>
  );
}

export function VenueChooser({ venueIds, enrolment }: { venueIds: readonly string[]; enrolment: Enrolment }) {
  const t = useTranslator();
  const [names, setNames] = useState<Map<string, string>>();
  useEffect(() => void readVenueNames(venueIds).then(setNames), [venueIds]);

  return (
    <>
      <p className="pos-login-muted">{t('termLogin.venuePickerTitle')}</p>
      {venueIds.map((venueId) => (
        <button
          key={venueId}
          type="button"
          className="btn enrolment-choice"
          onClick={() => enrolment.chooseVenue(venueId)}
        >
          <bdi>{names?.get(venueId) ?? venueId}</bdi>
          {names?.has(venueId) && <small className="hint">{venueId}</small>}
        </button>
      ))}
      <BackLink onClick={enrolment.stepBack} />
    </>
  );
}

function BackLink({ onClick }: { onClick: () => void }) {
  return (
    <button type="button" className="link enrolment-back" onClick={onClick}>
      ← zurück
    </button>
  );
}
