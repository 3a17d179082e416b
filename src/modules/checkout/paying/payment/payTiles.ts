import { BedIcon, CardIcon, CashIcon, QrIcon, VoucherIcon } from '../../../../ui/icons';

/** Labelled `suite.kasse.method.<key>`. */
export const payTiles = [
  { id: 'CASH', key: 'cash', Icon: CashIcon },
  { id: 'CARD', key: 'card', Icon: CardIcon },
  { id: 'QR', key: 'qr', Icon: QrIcon },
  { id: 'VOUCHER', key: 'voucher', Icon: VoucherIcon },
  { id: 'ROOM', key: 'room', Icon: BedIcon },
] as const;
