import type { StaffMember } from '../../../../core/api/auth';
import type { CashingMode, FloorPlan, OrderDerivedStatus } from '../../../../core/api/tables';
import { keepIfSame } from '../../../../core/polling';
import type { PaymentInDoubt } from '../../../../service/order-state/paymentsInDoubt';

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

export type TableTab = Pick<OpenTableEntry, 'id' | 'name' | 'totalGross'> &
  Partial<Pick<OpenTableEntry, 'orderId' | 'staffName' | 'derivedStatus'>>;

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

/** The kept counter orders, all named like the counter. The one that is at the counter needs no tab. */
export const tabsOfKeptOrders = (orders: Record<string, number>, name: string, counterOrderId: string | null) =>
  Object.entries(orders).flatMap(([id, totalGross]): TableTab | [] =>
    id === counterOrderId ? [] : { id, name, orderId: id, totalGross },
  );

/** A table keeps its tab while a payment on it is in doubt: if that was recorded, the floor plan shows it as free. */
export const withTablesInDoubt = (tables: readonly TableTab[], doubts: readonly PaymentInDoubt[]): TableTab[] => [
  ...tables,
  ...doubts.flatMap(({ table, payment }) =>
    table && !tables.some(({ id }) => id === table.id) ? { ...table, totalGross: payment.amount } : [],
  ),
];
