import { create } from 'zustand';
import { clearVenue, onVenueChangeElsewhere } from '../device/device';
import { clearSyncUrl } from '../device/endpoints';
import { reloadPage } from '../host/host';
import { forgetAutoClockOperator } from '../offline/autoClock';
import { resetAnalytics } from '../telemetry/analytics';
import { loadSessionState, saveSessionState } from './persistence';
import type { PendingOrder, SessionState } from './sessionState';

export interface SessionStore extends SessionState {
  /** A field that is given without a value is cleared. */
  setAuth(fields: Partial<SessionState>): void;
  hasModule(code: string): boolean;
  /** By the guests' table until an order of theirs is seen there, then by that order. The first that is known counts. */
  partySize(...seatIds: (string | undefined)[]): number;
  setPartySize(seatId: string, size: number): void;
  movePartySize(seatId: string, toSeatId: string): void;
  upsertPendingOrder(order: PendingOrder): void;
  removePendingOrder(clientGeneratedId: string): void;
  logoutOperator(): void;
  logoutDevice(): void;
}

const DEFAULT_PARTY_SIZE = 2;

const without = (orders: PendingOrder[], id: string) => orders.filter((order) => order.clientGeneratedId !== id);

const NOT_ENROLLED: Partial<SessionState> = {
  venueId: undefined,
  organization: undefined,
  modules: undefined,
  lastOperator: undefined,
  pendingOrders: [],
};

/** Who and where the terminal is. */
export const useSessionStore = create<SessionStore>((set, get) => ({
  pendingOrders: [],
  partySizes: {},
  syncStatus: 'connecting',
  ...loadSessionState(),

  setAuth(fields) {
    const { user, role } = fields;
    set(user?.id && role ? { ...fields, lastOperator: { id: user.id, role } } : fields);
  },
  hasModule: (code) => get().modules?.includes(code) ?? false,
  partySize: (...seatIds) => seatIds.map((id) => get().partySizes[id ?? '']).find(Boolean) ?? DEFAULT_PARTY_SIZE,
  setPartySize: (seatId, size) => set({ partySizes: { ...get().partySizes, [seatId]: Math.max(1, size || 1) } }),
  movePartySize(seatId, toSeatId) {
    const { [seatId]: size, ...others } = get().partySizes;
    if (size) set({ partySizes: { ...others, [toSeatId]: size } });
  },
  upsertPendingOrder: (order) =>
    set({ pendingOrders: [...without(get().pendingOrders, order.clientGeneratedId), order] }),
  removePendingOrder: (id) => set({ pendingOrders: without(get().pendingOrders, id) }),

  logoutOperator() {
    forgetAutoClockOperator();
    resetAnalytics();
    set({
      accessToken: undefined,
      refreshToken: undefined,
      user: undefined,
      role: undefined,
      area: undefined,
      syncStatus: 'connecting',
    });
  },
  logoutDevice() {
    get().logoutOperator();
    clearVenue();
    clearSyncUrl();
    set(NOT_ENROLLED);
  },
}));

let isStored = true;
useSessionStore.subscribe((state) => {
  if (isStored) saveSessionState(state);
});

/** For stores that hold an operator's work: the next operator must not find it. */
export const onOperatorLogout = (listener: () => void): (() => void) =>
  useSessionStore.subscribe((state, previous) => {
    if (previous.accessToken && !state.accessToken) listener();
  });

/** For what is kept of a venue's orders: the next venue must not find it. */
export const onDeviceLogout = (listener: () => void): (() => void) =>
  useSessionStore.subscribe((state, previous) => {
    if (previous.venueId && !state.venueId) listener();
  });

/**
 * A step of the start-up: the windows of a browser are one device. What is stored belongs to the window that has
 * changed it, so this one forgets what it holds and stores nothing. Of a new venue it knows nothing yet.
 */
export function followOtherWindows(): void {
  onVenueChangeElsewhere(({ isCleared, isBound }) => {
    const { venueId, logoutOperator } = useSessionStore.getState();
    if (venueId && !isCleared) return;
    if (isBound) return reloadPage();
    isStored = false;
    logoutOperator();
    useSessionStore.setState(NOT_ENROLLED);
    isStored = true;
  });
}
