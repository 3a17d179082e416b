import type { PaymentMethod } from '../../../../core/api/payment';

export type PayTile = 'CASH' | 'CARD' | 'QR' | 'VOUCHER' | 'ROOM';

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
