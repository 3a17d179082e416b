import { PairingQrCode } from './PairingQrCode';
import { PairingScanPanel } from './PairingScanPanel';
import { readInjectedPairing } from './pairing';

/** A device that was given a pairing code shows it; any other device can take one. */
export function PairingPanel() {
  const code = readInjectedPairing();
  return code ? <PairingQrCode payloadJson={code} /> : <PairingScanPanel />;
}
