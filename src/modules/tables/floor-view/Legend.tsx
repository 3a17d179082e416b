import { useTranslator } from '../../../core/i18n/translator';
import { ScrollStrip } from '../../../ui/ScrollStrip';
import { countTableStates, LEGEND_ORDER, type TableAmpel, tableStateClass } from './tableState';
import './Legend.css';

/** `states` is null while the floor is not known, which is not the same as an empty one. */
export function Legend({ states }: { states: readonly TableAmpel[] | null }) {
  const t = useTranslator();
  const counts = states && countTableStates(states);
  return (
    <ScrollStrip
      className="table-legend"
      label={t('suite.tische.legendLabel')}
      nudgeLabels={{ start: t('suite.tische.areaPrev'), end: t('suite.tische.areaNext') }}
    >
      {LEGEND_ORDER.map((ampel) => (
        <span key={ampel} className={`legend-chip ${tableStateClass(ampel)}`}>
          <i aria-hidden="true" />
          {t(`suite.tische.ampel.${ampel}`)} <b>{counts?.[ampel] ?? '–'}</b>
        </span>
      ))}
    </ScrollStrip>
  );
}
