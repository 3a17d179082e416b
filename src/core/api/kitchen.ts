import { get, patch, path, post, query } from './calls';
import type { ItemStatus } from './orders';

export interface KdsStation {
  id: string;
  name: string;
  displayName: string | null;
  color: string | null;
  isActive: boolean;
}

export const kds = {
  active: (token: string, venueId: string, station?: string | null) =>
    get<unknown[]>(`/pos/orders/kds/active${query({ venueId, station: station === 'all' ? null : station })}`, token),
  stations: (token: string, venueId: string) => get<string[]>(`/pos/orders/kds/stations${query({ venueId })}`, token),
  config: (token: string, venueId: string) =>
    get<{ autoFire?: boolean }>(`/pos/orders/kds/config${query({ venueId })}`, token),
  setItemStatus: (token: string, itemId: string, status: ItemStatus) =>
    post(path`/pos/orders/items/${itemId}/status`, { status }, token),
  bumpAll: (token: string, orderId: string) => post(path`/pos/orders/${orderId}/ready`, undefined, token),
  recall: (token: string, orderId: string) => post(path`/pos/orders/${orderId}/recall`, undefined, token),
  fireCourse: (token: string, orderId: string, courseNumber: number) =>
    post(path`/pos/orders/${orderId}/fire-course/${courseNumber}`, undefined, token),
  holdCourse: (token: string, orderId: string, courseNumber: number) =>
    post(path`/pos/orders/${orderId}/hold-course/${courseNumber}`, undefined, token),
};

export const kdsStations = {
  list: (token: string, venueId: string, includeInactive = false) =>
    get<KdsStation[]>(
      `/pos/kds-stations${query({ venueId, includeInactive: includeInactive ? 'true' : null })}`,
      token,
    ),
  create: (token: string, station: { venueId: string; name: string; displayName?: string; color?: string }) =>
    post('/pos/kds-stations', station, token),
  update: (token: string, stationId: string, changes: Partial<Omit<KdsStation, 'id'>>) =>
    patch(path`/pos/kds-stations/${stationId}`, changes, token),
  categories: (token: string, venueId: string) =>
    get<unknown[]>(`/pos/kds-stations/categories${query({ venueId })}`, token),
  assignCategory: (token: string, categoryId: string, stationId?: string | null) =>
    post(path`/pos/kds-stations/categories/${categoryId}/station`, { stationId: stationId ?? null }, token),
};
