import type { Organization } from '../api/auth';

export type SyncStatus = 'connecting' | 'connected' | 'reconnecting' | 'offline' | 'auth_error';

export interface SessionUser {
  id: string;
  email: string;
  name: string;
}

export interface LastOperator {
  id: string;
  role: string;
}

/** What the terminal shows of a sale that waits in the order outbox. */
export interface PendingOrder {
  clientGeneratedId: string;
  status: 'queued' | 'failed';
  retries: number;
  lastError?: string;
  createdAt: number;
}

export interface SessionState {
  // The device: kept across restarts.
  venueId?: string;
  organization?: Organization;
  modules?: string[];
  lastOperator?: LastOperator;
  pendingOrders: PendingOrder[];

  // The operator: never stored, so that every start ends at the PIN login.
  accessToken?: string;
  refreshToken?: string;
  user?: SessionUser;
  role?: string;
  area?: 'restaurant' | 'hotel';

  /** Guests, by their table or by their order. */
  partySizes: Record<string, number>;
  syncStatus: SyncStatus;
}
