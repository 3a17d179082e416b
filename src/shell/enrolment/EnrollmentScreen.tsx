import './EnrollmentScreen.css';
import { LoginMark, WordMark } from '../brand/SuiteBrand';
import { PairingPanel } from '../pairing/PairingPanel';
import { ServerAddressPanel } from '../server-address/ServerAddressPanel';
import { SignInPage } from '../sign-in/SignInPage';
import { Credentials } from './Credentials';
import { OrganizationChooser, VenueChooser } from './choosers';
import { type Enrolment, useEnrolment } from './useEnrolment';

export function EnrollmentScreen() {
  const enrolment = useEnrolment();

  return (
    <SignInPage>
      <form
        className="enrolment"
        autoComplete="off"
        noValidate
        onSubmit={(event) => {
          event.preventDefault();
          if (enrolment.canSubmit) void enrolment.submitOwnerSignIn();
        }}
      >
        <header className="enrolment-brand">
          <LoginMark size={84} />
          <h1>
            <WordMark />
          </h1>
        </header>
        <EnrolmentStep enrolment={enrolment} />
      </form>
      <div className="enrolment-panels">
        <PairingPanel />
        <ServerAddressPanel />
      </div>
    </SignInPage>
  );
}

function EnrolmentStep({ enrolment }: { enrolment: Enrolment }) {
  const { pendingSignIn, organizations } = enrolment;
  if (pendingSignIn) return <VenueChooser venueIds={pendingSignIn.venueAccess} enrolment={enrolment} />;
  if (organizations) return <OrganizationChooser organizations={organizations} enrolment={enrolment} />;
  return <Credentials enrolment={enrolment} />;
}
