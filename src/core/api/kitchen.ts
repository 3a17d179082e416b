/*
 * Feeds the kitchen display and maintains its stations. `kds` reads the open tickets and moves
 * single items, courses or whole orders along; `kdsStations` manages the stations and decides
 * which category goes to which of them. A ticket carries the id of its order, so that id goes
 * straight into the calls for orders and courses, while `setItemStatus` needs the id of an item.
 */
import { get, patch, path, post, query } from './calls';
import type { ItemStatus } from './orders';

export interface KitchenTicket {
  /** The order's id. */
  id: string;
  orderNumber: number | string;
  tableName?: string | null;
  guestName?: string | null;
  guestCount?: number | null;
  /** An `OrderSource`, or one that the terminal does not know. */
  source?: string | null;
  /** An `OrderType`, or one that the terminal does not know. */
  type?: string | null;
  /**
   * Can be missing, unlike `createdAt`, so code that measures a ticket's age from it needs a
   * second choice.
   */
  firedAt?: string | null;
  createdAt: string;
  recentlyCompleted: boolean;
  items: KitchenItem[];
}

export interface KitchenItem {
  id: string;
  name: string;
  quantity: number;
  status: ItemStatus;
  /** The station's technical name. */
  printStation?: string | null;
  /** Absent means the first. */
  courseNumber?: number | null;
  prepSeconds?: number | null;
  modifierLinks?: { name: string }[];
  /** Counts only where there are no `modifierLinks`. */
  modifiers?: { name: string }[];
  note?: string | null;
}

export type OrderSource = 'POS' | 'ONLINE' | 'LIEFERANDO' | 'UBER_EATS' | 'DOORDASH' | 'WOLT';

export type OrderType = 'DINE_IN' | 'TAKEAWAY' | 'TAKEOUT' | 'TO_GO' | 'DELIVERY';

export interface StationCategory {
  id: string;
  name: string;
  /**
   * Null where no station is assigned, the same value that `assignCategory` sends for it.
   */
  stationId: string | null;
  /** The older routing, through the stations of the receipt printers. */
  printStation: string | null;
  isActive: boolean;
}

export interface KdsStation {
  id: string;
  name: string;
  displayName: string | null;
  color: string | null;
  isActive: boolean;
}

/**
 * `name` can be set only here: `StationChanges` leaves it out, so an update reaches just the
 * displayed name, the colour and the active flag.
 */
export interface NewStation {
  venueId: string;
  name: string;
  displayName?: string;
  color?: string;
}

/** Null clears a value. */
export type StationChanges = Partial<Omit<KdsStation, 'id' | 'name'>>;

export const kds = {
  // The word "all" means no filter and is turned into null before the query is built; other names,
  // such as "grill", go out unchanged.
  active: (token: string, venueId: string, station?: string | null) =>
    get<KitchenTicket[]>(
      `/pos/orders/kds/active${query({ venueId, station: station === 'all' ? null : station })}`,
      token,
    ),
  stations: (token: string, venueId: string) => get<string[]>(`/pos/orders/kds/stations${query({ venueId })}`, token),
  config: (token: string, venueId: string) =>
    get<{ autoFire?: boolean }>(`/pos/orders/kds/config${query({ venueId })}`, token),
  setItemStatus: (token: string, itemId: string, status: ItemStatus) =>
    post(path`/pos/orders/items/${itemId}/status`, { status }, token),
  // Works on the whole order and sends no body, so the caller does not list the items.
  bumpAll: (token: string, orderId: string) => post(path`/pos/orders/${orderId}/ready`, undefined, token),
  recall: (token: string, orderId: string) => post(path`/pos/orders/${orderId}/recall`, undefined, token),
  // The course has to be a number, though an item may come without one. The caller settles that
  // first: an absent `courseNumber` means course 1.
  fireCourse: (token: string, orderId: string, courseNumber: number) =>
    post(path`/pos/orders/${orderId}/fire-course/${courseNumber}`, undefined, token),
  holdCourse: (token: string, orderId: string, courseNumber: number) =>
    post(path`/pos/orders/${orderId}/hold-course/${courseNumber}`, undefined, token),
};

export const kdsStations = {
  // The flag is sent as the text "true" or as null, never as "false".
  list: (token: string, venueId: string, includeInactive = false) =>
    get<KdsStation[]>(
      `/pos/kds-stations${query({ venueId, includeInactive: includeInactive ? 'true' : null })}`,
      token,
    ),
  create: (token: string, station: NewStation) => post('/pos/kds-stations', station, token),
  update: (token: string, stationId: string, changes: StationChanges) =>
    patch(path`/pos/kds-stations/${stationId}`, changes, token),
  categories: (token: string, venueId: string) =>
    get<StationCategory[]>(`/pos/kds-stations/categories${query({ venueId })}`, token),
  // An omitted station becomes an explicit null. JSON drops undefined fields, and the body would
  // then no longer say that the assignment is to be removed.
  assignCategory: (token: string, categoryId: string, stationId?: string | null) =>
    post(path`/pos/kds-stations/categories/${categoryId}/station`, { stationId: stationId ?? null }, token),
};
