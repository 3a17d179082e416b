/*
 * Fills the board's place with a message when there are no cards to show; EmptyBoard words it to
 * fit the station filter.
 */
import './placeholders.css';
import { useLocale } from 'use-intl';
import { useTranslator } from '../../../core/i18n/translator';
import { useKitchenDisplaySettings } from '../settings/displaySettings';
import { formatDeviceTime } from '../tickets/deviceTime';

export function Placeholder({ icon, text, detail }: { icon?: string; text: string; detail?: string }) {
  return (
    <div className="kds-placeholder">
      {icon && <span aria-hidden="true">{icon}</span>}
      <p>{text}</p>
      {detail && <p className="hint">{detail}</p>}
    </div>
  );
}

export function EmptyBoard({ updatedAt }: { updatedAt: number }) {
  const t = useTranslator();
  const locale = useLocale();
  // The selector limits redraws to changes of the station choice. With two chosen, the text names
  // both, as in "Grill + Bar".
  const stations = useKitchenDisplaySettings((settings) => settings.stations);
  return (
    <Placeholder
      icon="🧑‍🍳"
      text={stations.length === 0 ? t('kitchen.empty') : t('kitchen.emptyStation', { station: stations.join(' + ') })}
      detail={t('kitchen.updatedAt', { time: formatDeviceTime(updatedAt, locale) })}
    />
  );
}
