// For values that come from outside: storage, hosts, the server, a catch clause.

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

export const asText = (value: unknown): string | undefined => (typeof value === 'string' ? value : undefined);

/** The text without surrounding blanks; undefined when it is no text or nothing is left. */
export const trimmed = (value: unknown): string | undefined => asText(value)?.trim() || undefined;

/** What a failure says of itself. */
export const messageOf = (failure: unknown): string =>
  (isRecord(failure) ? asText(failure.message) : undefined) ?? String(failure);

/** The message of a failure that carries one; undefined for any other. */
export const ownMessageOf = (failure: unknown): string | undefined =>
  isRecord(failure) ? trimmed(failure.message) : undefined;
