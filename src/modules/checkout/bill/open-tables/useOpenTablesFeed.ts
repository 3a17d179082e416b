import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import type { StaffMember } from '../../../../core/api/auth';
import { apiClient } from '../../../../core/api/client';
import { poll } from '../../../../core/polling';
import { withGuestCounts } from '../../../../service/order-state/guestCounts';
import { loadStaffList } from '../../../../service/staff/staffList';
import { keepUnchanged, NO_OPEN_TABLES, type OpenTables, openTablesOf } from './openTables';

export const OPEN_TABLES_POLL_MS = 8000;

export interface OpenTablesFeed extends OpenTables {
  /** Reads at once and drops a read that is under way. Keeps its identity. */
  refresh(): void;
}

/** The tables of the venue's default floor plan that have an open order. A failed read changes nothing. */
export function useOpenTablesFeed(token?: string | null, venueId?: string | null): OpenTablesFeed {
  const [openTables, setOpenTables] = useState(NO_OPEN_TABLES);
  // Names alone are not worth a read: they appear with the next one.
  const staff = useRef<StaffMember[]>([]);
  const restart = useRef<() => void>(null);

  useEffect(() => {
    if (!venueId) return;
    return loadStaffList(venueId, (list) => {
      staff.current = list.staff;
    });
  }, [venueId]);

  useEffect(() => {
    if (!token || !venueId) return;
    const start = () =>
      poll({
        everyMs: OPEN_TABLES_POLL_MS,
        read: () => withGuestCounts(apiClient.tables.floorPlan(token, venueId)),
        onValue(plan) {
          const next = openTablesOf(plan, staff.current);
          setOpenTables((current) => keepUnchanged(current, next));
        },
      });

    let stop = start();
    restart.current = () => {
      stop();
      stop = start();
    };
    return () => {
      stop();
      restart.current = null;
    };
  }, [token, venueId]);

  const refresh = useCallback(() => restart.current?.(), []);
  return useMemo(() => ({ ...openTables, refresh }), [openTables, refresh]);
}
