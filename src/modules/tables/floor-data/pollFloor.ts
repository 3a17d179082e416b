import { apiClient } from '../../../core/api/client';
import { poll } from '../../../core/polling';
import { withGuestCounts } from '../../../service/order-state/guestCounts';
import { checked, isFloorPlan, isStatusList } from '../answers';
import { cacheFloorPlan, cacheKeyOf, readCachedFloorPlan } from './floorPlanCache';
import type { FloorReading } from './floorState';

export const FLOOR_PLAN_POLL_MS = 8000;

interface FloorSource {
  token: string;
  venueId: string;
  /** Without one the server answers with the venue's default plan. */
  areaId: string | null;
  isDefaultArea: boolean;
  operatorStaffId?: string;
  describe: (failure: unknown) => string;
}

/** Reads one area again and again, for a screen that shows no tables yet. Returns its own stop. */
export function pollFloor(source: FloorSource, onReading: (reading: FloorReading) => void): () => void {
  const { token, venueId, areaId, isDefaultArea, operatorStaffId, describe } = source;
  const areaKey = cacheKeyOf(venueId, areaId);
  // A start without a server has no list of areas either, and asks the cache for the default.
  const cacheKeys = isDefaultArea ? [areaKey, cacheKeyOf(venueId, null)] : [areaKey];
  let areTablesShown = false;

  async function read(): Promise<FloorReading> {
    const [planAnswer, statusAnswer] = await Promise.allSettled([
      withGuestCounts(checked(apiClient.tables.floorPlan(token, venueId, areaId), isFloorPlan)),
      checked(apiClient.tables.status(token, venueId, areaId), isStatusList),
    ]);
    const status = statusAnswer.status === 'fulfilled' ? statusAnswer.value : undefined;
    if (planAnswer.status === 'fulfilled') return { plan: planAnswer.value, status };
    if (areTablesShown) return { status };

    const plan = await readCachedFloorPlan(areaKey, operatorStaffId);
    if (plan) return { plan, fromCache: true, status };
    return { error: describe(planAnswer.reason), status };
  }

  return poll({
    everyMs: FLOOR_PLAN_POLL_MS,
    read,
    onValue(reading) {
      const { plan, fromCache } = reading;
      onReading(reading);
      if (!plan) return;
      areTablesShown = plan.tables.length > 0;
      if (!fromCache) for (const key of cacheKeys) void cacheFloorPlan(key, { ...plan, operatorStaffId });
    },
  });
}
