import { useEffect, useState } from 'react';
import { useTranslator } from '../../core/i18n/translator';
import { useDoubleTapGuard } from '../../ui/useDoubleTapGuard';
import { SignInError } from '../sign-in/SignInPage';
import { takeFocus } from '../sign-in/takeFocus';
import { readVenueNames } from './ownerSignIn';
import type { Enrolment, OrganizationChoice } from './useEnrolment';

interface OrganizationChooserProps {
  organizations: readonly OrganizationChoice[];
  enrolment: Enrolment;
}

export function OrganizationChooser({ organizations, enrolment }: OrganizationChooserProps) {
  const guard = useDoubleTapGuard();

  return (
    <>
      <Question>Organisation wählen</Question>
      {organizations.map(({ slug, name }) => (
        <button
          key={slug}
          type="button"
          className="btn enrolment-choice"
          disabled={enrolment.isBusy}
          onClick={guard(() => enrolment.submitOwnerSignIn(slug))}
        >
          <bdi>{name}</bdi>
        </button>
      ))}
      <SignInError text={enrolment.errorText} />
      <BackLink onClick={guard(enrolment.stepBack)} />
    </>
  );
}

export function VenueChooser({ venueIds, enrolment }: { venueIds: readonly string[]; enrolment: Enrolment }) {
  const t = useTranslator();
  const guard = useDoubleTapGuard();
  const [names, setNames] = useState<Map<string, string>>();
  useEffect(() => void readVenueNames(venueIds).then(setNames), [venueIds]);

  return (
    <>
      <Question>{t('termLogin.venuePickerTitle')}</Question>
      {venueIds.map((venueId) => (
        <button
          key={venueId}
          type="button"
          className="btn enrolment-choice"
          onClick={guard(() => enrolment.chooseVenue(venueId))}
        >
          <bdi>{names?.get(venueId) ?? venueId}</bdi>
          {names?.has(venueId) && <small className="hint">{venueId}</small>}
        </button>
      ))}
      <BackLink onClick={guard(enrolment.stepBack)} />
    </>
  );
}

function Question({ children }: { children: string }) {
  return (
    <p ref={takeFocus} className="enrolment-question pos-login-muted" tabIndex={-1}>
      {children}
    </p>
  );
}

function BackLink({ onClick }: { onClick: () => void }) {
  return (
    <button type="button" className="link enrolment-back" onClick={onClick}>
      <bdi>← zurück</bdi>
    </button>
  );
}
