import { type MessageKey, useTranslator } from '../../../../core/i18n/translator';
import type { PayTile } from '../../sale/steps/payMethods';
import { payTiles } from './payTiles';

interface MethodTilesProps {
  method: PayTile;
  hasTableQr: boolean;
  hasOrder: boolean;
  hasHotelModule: boolean;
  isLocked: boolean;
  onMethod: (tile: PayTile) => void;
}

export function MethodTiles({ method, hasTableQr, hasOrder, hasHotelModule, isLocked, onMethod }: MethodTilesProps) {
  const t = useTranslator();
  const obstacles: Partial<Record<PayTile, MessageKey>> = {
    QR: hasTableQr ? undefined : 'suite.kasse.actionHint.needsTableQr',
    VOUCHER: hasOrder ? undefined : 'suite.kasse.actionHint.needsOrder',
    ROOM: hasHotelModule ? undefined : 'suite.kasse.actionHint.needsHotel',
  };

  return (
    <div className="pay-methods" role="group" aria-label={t('suite.kasse.payMethodLabel')}>
      {payTiles.map(({ id, key, Icon }) => {
        const obstacle = obstacles[id];
        const label = t(`suite.kasse.method.${key}`);
        return (
          <button
            key={id}
            type="button"
            aria-label={label}
            aria-pressed={id === method}
            title={obstacle && t(obstacle)}
            disabled={isLocked || obstacle !== undefined}
            onClick={() => onMethod(id)}
          >
            <Icon size={22} />
            <span>{label}</span>
          </button>
        );
      })}
    </div>
  );
}
