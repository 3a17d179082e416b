import { act, fireEvent, screen } from '@testing-library/react';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import type { PinLoginResponse } from '../../core/api/auth';
import { apiClient } from '../../core/api/client';
import { ApiError } from '../../core/api/errors';
import { saveVenue } from '../../core/device/device';
import { startAutoClockIn } from '../../core/offline/autoClock';
import { useSessionStore } from '../../core/session/sessionStore';
import { identifyOperator, posEvents } from '../../core/telemetry/analytics';
import { renderScreen } from '../../testing/renderScreen';
import { PinLoginScreen } from './PinLoginScreen';

vi.mock('../../core/offline/autoClock');
vi.mock('../../core/telemetry/analytics');

const BOTH = ['restaurant-core', 'hotel-core'];
const ENROLLED = { venueId: 'v1', organization: { id: 'o1', name: 'Linde' } };
const LENA: PinLoginResponse = {
  accessToken: 'token',
  staff: { id: 's1', name: 'Lena' },
  organization: { id: 'o2' },
  role: 'WAITER',
};

/** Opens the screen; the restaurant's sign-in stays unanswered until the test answers it, the oldest first. */
async function open({ stored, booked }: { stored?: string[]; booked?: string[] | Error } = {}) {
  useSessionStore.setState({ ...useSessionStore.getInitialState(), ...ENROLLED, modules: stored }, true);
  vi.spyOn(apiClient.auth, 'venueModules').mockImplementation(async () => {
    if (booked instanceof Error) throw booked;
    return { modules: booked };
  });
  const waiting: ((outcome: PinLoginResponse | Error) => void)[] = [];
  const loginPin = vi.spyOn(apiClient.auth, 'loginPin').mockImplementation(
    () =>
      new Promise((resolve, reject) => {
        waiting.push((outcome) => (outcome instanceof Error ? reject(outcome) : resolve(outcome)));
      }),
  );
  await act(async () => renderScreen(<PinLoginScreen />));
  return { loginPin, answer: (outcome: PinLoginResponse | Error) => act(async () => waiting.shift()?.(outcome)) };
}

const type = (...keys: string[]) => keys.map((key) => fireEvent.keyDown(document.body, { key }));
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const dots = () => screen.queryByRole('img')?.textContent ?? 'area chooser';

beforeEach(() => {
  vi.clearAllMocks();
  saveVenue('v1', 'Linde');
});

it.each([
  [{ booked: ['hotel-core', 'spa'] }, '○○○○'],
  [{ booked: BOTH }, 'area chooser'],
  [{ stored: BOTH, booked: undefined }, '○○○○○○'],
  [{ stored: ['hotel-core'], booked: new Error('away') }, '○○○○'],
  [{ booked: new Error('away') }, '○○○○○○'],
])('the modules %j open on %s', async (modules, shown) => {
  await open(modules);
  expect(dots()).toBe(shown);
  expect(screen.queryByRole('alert')).toBeNull();
});

describe('entering', () => {
  it('sends four digits on demand, but neither three nor when Enter belongs to a key', async () => {
    const { loginPin } = await open();
    type(...'123', 'Enter');
    expect(screen.getByRole<HTMLButtonElement>('button', { name: 'PIN bestätigen' }).disabled).toBe(true);
    type('9', 'Backspace', 'x', '4');
    expect(fireEvent.keyDown(screen.getByRole('button', { name: '5' }), { key: 'Enter' })).toBe(true);
    expect(loginPin).not.toHaveBeenCalled();

    type('Enter');
    expect(loginPin.mock.calls).toEqual([['v1', '1234']]);
  });

  it('sends the sixth digit by itself, once, and takes no ninth', async () => {
    const { loginPin } = await open();
    type(...'123456789', 'Enter');
    expect(loginPin.mock.calls).toEqual([['v1', '123456']]);
    expect(screen.getByRole('img', { name: 'PIN-Eingabe, 8 von 6 Ziffern' }).textContent).toBe('●●●●●●');
  });

  it('keeps an error through "⌫" and drops it with the next digit', async () => {
    const { answer } = await open();
    type(...'123456');
    await answer(new ApiError('AUTH_LOCKED', 'Konto gesperrt', 403));
    press('⌫');
    expect([screen.getByRole('alert').textContent, dots()]).toEqual(['Konto gesperrt', '○○○○○○']);
    press('1');
    expect(screen.queryByRole('alert')).toBeNull();
  });

  it.each([
    [BOTH, 'area chooser'],
    [['restaurant-core'], '○○○○○○'],
  ])('with %j, Escape empties the PIN and then leaves %s', async (booked, shown) => {
    await open({ booked });
    if (booked === BOTH) press('Restaurant');
    type('1', 'Escape');
    expect(dots()).toBe('○○○○○○');
    type('Escape');
    expect(dots()).toBe(shown);
  });
});

describe('signing in', () => {
  it('takes the organisation and modules of a restaurant answer, and keeps the venue when it names none', async () => {
    const { answer } = await open({ stored: ['restaurant-core'] });
    type(...'123456');
    await answer(LENA);

    expect(useSessionStore.getState()).toMatchObject({
      accessToken: 'token',
      area: 'restaurant',
      venueId: 'v1',
      user: { id: 's1', email: '', name: 'Lena' },
      organization: { id: 'o2' },
      modules: [],
    });
    expect(startAutoClockIn).toHaveBeenCalledWith('v1', '123456', 'Lena');
    expect(identifyOperator).toHaveBeenCalledWith({ userId: 's1', role: 'WAITER', orgId: 'o2', venueId: 'v1' });
    expect(posEvents.pinLogin).toHaveBeenCalledWith({ venue_id: 'v1' });
  });

  it('keeps organisation and modules for hotel staff, and clocks nobody in', async () => {
    const hotelStaff = { id: 'h1', name: 'Ida', role: 'FRONT_DESK', venueId: 'v2' };
    vi.spyOn(apiClient.auth, 'loginHotelPin').mockResolvedValue({ accessToken: 'token', hotelStaff });
    await open({ stored: BOTH, booked: ['hotel-core'] });
    type(...'1234');
    await act(async () => {});

    expect(useSessionStore.getState()).toMatchObject({ ...ENROLLED, venueId: 'v2', modules: BOTH, area: 'hotel' });
    expect(identifyOperator).toHaveBeenCalledWith({ userId: 'h1', role: 'FRONT_DESK', orgId: 'o1', venueId: 'v2' });
    expect(startAutoClockIn).not.toHaveBeenCalled();
  });

  it('stays enrolled when a hotel answer names no venue', async () => {
    const hotelStaff = { id: 'h1', name: 'Ida', role: 'FRONT_DESK' };
    vi.spyOn(apiClient.auth, 'loginHotelPin').mockResolvedValue({ accessToken: 'token', hotelStaff });
    await open({ booked: ['hotel-core'] });
    type(...'1234');
    await act(async () => {});
    expect(useSessionStore.getState()).toMatchObject({ venueId: 'v1', area: 'hotel' });
  });

  const MANAGER = { ...LENA, accessToken: 'manager', role: 'MANAGER' };

  it.each<[string, () => void, PinLoginResponse | Error]>([
    ['"C"', () => press('C'), MANAGER],
    ['"⌫" to the last digit', () => type(...Array(6).fill('Backspace')), MANAGER],
    ['the way back to the areas', () => [press('← Bereich wählen'), press('Restaurant')], MANAGER],
    ['a visit to the time clock', () => [press('🕒 Zeiterfassung'), press('← zurück')], MANAGER],
    ['Escape', () => type('Escape'), new ApiError('AUTH_INVALID_PIN', '', 401)],
  ])('%s abandons the attempt: its late answer is not the next PIN’s', async (_, clear, lateAnswer) => {
    const { loginPin, answer } = await open({ booked: BOTH });
    press('Restaurant');
    type(...'888888');
    clear();
    type(...'123456');
    await answer(lateAnswer);
    expect(useSessionStore.getState().accessToken).toBeUndefined();
    expect([screen.queryByRole('alert'), dots()]).toEqual([null, '●●●●●●']);

    type('Enter');
    expect(loginPin).toHaveBeenCalledTimes(2);
    await answer(LENA);
    expect(useSessionStore.getState().accessToken).toBe('token');
    expect(startAutoClockIn).toHaveBeenCalledExactlyOnceWith('v1', '123456', 'Lena');
  });

  it('does not enrol a device again that was signed out while the PIN was on its way', async () => {
    const { answer } = await open();
    type(...'123456');
    press('Organisation / Gerät abmelden');
    press('Ja, abmelden');
    await answer(LENA);
    expect(useSessionStore.getState()).toMatchObject({ venueId: undefined, accessToken: undefined });
  });
});
