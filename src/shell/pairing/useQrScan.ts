import { useEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { createQrDetector, type QrDetector } from './qrDetector';

interface ScanHandlers {
  /** Gets the text of every code in the picture, frame after frame, until the scan is ended. */
  onCode: (text: string) => Promise<unknown>;
  onCameraFailure: () => void;
}

/** Looks for QR codes with the rear camera. While `isScanning`, the screen shows a video element with `videoRef`. */
export function useQrScan({ onCode, onCameraFailure }: ScanHandlers) {
  const videoRef = useRef<HTMLVideoElement>(null);
  const scanRef = useRef<AbortController>(undefined);
  const [isScanning, setIsScanning] = useState(false);

  useEffect(() => () => scanRef.current?.abort(), []);

  function stopQrScan(): void {
    scanRef.current?.abort();
    setIsScanning(false);
  }

  async function startQrScan(): Promise<void> {
    scanRef.current?.abort();
    scanRef.current = new AbortController();
    const { signal } = scanRef.current;
    try {
      const stream = await openRearCamera(signal);
      if (signal.aborted) return;
      // The video element only exists once the scanning view is drawn.
      flushSync(() => setIsScanning(true));
      const video = videoRef.current;
      if (!video) return stopQrScan();
      video.srcObject = stream;
      video.play().catch(() => {});
      detectEveryFrame(createQrDetector(), video, onCode, signal);
    } catch {
      if (signal.aborted) return;
      stopQrScan();
      onCameraFailure();
    }
  }

  return { isScanning, videoRef, startQrScan, stopQrScan };
}

/** The camera goes off with the signal, also when it is granted only after the scan has ended. */
async function openRearCamera(signal: AbortSignal): Promise<MediaStream> {
  const stream = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } });
  const release = () => {
    for (const track of stream.getTracks()) track.stop();
  };
  if (signal.aborted) release();
  else signal.addEventListener('abort', release);
  return stream;
}

function detectEveryFrame(
  detector: QrDetector,
  video: HTMLVideoElement,
  onCode: ScanHandlers['onCode'],
  signal: AbortSignal,
): void {
  let frame = requestAnimationFrame(detect);
  signal.addEventListener('abort', () => cancelAnimationFrame(frame));

  async function detect() {
    try {
      for (const { rawValue } of await detector.detect(video)) {
        if (rawValue && !signal.aborted) await onCode(rawValue);
      }
    } catch {
      // Detection fails until the camera delivers its first picture; the next frame is tried.
    }
    if (!signal.aborted) frame = requestAnimationFrame(detect);
  }
}
