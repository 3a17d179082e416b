/*
 * Runs the hook against a stubbed server, a stubbed shell cache and fake timers. Each test fills
 * `answers` and `cached`, opens the hook, lets poll intervals pass and compares what the hook
 * returns. Both stores are rebuilt before each test, and tests swap entries in `answers` midway to
 * let the server change, fail or come back.
 */
import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { LocaleProvider } from '../../../core/i18n/LocaleProvider';
import { stubFetch } from '../../../testing/stubFetch';
import { anOrder, aPlan, aTable } from '../floor.fixture';
import { FLOOR_PLAN_POLL_MS } from './pollFloor';
import { useFloorPlanData } from './useFloorPlanData';

const AREAS = [
  { id: 'terrace', name: 'Terrasse', isDefault: false, tableCount: 1 },
  { id: 'room', name: 'Gastraum', isDefault: true, tableCount: 1 },
];
const ROOM = aPlan([aTable('T1', { openOrder: anOrder() })], {
  cashingRuleMode: 'WAITER_ONLY',
  teamMemberStaffIds: ['a'],
});
const NO_SERVER = 'Keine Verbindung zum Server. Netz oder Serveradresse prüfen.';
const TERRACE = aPlan([aTable('T11')]);

/** By the last part of the path and the area; what is not listed finds no server. */
let answers: Record<string, unknown>;
/**
 * Stands in for the plan cache of the desktop shell, so tests can both seed it and look at what
 * was written.
 */
let cached: Map<string, unknown>;

beforeEach(() => {
  vi.useFakeTimers();
  answers = {
    'floor-plans': AREAS,
    'floor-plan': ROOM,
    'floor-plan room': ROOM,
    'floor-plan terrace': TERRACE,
    'status room': [{ tableId: 'T1', status: 'reserved' }],
  };
  stubFetch(async ({ url }) => {
    const { pathname, searchParams } = new URL(url);
    // A path ending in floor-plan with floorPlanId=room becomes 'floor-plan room'; without an area
    // the key is just 'floor-plan'.
    const key = [pathname.split('/').at(-1), ...searchParams.getAll('floorPlanId')].join(' ');
    if (!(key in answers)) throw new TypeError('Failed to fetch');
    // The await lets an entry be a promise, which is how a test delays a single answer.
    return Response.json(await answers[key]);
  });
  cached = new Map();
  vi.stubGlobal('velmora', {
    cache: {
      putFloorPlan: async (key: string, plan: unknown) => cached.set(key, plan),
      getFloorPlan: async (key: string) => cached.get(key),
    },
  });
});

/**
 * State set during the first act is rendered as it ends, and only then do the effects start a new
 * loop; the second act lets the requests of that loop finish.
 */
async function pass(ms = 0) {
  await act(() => vi.advanceTimersByTimeAsync(ms));
  // The list of areas restarts the loop.
  await act(() => vi.advanceTimersByTimeAsync(0));
}

async function open(staffId = 'anna') {
  const { result } = renderHook(() => useFloorPlanData('token', 'v', staffId), { wrapper: LocaleProvider });
  await pass();
  return result;
}

it('opens the default area, and caches each area under its own key', async () => {
  const floor = await open();
  expect(floor.current).toMatchObject({ activeAreaId: 'room', tables: ROOM.tables, loading: false });
  expect([...floor.current.reservedTableIds]).toEqual(['T1']);

  // No timers run between the pick and the next check, so the emptied floor can be seen before the
  // answer comes.
  act(() => floor.current.setActiveAreaId('terrace'));
  expect(floor.current).toMatchObject({ tables: [], loading: true });
  await pass();
  expect(floor.current).toMatchObject({ tables: TERRACE.tables, cashingMode: 'OPEN', teamMemberStaffIds: [] });
  expect(floor.current.reservedTableIds.size).toBe(0);
  // The room is the default area, so its plan is also kept under 'v:default'; the terrace gets its
  // own key alone.
  expect(Object.fromEntries(cached)).toEqual({
    'v:default': { ...ROOM, operatorStaffId: 'anna' },
    'v:room': { ...ROOM, operatorStaffId: 'anna' },
    'v:terrace': { ...TERRACE, operatorStaffId: 'anna' },
  });
});

it('keeps every value through a poll that changes nothing or fails, and follows one that does', async () => {
  const floor = await open();
  // A copy of the references, since the loop below checks identity and not equal content.
  const before = { ...floor.current };
  // The first answer differs only in who opened the order, which the table comparison does not
  // look at; null is refused as a plan and counts as a failed poll.
  for (const answer of [{ ...ROOM, tables: [aTable('T1', { openOrder: anOrder({ openedByStaffId: 'b' }) })] }, null]) {
    answers['floor-plan room'] = answer;
    await pass(FLOOR_PLAN_POLL_MS);
    for (const [name, value] of Object.entries(floor.current)) expect(value, name).toBe(Reflect.get(before, name));
  }

  // The total is one of the compared order fields, so this plan replaces the shown tables.
  answers['floor-plan room'] = aPlan([aTable('T1', { openOrder: anOrder({ totalGross: 20 }) })]);
  await pass(FLOOR_PLAN_POLL_MS);
  expect(floor.current.tables[0]?.openOrder?.totalGross).toBe(20);
});

it('asks for areas and names until it has them, and then no more', async () => {
  const staff = [{ id: 'ben', name: 'Ben' }];
  // With no list of areas the plan is asked for without an area, and activeAreaId stays null.
  answers = { 'floor-plan': ROOM };
  const floor = await open();
  await pass(FLOOR_PLAN_POLL_MS);
  expect(floor.current).toMatchObject({ tables: ROOM.tables, areas: [], activeAreaId: null, staff: [] });

  // The first round delivers both lists, and the null among the staff has to be dropped. The
  // second offers empty lists, which would replace the loaded ones if the hook still asked.
  for (const later of [
    { 'floor-plans': AREAS, staff: [null, ...staff] },
    { 'floor-plans': [], staff: [] },
  ]) {
    answers = { ...later, 'floor-plan room': ROOM };
    await pass(FLOOR_PLAN_POLL_MS);
    expect(floor.current).toMatchObject({ tables: ROOM.tables, areas: AREAS, activeAreaId: 'room', staff });
  }
});

it('drops the late answer of an area that was left', async () => {
  const floor = await open();
  // The answer comes after 3000 ms, well before the room is polled again at 8000, so only the
  // terrace could alter the floor in that time.
  answers['floor-plan terrace'] = new Promise((answer) => setTimeout(answer, 3000, TERRACE));
  act(() => floor.current.setActiveAreaId('terrace'));
  act(() => floor.current.setActiveAreaId('room'));
  await pass(3000);
  expect(floor.current.tables).toEqual(ROOM.tables);
  expect(cached.has('v:terrace')).toBe(false);
});

it.each([
  ['anna', ['a']],
  ['ben', []],
])('without a server shows the plan cached by anna to %s with the team %j', async (staffId, teamMemberStaffIds) => {
  // The team goes only to the operator stored with the plan: anna gets ['a'], ben an empty list.
  cached.set('v:default', { ...ROOM, operatorStaffId: 'anna' });
  answers = {};
  const floor = await open(staffId);
  expect(floor.current).toMatchObject({ tables: ROOM.tables, fromCache: true, error: null, teamMemberStaffIds });
  // A plan read from the cache is not written back; otherwise ben would now stand as its operator.
  expect(cached.get('v:default')).toMatchObject({ operatorStaffId: 'anna' });

  answers = { 'floor-plan': TERRACE };
  await pass(FLOOR_PLAN_POLL_MS);
  expect(floor.current).toMatchObject({ tables: TERRACE.tables, fromCache: false });
});

// Each row is spread into arguments, so [[null]] passes the list [null]. The same bad value
// answers every request and also lies in the cache, which leaves the error as the only outcome.
it.each([
  [null],
  [{ tables: 'none' }],
  [[null]],
  [{ ...ROOM, tables: [null] }],
  [{ ...ROOM, tables: [{ ...aTable('T1'), name: 1 }] }],
  [{ ...ROOM, teamMemberStaffIds: 7 }],
])('takes %j for a failure, from the server and from the cache', async (answer) => {
  answers = { 'floor-plans': answer, 'floor-plan': answer, status: answer, staff: answer };
  cached.set('v:default', answer);
  const floor = await open();
  expect(floor.current).toMatchObject({ tables: [], areas: [], staff: [], loading: false, error: NO_SERVER });
});
