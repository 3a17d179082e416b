import { useEffect, useEffectEvent } from 'react';
import { apiClient } from '../../../../core/api/client';
import { resolvePayUrl } from '../../../../core/device/endpoints';
import { useTranslator } from '../../../../core/i18n/translator';
import { poll } from '../../../../core/polling';
import { QrCode } from '../../../../ui/QrCode';
import { payLink } from './payLink';
import './PayAtTableQr.css';

const QR_WIDTH = 240;
const WATCH_EVERY_MS = 5000;

interface PayAtTableQrProps {
  accessToken: string;
  venueId: string;
  orderId?: string | null;
  tableQrToken?: string | null;
  /** The order has left the venue's active orders. */
  onPaid: () => void;
}

export function PayAtTableQr({ accessToken, venueId, orderId, tableQrToken, onPaid }: PayAtTableQrProps) {
  const t = useTranslator();
  const link = payLink(resolvePayUrl(), tableQrToken);
  const reportPaid = useEffectEvent(onPaid);

  useEffect(() => {
    if (!link || !orderId) return;
    const stop = poll({
      read: () => apiClient.orders.active(accessToken, venueId),
      everyMs: WATCH_EVERY_MS,
      firstAfterMs: WATCH_EVERY_MS,
      onValue(orders) {
        if (orders.some(({ id }) => id === orderId)) return;
        stop();
        reportPaid();
      },
    });
    return stop;
  }, [link, orderId, accessToken, venueId]);

  return (
    <div className="table-qr">
      {link && <QrCode text={link} width={QR_WIDTH} alt={t('suite.kasse.qrAlt')} />}
      <p>{t(link ? 'suite.kasse.qrHint' : 'suite.kasse.qrUnavailable')}</p>
    </div>
  );
}
