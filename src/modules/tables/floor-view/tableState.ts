/*
 * Derives what a table looks like at a given moment and supplies the glyph, class name, sort order
 * and counts that go with that state. `deriveTableState` boils a table, its reservation flag and
 * the clock down to one `TableAmpel`, on which the other lookups are keyed.
 * `buildTableCashingContext` stands apart: it reshapes the same table into the input of the
 * cashing rule.
 */
import type { CashingMode, FloorTable } from '../../../core/api/tables';
import { elapsedMinutes } from '../../../core/time';
import type { TableCashingContext } from '../../../service/cashing/cashingRule';

/** "bill": everything is served, and the guests are to be cashed. */
export type TableAmpel = 'free' | 'reserved' | 'occupied' | 'bill';

export interface TableState {
  ampel: TableAmpel;
  /** In euros. */
  openAmount: number;
  /**
   * Null without an open order, so that "nobody seated" differs from "seated for 0 minutes".
   */
  seatedMinutes: number | null;
  /** The opener, when the server names nobody else. */
  servingStaffId: string | null;
  inactive: boolean;
}

export const TABLE_STATE_GLYPHS: Record<TableAmpel, string> = { free: '○', reserved: '◔', occupied: '●', bill: '€' };

/**
 * Lower numbers sort first. This is urgency, unlike `LEGEND_ORDER`, which only fixes the order of
 * the legend.
 */
const TABLE_STATE_ORDER: Record<TableAmpel, number> = { bill: 0, occupied: 1, reserved: 2, free: 3 };

export const LEGEND_ORDER: readonly TableAmpel[] = ['free', 'reserved', 'occupied', 'bill'];

export const tableStateClass = (ampel: TableAmpel): string => `tstate-${ampel}`;

export function deriveTableState({ openOrder, isActive }: FloorTable, isReserved: boolean, nowMs: number): TableState {
  const inactive = !isActive;
  // The reservation flag matters only here: with an open order the table is 'occupied' or 'bill'
  // even if it is also reserved.
  if (!openOrder) {
    return {
      ampel: isReserved ? 'reserved' : 'free',
      openAmount: 0,
      seatedMinutes: null,
      servingStaffId: null,
      inactive,
    };
  }
  return {
    ampel: openOrder.derivedStatus === 'SERVED' ? 'bill' : 'occupied',
    openAmount: openOrder.totalGross,
    seatedMinutes: elapsedMinutes(openOrder.createdAt, nowMs),
    servingStaffId: openOrder.servingStaffId ?? openOrder.openedByStaffId ?? null,
    inactive,
  };
}

export function countTableStates(states: readonly TableAmpel[]): Record<TableAmpel, number> {
  // Every state starts at 0, so one that no table has still gets a count. For example, ['bill',
  // 'free', 'bill'] gives free 1, bill 2 and 0 for the others.
  const counts = { free: 0, reserved: 0, occupied: 0, bill: 0 };
  for (const ampel of states) counts[ampel] += 1;
  return counts;
}

interface NamedState {
  name: string;
  ampel: TableAmpel;
}

const names = new Intl.Collator(undefined, { numeric: true });

/** What needs the waiter most comes first; T2 comes before T10. */
export const compareTableCards = (a: NamedState, b: NamedState): number =>
  TABLE_STATE_ORDER[a.ampel] - TABLE_STATE_ORDER[b.ampel] || names.compare(a.name, b.name);

/**
 * Server and opener stay separate here, whereas `deriveTableState` merges them into one id. Absent
 * values become null or an empty list.
 */
export const buildTableCashingContext = (
  { assignedStaffIds, openOrder }: FloorTable,
  mode: CashingMode,
  teamMemberStaffIds: readonly string[],
): TableCashingContext => ({
  mode,
  assignedStaffIds: assignedStaffIds ?? [],
  servingStaffId: openOrder?.servingStaffId ?? null,
  openerStaffId: openOrder?.openedByStaffId ?? null,
  cashierOnShift: openOrder?.cashierOnShift ?? null,
  teamMemberStaffIds,
});
