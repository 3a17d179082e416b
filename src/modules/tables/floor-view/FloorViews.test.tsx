/*
 * Renders the plan and the list to check how often tiles are drawn and what they show. The tile
 * module is spied on but still runs its real code, so calls of tileTexts count the drawn tables.
 */
import { screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import type { FloorTable } from '../../../core/api/tables';
import { renderScreen } from '../../../testing/renderScreen';
import { anOrder, aTable } from '../floor.fixture';
import { ListView, PlanView } from './FloorViews';
import { deriveTableState } from './tableState';
import { tileTexts } from './tile';

// Called once for each table that is drawn.
vi.mock('./tile', { spy: true });

const actions = { onOpen() {}, onActions() {} };

/**
 * Builds new entries and states on each call, as a poll would, so a tile can only be skipped by
 * comparing content.
 */
const entriesOf = (...tables: FloorTable[]) =>
  tables.map((table) => ({ table, state: deriveTableState(table, false, 0), waiterName: 'Ben', locked: false }));

const plan = (...tables: FloorTable[]) => (
  <PlanView entries={entriesOf(...tables)} planSize={{ width: 600, height: 400 }} {...actions} />
);

const list = (...tables: FloorTable[]) => (
  <ListView entries={entriesOf(...tables)} {...actions}>
    {null}
  </ListView>
);

it.each([plan, list])('draws only the table that has changed (%#)', (view) => {
  const floor = (totalGross: number) => view(aTable('T1'), aTable('T2', { openOrder: anOrder({ totalGross }) }));
  const { rerender } = renderScreen(floor(5));
  // Forgets the first drawing. The same floor then adds no call, and the new total adds one, for
  // T2 with 8; T1 stays untouched.
  vi.mocked(tileTexts).mockClear();
  rerender(floor(5));
  rerender(floor(8));
  expect(vi.mocked(tileTexts).mock.calls.map(([, , state]) => state.openAmount)).toEqual([8]);
});

it('names the waiter only on a table that has room for it', () => {
  // The heights lie on both sides of the limit. Both labels name Ben, but only the taller tile
  // draws him.
  renderScreen(plan(aTable('T1', { height: 95 }), aTable('T2', { height: 96 })));
  expect(screen.getByRole('button', { name: 'T1 · frei · 4P · Ben' }).textContent).not.toContain('Ben');
  expect(screen.getByRole('button', { name: 'T2 · frei · 4P · Ben' }).textContent).toContain('Ben');
});
