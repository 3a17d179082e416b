/*
 * Issues and checks signed tokens of the form header.claims.signature, using the process's key, so
 * a token from before a restart no longer matches.
 */
import { hashOf, matchesHash } from './secrets';

/** Of an operator (`venueId`, `staffId`) or of an owner's account (`organizationId`). Tokens do not expire. */
export interface Claims {
  role: string;
  venueId?: string;
  staffId?: string;
  organizationId?: string;
}

const encode = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url');

export function issueToken(claims: Claims): string {
  const content = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode(claims)}`;
  return `${content}.${hashOf(content)}`;
}

export function verifyToken(token: string | undefined): Claims | undefined {
  // A missing token ends up with an empty signature, which matches no hash.
  const [header, claims = '', signature = ''] = token?.split('.') ?? [];
  // Comes before the parsing, so that JSON.parse sees only claims signed with this key.
  if (!matchesHash(`${header}.${claims}`, signature)) return undefined;
  return JSON.parse(Buffer.from(claims, 'base64url').toString());
}
