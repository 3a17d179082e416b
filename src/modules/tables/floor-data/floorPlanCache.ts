// The desktop shell keeps the last good plan of each area, for when the server cannot be reached.

import type { FloorPlan } from '../../../core/api/tables';
import type { CachedFloorPlan } from '../../../core/host/bridge';
import { getBridge } from '../../../core/host/host';
import { isFloorPlan } from '../answers';

export const cacheKeyOf = (venueId: string, areaId: string | null): string => `${venueId}:${areaId ?? 'default'}`;

export async function cacheFloorPlan(key: string, plan: CachedFloorPlan): Promise<void> {
  try {
    await getBridge()?.cache?.putFloorPlan?.(key, plan);
  } catch {
    // Without the cache the terminal only lacks the plan while it is offline.
  }
}

/** The team in a plan is that of the operator who asked for it, and is handed to nobody else. */
export async function readCachedFloorPlan(key: string, operatorStaffId?: string): Promise<FloorPlan | undefined> {
  try {
    const plan = await getBridge()?.cache?.getFloorPlan?.(key);
    if (!plan || !isFloorPlan(plan)) return undefined;
    return operatorStaffId && plan.operatorStaffId === operatorStaffId ? plan : { ...plan, teamMemberStaffIds: [] };
  } catch {
    return undefined;
  }
}
