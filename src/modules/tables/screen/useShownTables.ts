/*
 * Combines the floor data, the rail's search text, a local filter and the current time into the
 * list of tables to show. The list is computed again when one of these inputs changes.
 */
import { useEffect, useMemo, useState } from 'react';
import { useRailStore } from '../../../core/navigation/railStore';
import { MINUTE_MS } from '../../../core/time';
import { useNow } from '../../../ui/useNow';
import type { FloorPlanData } from '../floor-data/useFloorPlanData';
import { defaultTableFilter, shownTables } from '../floor-view/shownTables';

/** The floor as this operator sees it at this minute. */
export function useShownTables(floor: FloorPlanData, staffId?: string, role?: string) {
  const { tables, reservedTableIds, cashingMode, teamMemberStaffIds, staff } = floor;
  const search = useRailStore((rail) => rail.search);
  const [filter, setFilter] = useState(() => defaultTableFilter(role));
  const nowMs = useNow(MINUTE_MS);

  // `useState` reads its initial value on the first render only. A role that changes later
  // therefore resets the filter here, including one picked by hand.
  useEffect(() => setFilter(defaultTableFilter(role)), [role]);

  const entries = useMemo(
    () =>
      shownTables(
        { tables, reservedTableIds, cashingMode, teamMemberStaffIds, staff },
        { staffId, role, filter, search, nowMs },
      ),
    [tables, reservedTableIds, cashingMode, teamMemberStaffIds, staff, staffId, role, filter, search, nowMs],
  );

  return { entries, filter, setFilter };
}
