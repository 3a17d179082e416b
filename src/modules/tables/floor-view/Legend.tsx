import { useTranslator } from '../../../core/i18n/translator';
import { ScrollStrip } from '../../../ui/ScrollStrip';
import { countTableStates, LEGEND_ORDER, type TableAmpel, tableStateClass } from './tableState';
import './Legend.css';

export function Legend({ states }: { states: readonly TableAmpel[] }) {
  const t = useTranslator();
  const counts = countTableStates(states);
  return (
    <ScrollStrip
      className="table-legend"
      label={t('suite.tische.legendLabel')}
      nudgeLabels={{ start: t('suite.tische.areaPrev'), end: t('suite.tische.areaNext') }}
    >
      {LEGEND_ORDER.map((ampel) => (
        <span key={ampel} className={`legend-chip ${tableStateClass(ampel)}`}>
          <i aria-hidden="true" />
          {t(`suite.tische.ampel.${ampel}`)} <b>{counts[ampel]}</b>
        </span>
      ))}
    </ScrollStrip>
  );
}
