import { useEffect, useMemo, useState } from 'react';
import { useRailStore } from '../../../core/navigation/railStore';
import type { FloorPlanData } from '../floor-data/useFloorPlanData';
import { defaultTableFilter, shownTables } from '../floor-view/shownTables';
import { MINUTE_MS } from '../floor-view/tableState';

/** The floor as this operator sees it at this minute. */
export function useShownTables(floor: FloorPlanData, staffId?: string, role?: string) {
  const { tables, reservedTableIds, cashingMode, teamMemberStaffIds, staff } = floor;
  const search = useRailStore((rail) => rail.search);
  const [filter, setFilter] = useState(() => defaultTableFilter(role));
  const [nowMs, setNowMs] = useState(Date.now);

  useEffect(() => setFilter(defaultTableFilter(role)), [role]);

  useEffect(() => {
    const clock = setInterval(() => setNowMs(Date.now()), MINUTE_MS);
    return () => clearInterval(clock);
  }, []);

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
