/*
 * Draws a scrolling strip with one button per area and reports a press by the area's id. The
 * parent keeps the choice, which returns as activeAreaId and marks the pressed button.
 */
import type { FloorPlanArea } from '../../../core/api/tables';
import { useTranslator } from '../../../core/i18n/translator';
import { ScrollStrip } from '../../../ui/ScrollStrip';
import './AreaBar.css';

interface AreaBarProps {
  areas: readonly FloorPlanArea[];
  activeAreaId: string | null;
  onPick(areaId: string): void;
}

export function AreaBar({ areas, activeAreaId, onPick }: AreaBarProps) {
  const t = useTranslator();
  // With a single area, or while the list is still empty, there is nothing to choose.
  if (areas.length < 2) return null;
  return (
    <ScrollStrip
      className="area-bar"
      label={t('suite.tische.areaLabel')}
      nudgeLabels={{ start: t('suite.tische.areaPrev'), end: t('suite.tische.areaNext') }}
    >
      {areas.map(({ id, name, tableCount }) => (
        <button key={id} type="button" className="area" aria-pressed={id === activeAreaId} onClick={() => onPick(id)}>
          <bdi>{name}</bdi> <small className="hint">{t('suite.tische.areaTableCount', { n: tableCount })}</small>
        </button>
      ))}
    </ScrollStrip>
  );
}
