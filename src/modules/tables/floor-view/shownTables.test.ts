/*
 * Pins down the rules that turn a raw table into what an operator sees: its derived state, whose
 * table it is, which filter a role starts with, and which entries remain after a search. The cases
 * use plain data without rendering, and the time is passed in, so no clock is involved.
 */
import { expect, it } from 'vitest';
import type { FloorTable, OpenOrderSummary } from '../../../core/api/tables';
import { anOrder, aTable } from '../floor.fixture';
import { defaultTableFilter, isMyTable, shownTables } from './shownTables';
import { deriveTableState, type TableState } from './tableState';

/**
 * Fixed, so that the minutes seated can be expected as exact numbers.
 */
const nowMs = Date.parse('2025-03-05T18:30:59.000Z');

it.each<[string, Partial<OpenOrderSummary> | null, Partial<TableState>]>([
  ['no order', null, { ampel: 'reserved', openAmount: 0, seatedMinutes: null, servingStaffId: null }],
  ['an order without a status', {}, { ampel: 'occupied', openAmount: 12.5, seatedMinutes: 30 }],
  ['a ready order', { derivedStatus: 'READY' }, { ampel: 'occupied' }],
  ['a served order', { derivedStatus: 'SERVED' }, { ampel: 'bill' }],
  ['an order from the future', { createdAt: '2025-03-05T19:00:00.000Z' }, { seatedMinutes: 0 }],
  ['an unreadable time', { createdAt: 'soon' }, { seatedMinutes: null }],
  ['only an opener', { openedByStaffId: 'ben' }, { servingStaffId: 'ben' }],
  ['a waiter and an opener', { servingStaffId: 'eva', openedByStaffId: 'ben' }, { servingStaffId: 'eva' }],
])('a reserved table with %s', (_, order, state) => {
  // Every case is passed as reserved, which shows that an open order outranks a reservation. Null
  // stays null and means no order, while {} builds the fixture's order unchanged.
  expect(deriveTableState(aTable('T1', { openOrder: order && anOrder(order) }), true, nowMs)).toMatchObject(state);
});

it.each([
  ['waiter', 'mine'],
  ['SERVER', 'mine'],
  ['MANAGER', 'all'],
  [undefined, 'all'],
])('the role %s starts with %s', (role, filter) => {
  // The role is matched regardless of case, and an unknown operator role starts with all tables.
  expect(defaultTableFilter(role)).toBe(filter);
});

it.each<[string, Partial<FloorTable>, boolean]>([
  ['assigned to a team member', { assignedStaffIds: ['ben', 'david'] }, true],
  ['opened by me', { openOrder: anOrder({ openedByStaffId: 'anna', servingStaffId: 'ben' }) }, true],
  ['served by me', { openOrder: anOrder({ openedByStaffId: 'ben', servingStaffId: 'anna' }) }, true],
  ['of a colleague', { assignedStaffIds: ['ben'], openOrder: anOrder({ servingStaffId: 'ben' }) }, false],
  ['of nobody', { assignedStaffIds: [''] }, false],
])('a table %s', (_, particulars, isMine) => {
  expect(isMyTable(aTable('T1', particulars), 'anna', ['david', ''])).toBe(isMine);
  // Without a staff id there is nobody to compare with, so even a colleague's table counts as
  // mine.
  expect(isMyTable(aTable('T1', particulars), undefined, [])).toBe(true);
});

it('searches by name, and locks only an order that the operator may not cash', () => {
  const floor = {
    tables: [aTable('Bar t1', { openOrder: anOrder({ servingStaffId: 'ben' }) }), aTable('T2'), aTable('T10')],
    reservedTableIds: new Set<string>(),
    cashingMode: 'WAITER_ONLY' as const,
    teamMemberStaffIds: [],
    staff: [{ id: 'ben', name: 'Ben', role: 'WAITER' }],
  };
  // The search ignores outer spaces and case and matches part of a name: ' T1 ' finds 'Bar t1' and
  // 'T10' but not 'T2'.
  const seenBy = (role: string) => shownTables(floor, { staffId: 'anna', role, filter: 'all', search: ' T1 ', nowMs });
  // Anna is a waiter and the order is Ben's, so it is locked for her; T10 has no order that could
  // be locked.
  expect(seenBy('WAITER')).toMatchObject([
    { table: { name: 'Bar t1' }, waiterName: 'Ben', locked: true },
    { table: { name: 'T10' }, waiterName: undefined, locked: false },
  ]);
  // The same order is open to a manager, even though the cashing mode is WAITER_ONLY.
  expect(seenBy('MANAGER')).toMatchObject([{ locked: false }, { locked: false }]);
});
