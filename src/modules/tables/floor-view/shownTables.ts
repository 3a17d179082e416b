/*
 * Builds the list of tables to show from the loaded floor and one operator's viewpoint. Tables
 * pass the ownership filter and then the name search; each one left gets its derived state, its
 * waiter's name and a lock flag worked out by the cashing rule. Nothing is kept between calls, and
 * the clock comes in as `nowMs`.
 */
import type { FloorTable } from '../../../core/api/tables';
import { evaluateTableCashing } from '../../../service/cashing/cashingRule';
import type { FloorPlanData } from '../floor-data/useFloorPlanData';
import { buildTableCashingContext, deriveTableState, type TableState } from './tableState';

type TableFilter = 'mine' | 'all';

export interface TableViewEntry {
  table: FloorTable;
  state: TableState;
  waiterName?: string;
  /** The venue's cashing rule does not let the operator cash this table. */
  locked: boolean;
}

type Floor = Pick<FloorPlanData, 'tables' | 'reservedTableIds' | 'cashingMode' | 'teamMemberStaffIds' | 'staff'>;

interface Viewpoint {
  staffId?: string;
  role?: string;
  filter: TableFilter;
  search: string;
  nowMs: number;
}

const SERVICE_ROLES = ['WAITER', 'CASHIER', 'STAFF', 'SERVER'];

/**
 * The role is compared in upper case, so "waiter" gives 'mine'; a missing role becomes '' and
 * gives 'all'.
 */
export const defaultTableFilter = (role?: string): TableFilter =>
  SERVICE_ROLES.includes(role?.toUpperCase() ?? '') ? 'mine' : 'all';

export function isMyTable(table: FloorTable, staffId: string | undefined, teamIds: readonly string[]): boolean {
  // Without a staff id there is nothing to match, so 'mine' then shows the same tables as 'all'.
  if (!staffId) return true;
  const waiters = [
    ...(table.assignedStaffIds ?? []),
    table.openOrder?.servingStaffId,
    table.openOrder?.openedByStaffId,
  ];
  // The check on `id` skips an absent server or opener before the comparison.
  return waiters.some((id) => id && (id === staffId || teamIds.includes(id)));
}

const applyTableFilter = (
  tables: readonly FloorTable[],
  filter: TableFilter,
  staffId: string | undefined,
  teamIds: readonly string[],
): readonly FloorTable[] => (filter === 'all' ? tables : tables.filter((table) => isMyTable(table, staffId, teamIds)));

/** The tables that pass filter and search, in the plan's order. */
export function shownTables(floor: Floor, { staffId, role, filter, search, nowMs }: Viewpoint): TableViewEntry[] {
  const { tables, reservedTableIds, cashingMode, teamMemberStaffIds, staff } = floor;
  // A blank search ends up as '', which every name includes, so it hides nothing.
  const needle = search.trim().toLowerCase();
  const caller = { callerStaffId: staffId, callerStaffRole: role };
  const mayCash = (table: FloorTable) =>
    evaluateTableCashing(buildTableCashingContext(table, cashingMode, teamMemberStaffIds), caller).allowed;

  return applyTableFilter(tables, filter, staffId, teamMemberStaffIds)
    .filter(({ name }) => name.toLowerCase().includes(needle))
    .map((table) => {
      const state = deriveTableState(table, reservedTableIds.has(table.id), nowMs);
      // This id falls back to the opener, so the name may be the opener's; it stays undefined when
      // no staff entry matches.
      const waiterName = staff.find(({ id }) => id === state.servingStaffId)?.name;
      // A table without an open order has nothing to cash, so it is never locked and the rule is
      // not asked.
      return { table, state, waiterName, locked: Boolean(table.openOrder) && !mayCash(table) };
    });
}
