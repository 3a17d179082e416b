/*
 * Derives an order's demo signature from its signing record and the venue's delay, without storing
 * anything.
 */
import type { TseSignature } from '../../../src/core/api/orders';
import type { Order, Venue } from '../state';

/** Made up, and like a real one there only some time after the payment. */
export function signatureOf({ signatureDelayMs }: Venue, { id, signing }: Order): TseSignature | undefined {
  if (!signing || signatureDelayMs === 'never') return undefined;
  // Started at 10:00:00 with a delay of 5000, the order has no signature until 10:00:05. After
  // that the same order and delay give the same values at each call.
  const signedAt = signing.startedAt + signatureDelayMs;
  if (Date.now() < signedAt) return undefined;
  return {
    fiskalyTxId: `DEMO-TX-${signing.counter}`,
    serialNumber: 'DEMO-TSE-0001',
    signatureCounter: signing.counter,
    signatureValue: `DEMO-SIGNATUR-${Buffer.from(id).toString('base64')}`,
    startTime: new Date(signing.startedAt).toISOString(),
    endTime: new Date(signedAt).toISOString(),
  };
}
