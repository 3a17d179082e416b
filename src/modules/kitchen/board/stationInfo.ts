import { apiClient } from '../../../core/api/client';
import { load } from '../../../core/polling';
import { trimmed } from '../../../core/values';
import { requireList } from '../requireList';
import type { BoardStore, VenueAccess } from './boardStore';

/**
 * Three requests, each for itself. The board works without them, so a failure is silent and changes nothing: a station
 * bar that came and went would move the whole board under the cook's finger.
 */
export function loadStationInfo({ token, venueId }: VenueAccess, store: BoardStore): void {
  if (!store.getState().isOpen) return;
  load({
    read: () => apiClient.kds.stations(token, venueId).then(requireList),
    onValue: (names) => store.setState({ stationNames: [...new Set(names.filter(trimmed))] }),
  });
  load({
    read: () => apiClient.kdsStations.list(token, venueId).then(requireList),
    onValue: (stationRecords) => store.setState({ stationRecords }),
  });
  load({
    read: () => apiClient.kds.config(token, venueId).then(({ autoFire }) => Boolean(autoFire)),
    onValue: (autoFire) => store.setState({ autoFire }),
  });
}
