import './PinLoginScreen.css';
import { useState } from 'react';
import { getVenueId } from '../../core/device/device';
import { useTranslator } from '../../core/i18n/translator';
import { useWayBack } from '../../core/navigation/backHandler';
import { LoginMark } from '../brand/SuiteBrand';
import { lateScreen, moduleScreens } from '../lateScreen';
import { SignInError, SignInPage } from '../sign-in/SignInPage';
import { DeviceSignOut } from './DeviceSignOut';
import { PinPad } from './PinPad';
import type { PinArea } from './pinRules';
import { usePinLogin } from './usePinLogin';
import { VenueBindingScreen } from './VenueBindingScreen';

type PinLoginView = 'login' | 'deviceLogout' | 'timeclock';

const TimeClockEntryScreen = lateScreen((screens) => screens.TimeClockEntryScreen);

/** Signs in against the venue that the device itself knows, never against any other. */
export function PinLoginScreen() {
  const [venueId] = useState(getVenueId);
  return venueId ? <VenueLogin venueId={venueId} /> : <VenueBindingScreen />;
}

function VenueLogin({ venueId }: { venueId: string }) {
  const t = useTranslator();
  const login = usePinLogin(venueId);
  const [view, setView] = useState<PinLoginView>('login');

  function openTimeClock() {
    login.giveUpSignIn();
    setView('timeclock');
  }

  if (view === 'timeclock') return <TimeClockView onBack={() => setView('login')} />;

  const isSigningOut = view === 'deviceLogout';
  return (
    <SignInPage className={login.area ? 'pin-login with-pad' : 'pin-login'}>
      {isSigningOut ? (
        <DeviceSignOut />
      ) : (
        <header className="pin-head">
          <LoginMark size={64} />
          <h1>{t('termPinLogin.title')}</h1>
        </header>
      )}
      {!login.area && <AreaChooser onChoose={login.chooseArea} />}
      <SignInError text={login.errorText} />
      {login.area && <PinPad login={login} />}
      {login.area === 'personal' && (
        <button type="button" className="link pin-clock" onClick={openTimeClock}>
          🕒 {t('termPinLogin.timeClockEntry')}
        </button>
      )}
      <div className="pin-exit pos-login-foot">
        {/* One button for both: whoever goes on tapping takes the question back, or at least never says yes. */}
        <button type="button" className="link" onClick={() => setView(isSigningOut ? 'login' : 'deviceLogout')}>
          {t(isSigningOut ? 'termPinLogin.deviceLogoutCancel' : 'termPinLogin.deviceLogout')}
        </button>
      </div>
    </SignInPage>
  );
}

/** The way back is there also while the modules have not arrived. */
function TimeClockView({ onBack }: { onBack: () => void }) {
  const t = useTranslator();
  const hasArrived = Boolean(moduleScreens.useArrival().value);
  // Once it has arrived, the time clock leads back itself.
  useWayBack(hasArrived ? undefined : onBack);

  const screen = <TimeClockEntryScreen onBack={onBack} />;
  if (hasArrived) return screen;

  return (
    <SignInPage>
      {screen}
      <button type="button" className="btn" onClick={onBack}>
        {t('timeclockScreen.back')}
      </button>
    </SignInPage>
  );
}

function AreaChooser({ onChoose }: { onChoose: (area: PinArea) => void }) {
  const t = useTranslator();

  return (
    <div className="pin-areas" role="group" aria-label={t('termPinLogin.chooseArea')}>
      <p className="pos-login-muted">{t('termPinLogin.chooseArea')}</p>
      <button type="button" className="btn" onClick={() => onChoose('personal')}>
        {t('termPinLogin.areaRestaurant')}
      </button>
      <button type="button" className="btn" onClick={() => onChoose('hotel')}>
        {t('termPinLogin.areaHotel')}
      </button>
    </div>
  );
}
