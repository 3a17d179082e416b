import { useTranslator } from '../../../core/i18n/translator';
import { useLineStore } from '../sale/lines/lineStore';

const CHOICES = [
  { type: 'IN_HOUSE', label: 'termConsumption.inHouse', testId: 'in-house' },
  { type: 'TAKEAWAY', label: 'termConsumption.takeaway', testId: 'takeaway' },
] as const;

/** Dine-in or takeaway, which decides the VAT. A venue's default of delivery leaves both unpressed. */
export function ConsumptionSwitch({ className = '', testId }: { className?: string; testId?: string }) {
  const t = useTranslator();
  const consumptionType = useLineStore((store) => store.consumptionType);
  const setConsumptionType = useLineStore((store) => store.setConsumptionType);

  return (
    <div
      className={`segment ${className}`}
      role="group"
      aria-label={t('termConsumption.ariaToggle')}
      data-testid={testId && `${testId}-segment`}
    >
      {CHOICES.map((choice) => (
        <button
          key={choice.type}
          type="button"
          aria-pressed={consumptionType === choice.type}
          data-testid={testId && `${testId}-${choice.testId}`}
          onClick={() => setConsumptionType(choice.type)}
        >
          {t(choice.label)}
        </button>
      ))}
    </div>
  );
}
