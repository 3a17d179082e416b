import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';

// The key lives and dies with the process, like the state: a keyed hash is enough, and a venue starts at once.
const key = randomBytes(32);

export const hashOf = (secret: string): string => createHmac('sha256', key).update(secret).digest('base64url');

export function matchesHash(secret: string, hash: string): boolean {
  const [expected, given] = [Buffer.from(hashOf(secret)), Buffer.from(hash)];
  return expected.length === given.length && timingSafeEqual(expected, given);
}

export const newId = (prefix: string): string => `${prefix}-${randomBytes(9).toString('hex')}`;
