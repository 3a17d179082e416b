/** Random base-36 characters. */
export const randomChars = (length = 6): string =>
  Array.from(crypto.getRandomValues(new Uint32Array(length)), (value) => (value % 36).toString(36)).join('');

/** Pages on plain http have no UUID generator. */
export const randomUuid = (): string | undefined => crypto.randomUUID?.();
