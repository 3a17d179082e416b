/*
 * Drives the update card through its buttons and checks the German texts it shows. Tests of the
 * desktop path put a fake updater into the global `velmora` and push events through `emit`. Tests
 * of the manifest path replace `fetch` instead and need `velmora` to be absent, because the hook
 * prefers an updater to the manifest.
 */
import { act, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import type { DesktopUpdater, UpdaterEvent } from '../../core/host/bridge';
import { renderScreen } from '../../testing/renderScreen';
import { stubFetch } from '../../testing/stubFetch';
import { UpdateCard } from './UpdateCard';

/**
 * The async `act` also lets promises run on that are already settled, so the card has redrawn
 * before the next line looks at it.
 */
const press = (name: string) => act(async () => screen.getByRole('button', { name }).click());

/**
 * `change` replaces single answers of an updater that finds version 2.0.0. `listeners` is handed
 * out so that a test can see whether the card has unsubscribed.
 */
function renderWithUpdater(change: Partial<DesktopUpdater> = {}) {
  const listeners = new Set<(event: UpdaterEvent) => void>();
  const updater: DesktopUpdater = {
    check: async () => ({ status: 'available', version: '2.0.0' }),
    download: async () => ({ ok: true }),
    install: async () => undefined,
    onEvent(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    ...change,
  };
  vi.stubGlobal('velmora', { updater });
  const emit = (event: UpdaterEvent) =>
    act(() => {
      for (const listener of listeners) listener(event);
    });
  return { ...renderScreen(<UpdateCard />), emit, listeners };
}

// The text depends on how the step fails: an error's own message is shown as it is, a failure
// without one gives the general text, and a download that does not answer `ok: true` gives the
// refusal text with a dash.
it.each<[string, Partial<DesktopUpdater>, string]>([
  ['a check that breaks', { check: () => Promise.reject(new Error('offline')) }, 'offline'],
  ['a check that breaks without a word', { check: () => Promise.reject('?') }, 'Unbekannter Fehler'],
  ['a strange status', { check: async () => ({ status: 'disabled' }) }, 'Unbekannter Fehler'],
  ['a download that breaks', { download: () => Promise.reject(new Error('disk')) }, 'disk'],
  ['a download without an answer', { download: async () => undefined }, 'Installation fehlgeschlagen: —'],
])('explains %s', async (_, change, message) => {
  renderWithUpdater(change);
  await press('Auf Updates prüfen');
  expect(screen.getByRole('alert').textContent).toBe(message);
});

// Only a rejection or `ok: false` counts as a failure here. An `install` that answers nothing
// leaves no alert, hence the expected `undefined`.
it.each<[string, DesktopUpdater['install'], string | undefined]>([
  ['is refused', async () => ({ ok: false }), 'Installation fehlgeschlagen: —'],
  ['breaks', () => Promise.reject(new Error('locked')), 'locked'],
  ['says nothing', async () => undefined, undefined],
])('an installation that %s', async (_, install, message) => {
  const { emit } = renderWithUpdater({ install });
  await press('Auf Updates prüfen');
  // The download's own answer leaves the card in `downloading`; this event brings up the button
  // for the restart.
  emit({ type: 'downloaded', version: '2.0.0' });
  await press('Neu starten & installieren');
  expect(screen.queryByRole('alert')?.textContent).toBe(message);
});

it('follows the updater’s events only while it waits for them', async () => {
  const { container, emit, listeners, unmount } = renderWithUpdater({ check: () => new Promise(() => {}) });
  await press('Auf Updates prüfen');
  // Progress counts only in `downloading`. The check never settles, so the card is still in
  // `checking` and the 40 percent change nothing.
  emit({ type: 'progress', percent: 40 });
  expect(container.textContent).toBe('Wird geprüft…');

  emit({ type: 'downloaded', version: '2.0.1' });
  expect(container.textContent).toContain('Update 2.0.1 heruntergeladen');

  await press('Später');
  // Putting the update off went back to `idle`, where updater events are dropped.
  emit({ type: 'error', message: 'late' });
  emit({ type: 'downloaded', version: '2.0.1' });
  expect(container.textContent).toBe('Auf Updates prüfen');

  unmount();
  expect(listeners.size).toBe(0);
});

it('offers no way to put off a mandatory update, and nothing to open without a package', async () => {
  vi.stubGlobal('__POS_VERSION', '1.0.0');
  vi.stubGlobal('fetch', async () => Response.json({ version: '2.1.0', min: '2.0.0' }));
  renderScreen(<UpdateCard />);
  await press('Auf Updates prüfen');
  await screen.findByText('Update verfügbar: Version 2.1.0');
  // The manifest names no package, so `installApk` returns before it changes the state, and the
  // same view stays.
  await press('Installieren');

  expect(screen.getByRole('alert').textContent).toMatch(/^Pflicht-Update/);
  expect(screen.getAllByRole('button').map((button) => button.textContent)).toEqual(['Installieren']);
});

const NO_CONNECTION = 'Keine Verbindung zum Server. Netz oder Serveradresse prüfen.';

// `{}` is a readable manifest that names no version, so it counts as up to date, while `null` is
// no record and counts as unreadable.
it.each([
  ['cannot be reached', () => Promise.reject(new TypeError('Failed to fetch')), NO_CONNECTION],
  ['is answered 503', async () => Response.json({ version: '9' }, { status: 503 }), NO_CONNECTION],
  ['is no JSON', async () => new Response('<html>'), NO_CONNECTION],
  ['is null', async () => Response.json(null), NO_CONNECTION],
  ['never comes', () => new Promise<Response>(() => {}), NO_CONNECTION],
  ['names no version', async () => Response.json({}), 'App ist aktuell'],
])('tells of a manifest that %s', async (_, answer, text) => {
  vi.useFakeTimers();
  stubFetch(answer);
  const { container } = renderScreen(<UpdateCard />);
  await press('Auf Updates prüfen');
  // Reaches the time limit of the manifest request, without which the answer that never comes
  // would leave the card checking.
  await act(() => vi.advanceTimersByTimeAsync(30_000));
  expect(container.textContent).toContain(text);
});
