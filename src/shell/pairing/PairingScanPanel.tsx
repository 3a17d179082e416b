import { useState } from 'react';
import { reloadPage } from '../../core/host/host';
import { SetupActions, SetupLink, SetupPanel } from '../sign-in/SetupPanel';
import { SignInError } from '../sign-in/SignInPage';
import { applyPairingCode } from './pairing';
import { canScanQr } from './qrDetector';
import { useQrScan } from './useQrScan';
import './PairingScanPanel.css';

export function PairingScanPanel() {
  const [isOpen, setIsOpen] = useState(false);
  const [pastedCode, setPastedCode] = useState('');
  const [message, setMessage] = useState<string>();
  const { isScanning, videoRef, startQrScan, stopQrScan } = useQrScan({
    onCode: pair,
    onCameraFailure: () => setMessage('Kamera nicht verfügbar — Code einfügen.'),
  });

  async function pair(code: string): Promise<boolean> {
    if (!(await applyPairingCode(code))) return false;
    stopQrScan();
    reloadPage();
    return true;
  }

  async function pairWithPastedCode() {
    setMessage(undefined);
    if (!(await pair(pastedCode))) setMessage('Ungültiger Kopplungs-Code.');
  }

  function scan() {
    setMessage(undefined);
    if (canScanQr()) startQrScan();
    else setMessage('QR-Scan auf diesem Gerät nicht verfügbar — Code einfügen.');
  }

  function close() {
    // The camera may still be waiting for its permission.
    stopQrScan();
    setMessage(undefined);
    setIsOpen(false);
  }

  if (!isOpen) {
    return <SetupLink onClick={() => setIsOpen(true)}>📷 Kasse koppeln</SetupLink>;
  }

  return (
    <SetupPanel className="pairing-scan">
      <h2>Kasse koppeln</h2>
      {isScanning ? (
        <>
          <video ref={videoRef} playsInline muted />
          <SetupLink onClick={stopQrScan}>Scan abbrechen</SetupLink>
        </>
      ) : (
        <>
          <button type="button" className="btn" onClick={scan}>
            QR scannen
          </button>
          <label className="field">
            <span>… oder Kopplungs-Code einfügen</span>
            <textarea
              rows={3}
              placeholder='{"apiUrl":"http://192.168.1.10:4900", …}'
              autoCapitalize="off"
              spellCheck={false}
              value={pastedCode}
              onChange={(event) => setPastedCode(event.target.value)}
            />
          </label>
          <SetupActions>
            <button type="button" className="btn" disabled={!pastedCode.trim()} onClick={pairWithPastedCode}>
              Koppeln
            </button>
            <SetupLink onClick={close}>Schließen</SetupLink>
          </SetupActions>
        </>
      )}
      <SignInError text={message} />
    </SetupPanel>
  );
}
