import { withoutHttpScheme } from '../../core/device/endpoints';
import { QrCode } from '../../ui/QrCode';
import { readJsonCode } from './pairingCode';
import './PairingQrCode.css';

export function PairingQrCode({ payloadJson, size = 220 }: { payloadJson: string; size?: number }) {
  const { apiUrl } = readJsonCode(payloadJson);
  return (
    <section className="pairing-qr" lang="de" dir="ltr">
      <p>Tablet koppeln · QR scannen</p>
      <QrCode
        text={payloadJson}
        width={size}
        alt="Pairing-QR"
        fallback={<div className="pairing-qr-pending" style={{ width: size, height: size }} aria-busy="true" />}
      />
      {apiUrl && <p className="hint">{withoutHttpScheme(apiUrl)}</p>}
    </section>
  );
}
