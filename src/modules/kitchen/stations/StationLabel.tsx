/*
 * Shows a station by its title, with a spot of its colour if it has one.
 */
import './StationLabel.css';
import type { KdsStation } from '../../../core/api/kitchen';
import { trimmed } from '../../../core/values';

type NamedStation = Pick<KdsStation, 'name'> & Partial<KdsStation>;

/**
 * A missing or blank display name gives way to the technical name.
 */
export const stationTitleOf = ({ displayName, name }: NamedStation): string => trimmed(displayName) ?? name;

export function StationLabel({ station }: { station: NamedStation }) {
  return (
    <span className="station-label">
      {station.color && <i style={{ backgroundColor: station.color }} />}
      <bdi>{stationTitleOf(station)}</bdi>
    </span>
  );
}
