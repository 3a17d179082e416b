import { act, fireEvent, screen, within } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import type { PendingOrder, SyncStatus } from '../../core/session/sessionState';
import { useSessionStore } from '../../core/session/sessionStore';
import { renderScreen } from '../../testing/renderScreen';
import { SyncStatusChip } from './SyncStatusChip';

const queued = (id: string): PendingOrder => ({ clientGeneratedId: id, status: 'queued', retries: 0, createdAt: 1 });
const failed = (id: string): PendingOrder => ({ ...queued(id), status: 'failed', retries: 5, lastError: 'HTTP 500' });

const chip = () => screen.getByTitle('Sync-Status — Klick für Details');
const textsOf = (role: string) => screen.queryAllByRole(role).map((element) => element.textContent);
const press = (button?: HTMLElement) => act(async () => button?.click());
const listButtons = () => within(screen.getByRole('list')).getAllByRole<HTMLButtonElement>('button');

beforeEach(() => void vi.useFakeTimers());

function openPanel(pendingOrders: PendingOrder[], syncStatus = 'connecting') {
  useSessionStore.setState({ pendingOrders, syncStatus: syncStatus as SyncStatus });
  renderScreen(<SyncStatusChip />);
  vi.advanceTimersByTime(500);
  fireEvent.click(chip());
}

it.each([
  ['connecting', '⏳ Verbinde…'],
  ['connected', '● Online'],
  ['reconnecting', '◐ Sync läuft'],
  ['offline', '● Offline'],
  ['auth_error', '⚠ Auth-Fehler'],
  ['paused', 'paused'],
])('labels the status %s on the chip and shows it raw in the panel', (status, label) => {
  openPanel([], status);
  expect([chip().textContent, chip().className]).toEqual([label, `pos-sync-chip ${status}`]);
  expect(textsOf('definition')).toEqual([status, '0', '0']);
  expect(screen.queryByRole('list')).toBeNull();
});

it('counts every sale, lists ten, and offers no retry without an outbox', () => {
  openPanel([
    failed('kasse_1700000000000_k3x9ab'),
    ...Array.from({ length: 11 }, (_, index) => queued(`queued-${index}`)),
  ]);
  expect(chip().textContent).toBe('⏳ Verbinde… · 12 wartend');
  expect(textsOf('definition')).toEqual(['connecting', '12', '1']);
  expect(textsOf('listitem')).toHaveLength(10);
  expect(textsOf('paragraph').slice(0, 2)).toEqual(['…0_k3x9ab failed (retry 5) — HTTP 500', '…queued-0 queued']);
  expect(within(screen.getByRole('list')).getByRole('button').textContent).toBe('Verwerfen');
});

it('holds a sale’s buttons while its action runs, and shows a failure until the next action', async () => {
  let refuse = (_failure: Error) => {};
  const retry = () => new Promise((_resolve, reject) => (refuse = reject));
  vi.stubGlobal('velmora', { outbox: { retry } });
  openPanel([failed('a'), failed('b')]);

  await press(listButtons()[0]);
  expect(listButtons().map((button) => button.disabled)).toEqual([true, true, false, false]);
  await act(async () => refuse(new Error('locked')));
  expect(listButtons().some((button) => button.disabled)).toBe(false);

  await press(screen.getByRole('button', { name: 'Schließen' }));
  expect(screen.queryByRole('dialog')).toBeNull();
  await press(chip());
  expect(textsOf('alert')).toEqual(['Aktion fehlgeschlagen: locked']);

  await press(listButtons()[1]);
  expect(textsOf('alert')).toEqual([]);
  expect(textsOf('code')).toEqual(['…b']);
});

it('discards only the sale that was meant, not the next one, which moves up under the finger', async () => {
  openPanel([failed('a'), failed('b')]);
  await press(listButtons()[0]);
  vi.advanceTimersByTime(499);
  await press(listButtons()[0]);
  expect(textsOf('code')).toEqual(['…b']);
  vi.advanceTimersByTime(500);
  await press(listButtons()[0]);
  expect(textsOf('code')).toEqual([]);
});
