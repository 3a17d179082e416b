/*
 * Keeps staff lists and floor plans for the desktop shell in local storage, so that they outlast a
 * reload. Reads and writes alike pass through entry(), which checks the "cache" fault first; as
 * the methods are async, its throw reaches the caller as a rejection.
 */
import type { StaffMember } from '../../../src/core/api/auth';
import type { CachedFloorPlan, DesktopCache } from '../../../src/core/host/bridge';
import { diskFile } from '../disk';
import type { DesktopFaults } from './desktopFaults';

export function createCache(faults: DesktopFaults): DesktopCache {
  // Staff of venue "v1" lie in "desktop.cache.staff.v1"; what was never written reads as null.
  function entry<Content>(kind: string, key: string) {
    faults.throwIfOn('cache');
    return diskFile<Content | null>(`desktop.cache.${kind}.${key}`, null);
  }

  return {
    putStaff: async (venueId, staff) => entry('staff', venueId).write(staff),
    getStaff: async (venueId) => entry<StaffMember[]>('staff', venueId).read(),
    putFloorPlan: async (key, plan) => entry('floorPlan', key).write(plan),
    getFloorPlan: async (key) => entry<CachedFloorPlan>('floorPlan', key).read(),
  };
}
