// The platform's own detector. Not every browser has one, and TypeScript's library does not describe it.

export interface QrDetector {
  detect(picture: HTMLVideoElement): Promise<{ rawValue?: string }[]>;
}

const platform = globalThis as { BarcodeDetector?: new (options: { formats: string[] }) => QrDetector };

export const canScanQr = (): boolean => platform.BarcodeDetector !== undefined;

export function createQrDetector(): QrDetector {
  if (!platform.BarcodeDetector) throw new Error('This platform has no QR detector');
  return new platform.BarcodeDetector({ formats: ['qr_code'] });
}
