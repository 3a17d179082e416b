/*
 * Takes the enrolment screen from the owner's login to a venue bound in the session store, with
 * the API mocked. The cases cover registering the terminal, accounts without a venue, naming
 * several venues, going back during a request and double taps. All of them enter through signIn;
 * what a case needs from the first login or the venue lookup must be mocked before that call.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import type { MeResponse } from '../../core/api/auth';
import { apiClient } from '../../core/api/client';
import { wait } from '../../core/polling';
import { useSessionStore } from '../../core/session/sessionStore';
import { groupAnalytics } from '../../core/telemetry/analytics';
import { renderScreen } from '../../testing/renderScreen';
import { EnrollmentScreen } from './EnrollmentScreen';

vi.mock('../../core/telemetry/analytics');

const organization = { id: 'o1', name: 'Linde', slug: 'linde' };

/**
 * Sets the usual login answer, fills in the form and sends it. A one-time login answer that a case
 * queued earlier is used up first, because spying again on the same method keeps the queue. The
 * async act lets the answers arrive before the case goes on.
 */
async function signIn(me: MeResponse | Error) {
  vi.spyOn(apiClient.auth, 'login').mockResolvedValue({ accessToken: 'owner', organization, modules: ['from-login'] });
  vi.spyOn(apiClient.auth, 'me').mockImplementation(async () => (me instanceof Error ? Promise.reject(me) : me));
  renderScreen(<EnrollmentScreen />);
  fireEvent.change(screen.getByLabelText('E-Mail'), { target: { value: 'petra@linde.example' } });
  fireEvent.change(screen.getByLabelText('Passwort'), { target: { value: 'secret' } });
  await act(async () => fireEvent.click(screen.getByRole('button', { name: 'Anmelden' })));
}

beforeEach(() => {
  useSessionStore.setState(useSessionStore.getInitialState(), true);
  // Registering the terminal is refused in every case, so each binding seen below happened in
  // spite of it.
  vi.spyOn(apiClient.terminals, 'create').mockRejectedValue(new Error('refused'));
});

// The mere presence of the global decides the type: an empty object already makes it an Android
// handheld. The name carries only the start of the device id, the registration all of it.
it.each([
  [undefined, 'POS Windows abcdef', 'POS_WINDOWS'],
  [{}, 'POS Android abcdef', 'HANDHELD_ANDROID'],
])('with the mobile shell %j registers as "%s", and is bound though that is refused', async (shell, name, type) => {
  vi.stubGlobal('Capacitor', shell);
  localStorage.setItem('pos.deviceId', 'abcdef-123');
  await signIn({ venueAccess: ['v1'] });

  const registration = { venueId: 'v1', name, type, deviceId: 'abcdef-123' };
  expect(apiClient.terminals.create).toHaveBeenCalledWith('owner', registration);
  expect(useSessionStore.getState()).toMatchObject({ venueId: 'v1', organization, modules: ['from-login'] });
  expect(groupAnalytics).toHaveBeenCalledWith('organization', 'o1', { name: 'linde' });
});

// A failed lookup, an answer without venues and a blank venue id all end in the same message, with
// nothing bound.
it.each([[new Error('away')], [{}], [{ venueAccess: [''] }]])('finds no venue in %o', async (me) => {
  await signIn(me);
  expect(screen.getByRole('alert').textContent).toContain('Dieses Konto hat keine Filiale.');
  expect(useSessionStore.getState().venueId).toBeUndefined();
});

it('names the venues together, and leaves one that does not answer under its id', async () => {
  // Lets the case decide when the second lookup fails, so that it can look at the screen while
  // only the first has answered.
  let giveUp = () => {};
  vi.spyOn(apiClient.auth, 'venueInfo')
    .mockResolvedValueOnce({ name: 'Altstadt' })
    .mockReturnValueOnce(
      new Promise((_, reject) => {
        giveUp = reject;
      }),
    );
  await signIn({ venueAccess: ['v1', 'v2'] });
  const choices = () => screen.getAllByRole('button', { name: /v\d/ }).map((button) => button.textContent);

  // The name of v1 has already arrived but is held back until v2 is settled too, so the buttons do
  // not change one by one.
  expect(choices()).toEqual(['v1', 'v2']);
  await act(async () => giveUp());
  expect(choices()).toEqual(['Altstadtv1', 'v2']);
});

it('binds nothing when the owner has gone back before the answer came', async () => {
  vi.useFakeTimers();
  const signedIn = { accessToken: 'owner', organization };
  vi.spyOn(apiClient.auth, 'login').mockResolvedValueOnce({
    requiresOrgSelection: true,
    organizations: [organization],
  });
  await signIn({ venueAccess: ['v1'] });
  // Outlasts the wait after the organisation list appears; otherwise the click on "Linde" would be
  // ignored.
  await act(() => vi.advanceTimersByTimeAsync(1000));
  // From here on a login takes five seconds, long enough to go back while it runs.
  vi.mocked(apiClient.auth.login).mockImplementation(() => wait(5000).then(() => signedIn));

  fireEvent.click(screen.getByRole('button', { name: 'Linde' }));
  fireEvent.click(screen.getByRole('button', { name: '← zurück' }));
  // The abandoned login must not leave the form busy.
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Anmelden' }).disabled).toBe(false);
  // Only now does the answer come, with a valid token, and it must bind nothing.
  await act(() => vi.advanceTimersByTimeAsync(5000));
  expect(useSessionStore.getState().venueId).toBeUndefined();
});

it('takes the second tap of a double tap for no choice', async () => {
  vi.useFakeTimers();
  // The delay counts from the previous tap, so the waits of successive calls add up.
  const tapAfter = async (ms: number, name: string) => {
    await act(() => vi.advanceTimersByTimeAsync(ms));
    await act(async () => fireEvent.click(screen.getByRole('button', { name })));
  };
  vi.spyOn(apiClient.auth, 'venueInfo').mockResolvedValue({});
  vi.spyOn(apiClient.auth, 'login').mockResolvedValueOnce({
    requiresOrgSelection: true,
    organizations: [organization],
  });
  await signIn({ venueAccess: ['v1', 'v2'] });

  // The list is 200 ms old, then 499, then 500: the first two taps are ignored and the third
  // counts. Had the tap on "zurück" worked, "Linde" would no longer be there to tap.
  await tapAfter(200, '← zurück');
  await tapAfter(299, 'Linde');
  expect(apiClient.auth.login).toHaveBeenCalledOnce();
  await tapAfter(1, 'Linde');

  // The venue list starts a wait of its own, with the same steps. Binding v2 shows that the tap on
  // v1 at 499 ms was ignored.
  await tapAfter(200, '← zurück');
  await tapAfter(299, 'v1');
  await tapAfter(1, 'v2');
  expect(useSessionStore.getState().venueId).toBe('v2');
});
