const DEPTH_LIMIT = 8;

/** Personal, payment and fiscal-signature fields: their values never leave the terminal. */
export const REDACTED_PROPERTY_KEYS: ReadonlySet<string> = new Set([
  'email',
  'phone',
  'iban',
  'pin',
  'password',
  'name',
  'firstName',
  'lastName',
  'guestName',
  'tseSignature',
  'tseStartSignature',
  'tseEndSignature',
  'tseSerial',
  'sigKey',
  'stripeConnectAccountId',
  'stripeCustomerId',
  'stripeSubId',
  'stripeSubItemId',
  'stripePaymentIntentId',
  'stripeChargeId',
  'stripeCouponId',
  'stripeInvoiceId',
]);

function redactValue(value: unknown, depth: number): unknown {
  if (depth > DEPTH_LIMIT) return '[deep]';
  if (Array.isArray(value)) return value.map((element) => redactValue(element, depth + 1));
  return typeof value === 'object' && value !== null ? redactRecord(value, depth) : value;
}

const redactRecord = (record: object, depth: number): Record<string, unknown> =>
  Object.fromEntries(
    Object.entries(record).map(([key, value]) => [
      key,
      REDACTED_PROPERTY_KEYS.has(key) ? '[redacted]' : redactValue(value, depth + 1),
    ]),
  );

/** Whoever knows a voucher's code can spend it, and the code stands in the address that checks it. */
export const redactVoucherCode = (address: string): string =>
  address.replace(/(\/vouchers\/validate\/)[^/?#]+/, '$1[redacted]');

export const redactProperties = (properties: Record<string, unknown>): Record<string, unknown> =>
  redactRecord(properties, 0);
