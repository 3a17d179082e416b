import { useTranslator } from '../../../core/i18n/translator';
import { useLineStore } from '../sale/lines/lineStore';
import { itemCount } from '../sale/lines/lineTotals';
import { ConsumptionSwitch } from './ConsumptionSwitch';

export interface Seat {
  /** Null at the counter. */
  tableName: string | null;
  staffName: string | null;
}

export function CheckoutHead({ tableName, staffName }: Seat) {
  const t = useTranslator();
  const count = useLineStore(itemCount);
  const servedBy = tableName === null ? t('suite.kasse.counterHint') : staffName;

  return (
    <header className="kasse-head">
      <div className="kasse-title">
        <h1>
          <bdi>{tableName ?? t('suite.kasse.counter')}</bdi>
        </h1>
        <p>
          {servedBy && <bdi>{servedBy}</bdi>}
          {servedBy && ' · '}
          <span className="kasse-count">{t('suite.kasse.itemsOnBon', { n: count })}</span>
        </p>
      </div>
      <ConsumptionSwitch className="kasse-consumption" />
    </header>
  );
}
