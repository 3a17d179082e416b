import { useState } from 'react';
import { apiClient } from '../../core/api/client';
import { describeFailure } from '../../core/i18n/describeFailure';
import { useTranslator } from '../../core/i18n/translator';
import { useOneAtATime } from '../../ui/useOneAtATime';
import { bindDeviceToVenue, type OwnerSignIn, readOwnerSignIn } from './ownerSignIn';

export type Enrolment = ReturnType<typeof useEnrolment>;

export interface OrganizationChoice {
  slug: string;
  name: string;
}

/** From the owner's credentials, over the choice of organisation and venue where there is one, to a bound device. */
export function useEnrolment() {
  const t = useTranslator();
  const [email, setEmail] = useState('');
  const [password, setPassword] = useState('');
  const [organizations, setOrganizations] = useState<OrganizationChoice[]>();
  const [pendingSignIn, setPendingSignIn] = useState<OwnerSignIn>();
  const [errorText, setErrorText] = useState<string>();
  const { busy: isBusy, run, abandon } = useOneAtATime();

  const submitOwnerSignIn = (organizationSlug?: string) =>
    run(async (attempt) => {
      setErrorText(undefined);
      try {
        const answer = await apiClient.auth.login(email, password, organizationSlug);
        attempt.throwIfAborted();
        if (answer.requiresOrgSelection) setOrganizations(answer.organizations);
        else finishOwnerSignIn(await readOwnerSignIn(answer, attempt));
      } catch (failure) {
        if (!attempt.aborted) setErrorText(describeFailure(failure, t));
      }
    });

  function finishOwnerSignIn(signIn: OwnerSignIn) {
    const [firstVenueId, ...others] = signIn.venueAccess;
    if (others.length > 0) setPendingSignIn(signIn);
    else if (firstVenueId) bindDeviceToVenue(signIn, firstVenueId);
    else setErrorText(t('termLogin.noVenueForAccount'));
  }

  return {
    email,
    setEmail,
    password,
    setPassword,
    organizations,
    pendingSignIn,
    errorText,
    isBusy,
    canSubmit: email !== '' && password !== '' && !isBusy,
    submitOwnerSignIn,
    chooseVenue(venueId: string) {
      if (pendingSignIn) bindDeviceToVenue(pendingSignIn, venueId);
      setPendingSignIn(undefined);
    },
    stepBack() {
      abandon();
      if (pendingSignIn) setPendingSignIn(undefined);
      else setOrganizations(undefined);
      setErrorText(undefined);
    },
  };
}
