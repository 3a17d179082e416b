import type { PaymentMethod } from '../../core/api/payment';
import { BedIcon, CardIcon, CashIcon, QrIcon, VoucherIcon } from '../../ui/icons';

export type PayTile = 'CASH' | 'CARD' | 'QR' | 'VOUCHER' | 'ROOM';

/** Labelled `suite.kasse.method.<key>`. */
export const payTiles = [
  { id: 'CASH', key: 'cash', Icon: CashIcon },
  { id: 'CARD', key: 'card', Icon: CardIcon },
  { id: 'QR', key: 'qr', Icon: QrIcon },
  { id: 'VOUCHER', key: 'voucher', Icon: VoucherIcon },
  { id: 'ROOM', key: 'room', Icon: BedIcon },
] as const;

export function toPaymentMethod(tile: PayTile): PaymentMethod {
  if (tile === 'CASH') return 'CASH';
  return tile === 'ROOM' ? 'ROOM_CHARGE' : 'EXTERNAL_TERMINAL';
}

export const PAY_TILE_OF_METHOD = {
  CASH: 'CASH',
  EXTERNAL_TERMINAL: 'CARD',
  ROOM_CHARGE: 'ROOM',
  VOUCHER: 'VOUCHER',
} as const satisfies Record<PaymentMethod, PayTile>;
