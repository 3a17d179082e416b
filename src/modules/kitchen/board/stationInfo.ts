import { apiClient } from '../../../core/api/client';
import { trimmed } from '../../../core/values';
import { requireList } from '../requireList';
import type { BoardStore, VenueAccess } from './boardStore';

/** Three requests, each for itself. The board works without them, so their failures are silent. */
export function loadStationInfo({ token, venueId }: VenueAccess, store: BoardStore): void {
  if (!store.getState().isOpen) return;
  apiClient.kds
    .stations(token, venueId)
    .then((names) => [...new Set(requireList(names).filter(trimmed))])
    .catch(() => [])
    .then((stationNames) => store.setState({ stationNames }));
  apiClient.kdsStations
    .list(token, venueId)
    .then(requireList)
    .catch(() => [])
    .then((stationRecords) => store.setState({ stationRecords }));
  apiClient.kds
    .config(token, venueId)
    .then((config) => Boolean(config.autoFire))
    .catch(() => false)
    .then((autoFire) => store.setState({ autoFire }));
}
