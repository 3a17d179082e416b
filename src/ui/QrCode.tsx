import { type ReactNode, useEffect, useState } from 'react';
import { latePiece } from '../core/latePiece';
import { load } from '../core/polling';
import './QrCode.css';

interface QrCodeProps {
  text: string;
  /** In pixels. */
  width: number;
  alt: string;
  /** Shown until the image is ready, and when it cannot be made. */
  fallback?: ReactNode;
}

const encoder = latePiece(() => import('lean-qr'));

async function encode(text: string, width: number): Promise<string> {
  const { generate } = await encoder.load();
  const code = generate(text);
  const margin = 1;
  return code.toDataURL({
    on: [0, 0, 0, 255],
    off: [255, 255, 255, 255],
    pad: margin,
    scale: Math.ceil(width / (code.size + 2 * margin)),
  });
}

export function QrCode({ text, width, alt, fallback }: QrCodeProps) {
  const [image, setImage] = useState<{ text: string; url: string }>();
  useEffect(() => load({ read: () => encode(text, width), onValue: (url) => setImage({ text, url }) }), [text, width]);

  if (image?.text !== text) return fallback;
  return <img className="qr-code" src={image.url} width={width} height={width} alt={alt} />;
}
