/*
 * Renders the whole shell around a mocked module list and drives it through the stores, clicks and
 * the callback that the shell hands to onHardwareBack. The cases check which view the gate picks,
 * what the frame keeps while views change, and in which order the back button closes things. The
 * stores live outside React and outlast a test, so they are reset before each case. A case that
 * needs a certain module or back handler sets it first and calls start afterwards, because start
 * both fills the session and draws.
 */
import { act, fireEvent, screen, within } from '@testing-library/react';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { saveVenue } from '../core/device/device';
import { exitApp, onHardwareBack } from '../core/host/mobile';
import { setBackHandler } from '../core/navigation/backHandler';
import { useModuleStore } from '../core/navigation/moduleStore';
import { useRailStore } from '../core/navigation/railStore';
import type { SessionState } from '../core/session/sessionState';
import { useSessionStore } from '../core/session/sessionStore';
import { useLineStore } from '../modules/checkout/sale/lines/lineStore';
import { renderScreen } from '../testing/renderScreen';
import { AppShell } from './AppShell';

/**
 * Hoisted because vi.mock factories run before the imports, when an ordinary constant would not
 * exist yet. It is a mock function so that its draws can be counted.
 */
const CheckoutScreen = vi.hoisted(() => vi.fn(() => 'the checkout'));

// With spy the real functions still run and their calls are recorded, which lets pressHardwareBack
// fetch the registered handler.
vi.mock('../core/host/mobile', { spy: true });
// The order here, tables before checkout, differs from the order expected in the rail, so a test
// can tell the two apart. Only the kitchen needs a booked module.
vi.mock('./moduleList', () => ({
  moduleList: [
    { id: 'tische', i18nKey: 'tische', icon: '🪑', Component: () => 'the tables' },
    { id: 'kasse', i18nKey: 'kasse', icon: '🧾', Component: CheckoutScreen },
    { id: 'kds', i18nKey: 'kitchen', icon: '🍳', Component: () => 'the kitchen', requiresModule: 'restaurant-core' },
  ],
}));

/**
 * Has no modules, so the kitchen is not offered until a case books it.
 */
const WAITER: Partial<SessionState> = {
  venueId: 'v1',
  accessToken: 'token',
  area: 'restaurant',
  user: { id: 's1', email: '', name: 'Lena Hofmann' },
  role: 'WAITER',
};

/**
 * The session is merged into the initial state: a field that a case leaves out, such as the token
 * in start({ venueId: 'v1' }), keeps its initial value.
 */
function start(session = WAITER) {
  useSessionStore.setState(session);
  renderScreen(<AppShell />);
}

const rail = () => within(screen.getByRole('navigation'));
const content = () => screen.getByRole('main').textContent;
const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
/**
 * Calls the handler registered last, as the device would. Nothing happens if none was registered.
 */
const pressHardwareBack = () => act(() => vi.mocked(onHardwareBack).mock.lastCall?.[0]());

beforeEach(() => {
  vi.clearAllMocks();
  vi.stubGlobal('__BROWSER_MODE', true);
  // A request that never settles cannot change the screen in the middle of a case.
  vi.stubGlobal('fetch', () => new Promise(() => {}));
  // The second argument replaces the state instead of merging, so optional fields of the previous
  // case, such as user or modules, are gone as well.
  useSessionStore.setState(useSessionStore.getInitialState(), true);
  useModuleStore.setState(useModuleStore.getInitialState());
  useRailStore.setState(useRailStore.getInitialState());
  // The device knows a venue in every case. The first gate case depends on it: without a venue in
  // the session, enrolment must show all the same.
  saveVenue('v1');
});

describe('the gate', () => {
  // Venue and token count as missing when they hold only blanks, and the area matters only once
  // both are there.
  it.each<[string, Partial<SessionState>, string]>([
    ['a venue that only the device knows', { accessToken: 'token' }, 'Gerät einrichten'],
    ['a blank venue', { ...WAITER, venueId: '  ' }, 'Gerät einrichten'],
    ['a blank token', { ...WAITER, accessToken: ' ' }, 'Anmelden mit PIN'],
    ['hotel staff', { ...WAITER, area: 'hotel' }, 'Hotel-Bereich'],
    ['a waiter', WAITER, 'the checkout'],
  ])('with %s', (_, session, shown) => {
    start(session);
    expect(content()).toContain(shown);
  });
});

describe('the frame', () => {
  it('offers the booked modules, in the rail in its own order', () => {
    // The kitchen is active but not booked, so the launcher shows in its place. Booking it below
    // opens it without another choice, since the active id was kept.
    useModuleStore.setState({ activeModuleId: 'kds' });
    start();
    const inRail = () => [...document.querySelectorAll('[data-module]')].map((button) => button.textContent);
    expect(inRail()).toEqual(['Kasse', 'Tische']);
    expect(content()).toMatch(/^Modul wählen.*Tische.*Kasse/);

    act(() => useSessionStore.setState({ modules: ['restaurant-core'] }));
    expect(inRail()).toEqual(['Kasse', 'Tische', 'Küche']);
    expect(content()).toBe('the kitchen');
  });

  // textContent joins initials, name and role without gaps: "LH", "Lena Hofmann", "Kellner". ADMIN
  // appears as the bare code.
  it.each<[Partial<SessionState>, string]>([
    [{}, 'LHLena HofmannKellner'],
    [{ role: 'ADMIN' }, 'LHLena HofmannADMIN'],
    [{ user: undefined, role: undefined }, '–Nicht angemeldet'],
  ])('names the operator %j', (change, shown) => {
    start({ ...WAITER, ...change });
    expect(document.querySelector('.rail-operator')?.textContent).toBe(shown);
  });

  it('keeps the search text on the way back and in the launcher, and clears it in the rail', () => {
    start();
    fireEvent.change(screen.getByRole('searchbox'), { target: { value: ' pils' } });
    press('Zurück');
    // The pattern asks for more text after the name, which the launcher tile has and the rail
    // button, plainly "Tische", has not.
    press(/^Tische.+/);
    expect(content()).toBe('the tables');
    expect(screen.queryByRole('searchbox')).toBeNull();
    expect(useRailStore.getState().search).toBe(' pils');

    fireEvent.click(rail().getByRole('button', { name: 'Kasse' }));
    expect(screen.getByRole<HTMLInputElement>('searchbox').value).toBe('');
  });

  it('never redraws the module for its own sake', () => {
    start();
    fireEvent.change(screen.getByRole('searchbox'), { target: { value: 'pils' } });
    act(() => useLineStore.getState().setConsumptionType('TAKEAWAY'));
    for (const name of ['Menü einklappen', 'Bilder', 'Menü', 'Einstellungen']) press(name);
    // The mocked checkout reads no store, so a second call could only come from a parent that
    // draws it again.
    expect(CheckoutScreen).toHaveBeenCalledOnce();
  });
});

describe('the hardware back button', () => {
  it('closes the settings, then what the module has open, then the module, then the app', () => {
    // True means that the module used the press itself, false that it had nothing left to close.
    // The second press therefore stays in the checkout, the third leads to the launcher and the
    // fourth leaves the app.
    const moduleBack = vi.fn().mockReturnValueOnce(true).mockReturnValue(false);
    const unregister = setBackHandler(moduleBack);
    start();
    press('Einstellungen');
    expect(rail().getByRole('button', { current: 'page' }).title).toBe('Einstellungen');

    pressHardwareBack();
    expect(screen.queryByRole('dialog')).toBeNull();
    expect(moduleBack).not.toHaveBeenCalled();
    pressHardwareBack();
    expect(content()).toBe('the checkout');
    pressHardwareBack();
    expect(content()).toContain('Modul wählen');
    expect(exitApp).not.toHaveBeenCalled();
    pressHardwareBack();
    expect(exitApp).toHaveBeenCalledOnce();
    // One registration has to serve all four presses, although the state it acts on changed in
    // between.
    expect(onHardwareBack).toHaveBeenCalledOnce();
    unregister();
  });

  it('also works at the PIN login, where it leaves the module of the last operator', () => {
    start({ venueId: 'v1' });
    // No module is visible here, yet the press closes the active one, so the next sign-in lands in
    // the launcher and not in the checkout.
    pressHardwareBack();
    act(() => useSessionStore.setState(WAITER));
    expect(content()).toContain('Modul wählen');
  });
});
