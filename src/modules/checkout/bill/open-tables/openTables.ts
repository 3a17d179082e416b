import type { StaffMember } from '../../../../core/api/auth';
import type { CashingMode, FloorPlan, OrderDerivedStatus } from '../../../../core/api/tables';
import { keepIfSame } from '../../../../core/polling';
import type { OrderBook } from '../../../../service/order-state/orderBook';

/** A table with an open order. */
export interface OpenTableEntry {
  id: string;
  name: string;
  orderId: string;
  totalGross: number;
  derivedStatus?: OrderDerivedStatus | null;
  /** The opener, when the server names nobody else. */
  servingStaffId: string | null;
  openedByStaffId: string | null;
  assignedStaffIds: string[];
  cashierOnShift: boolean | null;
  staffName: string | null;
}

export interface TableTab
  extends Pick<OpenTableEntry, 'id' | 'name'>,
    Partial<Pick<OpenTableEntry, 'orderId' | 'staffName' | 'derivedStatus'>> {
  /** Null while it is not known. */
  totalGross: number | null;
}

export interface OpenTables {
  tables: OpenTableEntry[];
  cashingMode: CashingMode;
  teamMemberStaffIds: string[];
}

export const NO_OPEN_TABLES: OpenTables = { tables: [], cashingMode: 'OPEN', teamMemberStaffIds: [] };

export function openTablesOf(plan: FloorPlan, staff: readonly StaffMember[]): OpenTables {
  const tables = plan.tables.flatMap(({ id, name, assignedStaffIds, openOrder }): OpenTableEntry | [] => {
    if (!openOrder) return [];
    const servingStaffId = openOrder.servingStaffId ?? openOrder.openedByStaffId ?? null;
    return {
      id,
      name,
      orderId: openOrder.id,
      totalGross: openOrder.totalGross,
      derivedStatus: openOrder.derivedStatus,
      servingStaffId,
      openedByStaffId: openOrder.openedByStaffId ?? null,
      assignedStaffIds: assignedStaffIds ?? [],
      cashierOnShift: openOrder.cashierOnShift ?? null,
      staffName: staff.find((member) => member.id === servingStaffId)?.name ?? null,
    };
  });
  return { tables, cashingMode: plan.cashingRuleMode ?? 'OPEN', teamMemberStaffIds: plan.teamMemberStaffIds ?? [] };
}

export const sameOpenTables = (a: OpenTableEntry[], b: OpenTableEntry[]): boolean => keepIfSame(a, b) === a;

/** The new reading, made of the old one's lists wherever they say the same. */
export const keepUnchanged = (current: OpenTables, next: OpenTables): OpenTables =>
  keepIfSame(current, {
    tables: sameOpenTables(current.tables, next.tables) ? current.tables : next.tables,
    cashingMode: next.cashingMode,
    teamMemberStaffIds: keepIfSame(current.teamMemberStaffIds, next.teamMemberStaffIds),
  });

/** Orders that were opened at the counter and must stay within reach, all named like it. The counter's needs no tab. */
export const ownTabsIn = (book: OrderBook, name: string): TableTab[] =>
  Object.entries(book).flatMap(([id, { tabAmount, isAtCounter }]) =>
    tabAmount === undefined || isAtCounter ? [] : { id, name, orderId: id, totalGross: tabAmount },
  );

/** A table keeps its tab while a payment on it is in doubt: if that was recorded, the floor plan shows it as free. */
export const withTablesInDoubt = (tables: readonly TableTab[], book: OrderBook): TableTab[] => [
  ...tables,
  ...Object.values(book).flatMap(({ doubt }) =>
    doubt?.table && !tables.some(({ id }) => id === doubt.table?.id)
      ? { ...doubt.table, totalGross: doubt.payment.amount }
      : [],
  ),
];
