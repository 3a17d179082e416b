import type { StaffMember } from '../../core/api/auth';
import { apiClient } from '../../core/api/client';
import { getBridge } from '../../core/host/host';
import { load } from '../../core/polling';
import { isRecord } from '../../core/values';

export interface StaffList {
  staff: StaffMember[];
  /** The server did not answer; this is what the desktop shell remembered. */
  isCached: boolean;
}

/** Reads the venue's staff once and returns its own stop. `onError`: neither the server nor the cache has a list. */
export function loadStaffList(venueId: string, onList: (list: StaffList) => void, onError?: () => void): () => void {
  return load({
    read: () => readFromServer(venueId).catch(() => readFromCache(venueId)),
    onValue(list) {
      onList(list);
      // Without the cache the terminal only lacks names while it is offline.
      if (!list.isCached) writeToCache(venueId, list.staff).catch(() => {});
    },
    onError,
  });
}

const isMember = (entry: unknown) => isRecord(entry) && typeof entry.id === 'string' && typeof entry.name === 'string';

async function readFromServer(venueId: string): Promise<StaffList> {
  const staff = await apiClient.auth.listStaff(venueId);
  if (!Array.isArray(staff)) throw new Error('The server sent no staff list');
  return { staff: staff.filter(isMember), isCached: false };
}

async function readFromCache(venueId: string): Promise<StaffList> {
  const staff = await getBridge()?.cache?.getStaff?.(venueId);
  if (!staff?.length) throw new Error('No staff list is cached');
  return { staff: staff.filter(isMember), isCached: true };
}

const writeToCache = async (venueId: string, staff: StaffMember[]) => getBridge()?.cache?.putStaff?.(venueId, staff);
