/*
 * Reads a venue's floor plans, the tables of a plan with their open orders, and the status of the
 * tables. `floorPlans` gives only names and counts; positions and sizes come with `floorPlan`. The
 * plan's id is optional in the other two calls, and nothing here changes a table.
 */
import { get, query } from './calls';

export type CashingMode = 'OPEN' | 'WAITER_ONLY' | 'OPENER_ONLY';

export type OrderDerivedStatus = 'NEW' | 'IN_KITCHEN' | 'PARTIALLY_READY' | 'READY' | 'SERVED';

export interface FloorPlanArea {
  id: string;
  name: string;
  isDefault: boolean;
  tableCount: number;
}

export interface FloorPlan {
  width: number;
  height: number;
  tables: FloorTable[];
  cashingRuleMode?: CashingMode | null;
  /** The team of the operator who asked. */
  teamMemberStaffIds?: string[] | null;
}

export interface FloorTable {
  id: string;
  name: string;
  posX: number;
  posY: number;
  width: number;
  height: number;
  shape: string;
  seats: number;
  isActive: boolean;
  serviceAreaId?: string | null;
  section?: string | null;
  assignedStaffIds?: string[] | null;
  openOrder?: OpenOrderSummary | null;
}

/**
 * `totalGross` differs in meaning from the field of that name in `OrderDetails`: with 50 booked
 * and 20 paid, it is 30 here and still 50 there.
 */
export interface OpenOrderSummary {
  id: string;
  /** What is still open. */
  totalGross: number;
  /** Absent counts as "NEW". */
  derivedStatus?: OrderDerivedStatus | null;
  /**
   * Kept apart from `openedByStaffId`, as the two may name different people, and either can be
   * missing.
   */
  servingStaffId?: string | null;
  openedByStaffId?: string | null;
  cashierOnShift?: boolean | null;
  createdAt: string;
}

export interface TableStatusEntry {
  tableId: string;
  name: string;
  /**
   * Plain text and not a union, so the compiler does not check comparisons with it for misspelt
   * values.
   */
  status: string;
}

export const tables = {
  floorPlans: (token: string, venueId: string) =>
    get<FloorPlanArea[]>(`/pos/tables/floor-plans${query({ venueId })}`, token),
  floorPlan: (token: string, venueId: string, floorPlanId?: string | null) =>
    get<FloorPlan>(`/pos/tables/floor-plan${query({ venueId, floorPlanId })}`, token),
  status: (token: string, venueId: string, floorPlanId?: string | null) =>
    get<TableStatusEntry[]>(`/pos/tables/status${query({ venueId, floorPlanId })}`, token),
};
