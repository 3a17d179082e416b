import { useSessionStore } from '../core/session/sessionStore';
import { EnrollmentScreen } from './enrolment/EnrollmentScreen';
import { resolveEntryRoute } from './entryRoute';
import { OnScreenKeyboard } from './keyboard/OnScreenKeyboard';
import { PinLoginScreen } from './pin-login/PinLoginScreen';
import { HotelAreaScreen } from './sign-in/HotelAreaScreen';
import { Suite } from './suite/Suite';
import { useSuiteFrame } from './suite/useSuiteFrame';
import { MandatoryUpdateScreen } from './updates/MandatoryUpdateScreen';
import { useMandatoryUpdate } from './updates/useMandatoryUpdate';

/** The gate: decides which of its five views the device shows. */
export function AppShell() {
  // Held here and not in the suite: the back button works on every view, and a sign-out resets nothing of the frame.
  const frame = useSuiteFrame();
  const mandatoryUpdate = useMandatoryUpdate();
  const venueId = useSessionStore((session) => session.venueId);
  const token = useSessionStore((session) => session.accessToken ?? '');
  const area = useSessionStore((session) => session.area);
  const route = resolveEntryRoute(venueId, token);

  if (mandatoryUpdate) return <MandatoryUpdateScreen result={mandatoryUpdate} />;
  if (route === 'enroll') {
    return (
      <>
        <EnrollmentScreen />
        <OnScreenKeyboard />
      </>
    );
  }
  if (route === 'pin') return <PinLoginScreen />;
  if (area === 'hotel') return <HotelAreaScreen />;
  return <Suite frame={frame} token={token} />;
}
