import { memo } from 'react';
import { useTranslator } from '../../../../core/i18n/translator';
import { payTiles } from '../../paying/payment/payTiles';
import type { PayTile } from '../../sale/steps/payMethods';

export interface PayMethodTilesProps {
  payMethod: PayTile;
  onPayMethod(method: PayTile): void;
}

/** Only a preselection: the payment dialog decides which methods can be used. */
export const PayMethodTiles = memo(function PayMethodTiles({ payMethod, onPayMethod }: PayMethodTilesProps) {
  const t = useTranslator();
  return (
    <div className="order-pay-tiles" role="group" aria-label={t('suite.kasse.payMethodLabel')}>
      {payTiles.map(({ id, key, Icon }) => (
        <button
          key={id}
          type="button"
          data-testid={`kasse-paytile-${id}`}
          title={t(`suite.kasse.method.${key}`)}
          aria-label={t(`suite.kasse.method.${key}`)}
          aria-pressed={id === payMethod}
          onClick={() => onPayMethod(id)}
        >
          <Icon />
        </button>
      ))}
    </div>
  );
});
