/*
 * Holds what the floor screen shows as one immutable value, along with the steps from one value to
 * the next. A poll hands in a FloorReading, afterReading merges it into the shown state, and
 * afterRestart clears tables and reservations before a new round of polling. Parts with equal
 * content keep their old reference, up to the whole state object, so a poll without news gives
 * React nothing to render.
 */
import type { CashingMode, FloorPlan, FloorTable, TableStatusEntry } from '../../../core/api/tables';
import { keepIfSame } from '../../../core/polling';

export interface FloorState {
  tables: readonly FloorTable[];
  reservedTableIds: ReadonlySet<string>;
  planSize: { width: number; height: number };
  cashingMode: CashingMode;
  teamMemberStaffIds: readonly string[];
  /**
   * True from a restart until the first reading arrives, whatever that reading holds.
   */
  loading: boolean;
  /** Of a failed load that left nothing to show. */
  error: string | null;
  fromCache: boolean;
}

/** What one poll has found out; what it could not is absent. */
export interface FloorReading {
  plan?: FloorPlan;
  fromCache?: boolean;
  error?: string;
  status?: TableStatusEntry[];
}

/**
 * Shared by EMPTY_FLOOR and afterRestart, so a restart of an already empty floor meets the same
 * array and Set and yields the same state.
 */
const NOTHING_READ = { tables: [], reservedTableIds: new Set<string>(), loading: true };

export const EMPTY_FLOOR: FloorState = {
  ...NOTHING_READ,
  planSize: { width: 1200, height: 800 },
  cashingMode: 'OPEN',
  teamMemberStaffIds: [],
  error: null,
  fromCache: false,
};

/** A floor that is not known is not an empty one. */
export const isFloorKnown = ({ loading, error }: FloorState): boolean => !loading && error === null;

const TABLE_FIELDS = [
  'id',
  'name',
  'posX',
  'posY',
  'width',
  'height',
  'shape',
  'seats',
  'isActive',
  'serviceAreaId',
  'section',
] as const;

const ORDER_FIELDS = ['id', 'totalGross', 'derivedStatus', 'servingStaffId', 'cashierOnShift'] as const;

/**
 * Each poll brings new arrays, so the ids are compared as one string; a missing list equals an
 * empty one.
 */
const assignedOf = ({ assignedStaffIds }: FloorTable) => assignedStaffIds?.join(',') ?? '';

const sameTable = (a: FloorTable, b: FloorTable | undefined): boolean =>
  b !== undefined &&
  TABLE_FIELDS.every((field) => a[field] === b[field]) &&
  assignedOf(a) === assignedOf(b) &&
  ORDER_FIELDS.every((field) => a.openOrder?.[field] === b.openOrder?.[field]);

/**
 * Order counts: the same tables in another sequence are a different list.
 */
export const sameTableList = (a: readonly FloorTable[], b: readonly FloorTable[]): boolean =>
  a.length === b.length && a.every((table, index) => sameTable(table, b[index]));

/** The very same state when the changes change nothing, so that nothing is redrawn. */
function changed(shown: FloorState, changes: Partial<FloorState>): FloorState {
  // Compares by reference, so callers must hand back the old object wherever the content is equal.
  const isSame = Object.entries(changes).every(([name, value]) => shown[name as keyof FloorState] === value);
  return isSame ? shown : { ...shown, ...changes };
}

export const afterRestart = (shown: FloorState): FloorState => changed(shown, NOTHING_READ);

/**
 * An absent part leaves the shown one alone: a failed poll over a filled floor brings neither plan
 * nor error, and the tables stay. Only a plan clears an earlier error.
 */
export const afterReading = (shown: FloorState, { plan, fromCache = false, error, status }: FloorReading): FloorState =>
  changed(shown, {
    ...(plan && {
      tables: sameTableList(shown.tables, plan.tables) ? shown.tables : plan.tables,
      planSize: keepIfSame(shown.planSize, { width: plan.width, height: plan.height }),
      cashingMode: plan.cashingRuleMode ?? 'OPEN',
      teamMemberStaffIds: keepIfSame(shown.teamMemberStaffIds, plan.teamMemberStaffIds ?? []),
      error: null,
      fromCache,
    }),
    ...(error !== undefined && { error }),
    ...(status && { reservedTableIds: reservedIdsOf(status, shown.reservedTableIds) }),
    loading: false,
  });

function reservedIdsOf(entries: TableStatusEntry[], shown: ReadonlySet<string>): ReadonlySet<string> {
  // Equal size plus inclusion proves equal sets; the Set has already merged duplicate table ids.
  const ids = new Set(entries.filter(({ status }) => status === 'reserved').map(({ tableId }) => tableId));
  return ids.size === shown.size && [...ids].every((id) => shown.has(id)) ? shown : ids;
}
