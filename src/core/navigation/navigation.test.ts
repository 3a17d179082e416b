import { expect, it, vi } from 'vitest';
import { useSessionStore } from '../session/sessionStore';
import { runBackHandler, setBackHandler } from './backHandler';
import { useModuleStore } from './moduleStore';
import { useRailStore } from './railStore';

it('opens a module together with its table, which is taken once', () => {
  const handoff = { tableId: 't1', tableName: 'Window', openOrderId: null };
  const { setActiveModuleId, openModuleWith, takeHandoff } = useModuleStore.getState();
  setActiveModuleId('tische');
  const seen: unknown[] = [];
  useModuleStore.subscribe((state) => seen.push([state.activeModuleId, state.handoff]));

  openModuleWith('kasse', handoff);
  expect([takeHandoff(), takeHandoff()]).toEqual([handoff, null]);
  expect(seen).toEqual([
    ['kasse', handoff],
    ['kasse', null],
  ]);
});

it('does not let a closing screen remove the back handler of the next', () => {
  const removeFirst = setBackHandler(() => false);
  const removeSecond = setBackHandler(() => true);
  removeFirst();
  expect(runBackHandler()).toBe(true);
  removeSecond();
  expect(runBackHandler()).toBe(false);
});

it('counts a back handler that throws as not having consumed the action', () => {
  setBackHandler(() => {
    throw new Error('broken');
  });
  expect(runBackHandler()).toBe(false);
});

it('keeps the rail collapsed through a restart, but not the search', async () => {
  const start = async () => {
    vi.resetModules();
    return (await import('./railStore')).useRailStore.getState();
  };
  localStorage.setItem('pos-terminal-rail-collapsed', 'TRUE');
  const before = await start();
  expect(before.railCollapsed).toBe(false);
  before.toggleRail();
  before.setSearch('pizza');
  expect(await start()).toMatchObject({ railCollapsed: true, search: '' });
});

it('does not leave the search to the next operator', () => {
  useSessionStore.getState().setAuth({ accessToken: 'token' });
  useRailStore.getState().setSearch('pizza');
  useSessionStore.getState().logoutOperator();
  expect(useRailStore.getState().search).toBe('');
});
