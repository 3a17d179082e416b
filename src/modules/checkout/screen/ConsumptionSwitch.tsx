import { useTranslator } from '../../../core/i18n/translator';
import type { ConsumptionType } from '../../../core/money/tax';
import { Segment } from '../../../ui/Segment';
import { useLineStore } from '../sale/lines/lineStore';
import { chooseConsumptionType } from '../sale/steps/saleStore';

/** Dine-in or takeaway, which decides the VAT. A venue's default of delivery leaves both unpressed. */
export function ConsumptionSwitch({ className, testId }: { className?: string; testId?: string }) {
  const t = useTranslator();
  const consumptionType = useLineStore((store) => store.consumptionType);

  return (
    <Segment<ConsumptionType>
      label={t('termConsumption.ariaToggle')}
      className={className}
      testId={testId}
      choices={['IN_HOUSE', 'TAKEAWAY']}
      labelOf={(type) => t(type === 'IN_HOUSE' ? 'termConsumption.inHouse' : 'termConsumption.takeaway')}
      chosen={consumptionType}
      onChoose={chooseConsumptionType}
    />
  );
}
