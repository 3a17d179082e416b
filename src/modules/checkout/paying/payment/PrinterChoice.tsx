import { useTranslator } from '../../../../core/i18n/translator';
import type { PrinterConfig } from '../../../../core/preferences/printers';

interface PrinterChoiceProps {
  printers: readonly PrinterConfig[];
  chosenId: string;
  onChoose: (id: string) => void;
}

export function PrinterChoice({ printers, chosenId, onChoose }: PrinterChoiceProps) {
  const t = useTranslator();
  return (
    <label className="field pay-printer">
      <span>{t('suite.kasse.printerPick')}</span>
      <select value={chosenId} onChange={(event) => onChoose(event.target.value)}>
        {printers.map(({ id, name }) => (
          <option key={id} value={id}>
            {name || t('suite.kasse.printerDefault')}
          </option>
        ))}
      </select>
    </label>
  );
}
