import { createStore } from 'zustand';
import type { KdsStation, KitchenTicket } from '../../../core/api/kitchen';
import { countKitchenOutbox } from '../outbox/kitchenOutbox';
import type { DishTimes } from '../tickets/dishTimes';

export interface BoardState {
  /** While the screen is shown. What comes back later starts nothing new. */
  isOpen: boolean;
  /** The realtime channel tells of every change at once. */
  connected: boolean;
  /** The last accepted answer, unfiltered; null until the first. */
  tickets: KitchenTicket[] | null;
  /** Those of the chosen stations. */
  visibleTickets: KitchenTicket[];
  /** The orders with the dishes of all stations, as last read. */
  wholeOrders: KitchenTicket[];
  /** They are no older than `tickets`, and none are being read; until then, nothing is made ready on a guess. */
  areWholeOrdersCurrent: boolean;
  /** Null until the whole orders have first been read. */
  dishTimes: DishTimes | null;
  /** When the tickets of the chosen stations were read; until then, other stations' tickets may be visible. */
  updatedAt: number | null;
  /** The clock by which tickets age. */
  now: number;
  /** Why the last load failed. */
  loadErrorText: string | null;
  /** Why a cook's action failed: shown for a while, whatever the loads do meanwhile. */
  actionErrorText: string | null;
  flashingIds: string[];
  /** An action or a flush is under way. */
  busy: boolean;
  queuedCount: number;
  stationNames: string[];
  stationRecords: KdsStation[];
  autoFire: boolean;
}

export interface VenueAccess {
  token: string;
  venueId: string;
}

export type BoardStore = ReturnType<typeof createBoardStore>;

/** Readings are never further apart, unless the device has slept. */
const READING_LASTS_MS = 60_000;

/** The whole orders are as the server has them, for all that can be known here. */
export const isUpToDate = ({ areWholeOrdersCurrent, updatedAt }: BoardState): boolean =>
  areWholeOrdersCurrent && updatedAt !== null && Date.now() - updatedAt < READING_LASTS_MS;

export type ShownState = Omit<BoardState, 'areWholeOrdersCurrent'>;

/** For who draws it: each reading begins and ends with a change that nobody sees. */
export const shownStateOf = ({ areWholeOrdersCurrent, ...shown }: BoardState): ShownState => shown;

/** One for each opening of the screen. */
export const createBoardStore = () =>
  createStore<BoardState>(() => ({
    isOpen: false,
    connected: false,
    tickets: null,
    visibleTickets: [],
    wholeOrders: [],
    areWholeOrdersCurrent: false,
    dishTimes: null,
    updatedAt: null,
    now: Date.now(),
    loadErrorText: null,
    actionErrorText: null,
    flashingIds: [],
    busy: false,
    queuedCount: countKitchenOutbox(),
    stationNames: [],
    stationRecords: [],
    autoFire: false,
  }));
