/*
 * Draws the buttons that filter the board by station. The selection lives in the display settings,
 * not in the props, so a tap takes effect wherever those settings are read.
 */
import './StationBar.css';
import type { KdsStation } from '../../../core/api/kitchen';
import { useTranslator } from '../../../core/i18n/translator';
import { useKitchenDisplaySettings } from '../settings/displaySettings';
import { StationLabel } from '../stations/StationLabel';

interface StationBarProps {
  /**
   * Decides which buttons there are; the records only add to their labels, and a name without a
   * record is labelled by the name alone.
   */
  names: string[];
  records: KdsStation[];
  onManage: () => void;
}

export function StationBar({ names, records, onManage }: StationBarProps) {
  const t = useTranslator();
  // An empty selection stands for all stations: the first button is then pressed, and tapping it
  // clears the selection. Several stations can be pressed at once.
  const { stations, setStations, toggleStation } = useKitchenDisplaySettings();

  return (
    <div className="station-bar" role="group" aria-label={t('kitchen.stationFilter')}>
      <button type="button" aria-pressed={stations.length === 0} onClick={() => setStations([])}>
        {t('kitchen.stationAll')}
      </button>
      {names.map((name) => (
        <button key={name} type="button" aria-pressed={stations.includes(name)} onClick={() => toggleStation(name)}>
          <StationLabel station={records.find((record) => record.name === name) ?? { name }} />
        </button>
      ))}
      <button
        type="button"
        aria-label={t('kitchen.stationsTitle')}
        title={t('kitchen.stationsTitle')}
        onClick={onManage}
      >
        ⚙
      </button>
    </div>
  );
}
