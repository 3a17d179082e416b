// Secrets at rest: queued PINs, queued sales, the pairing token. Every call rejects when it cannot do its work;
// nothing ever falls back to clear text.

import { type Bytes, loadBestCipher, loadCipher, randomBytes } from './ciphers';
import { listStored, readStored, removeStored, storeUnlessPresent, writeStored } from './secretStore';

const PREFIX = 'sealed';
const NONCE_BYTES = 12;

/** The text is damaged or its key is gone. After any other failure of `unseal` a later attempt may succeed. */
export class UnreadableSecretError extends Error {
  constructor(options?: ErrorOptions) {
    super('SECRET_UNREADABLE', options);
  }
}

const toBase64 = (bytes: ArrayBuffer | Uint8Array): string =>
  btoa(Array.from(new Uint8Array(bytes), (byte) => String.fromCharCode(byte)).join(''));

const fromBase64 = (text: string): Bytes => Uint8Array.from(atob(text), (char) => char.charCodeAt(0));

export const isSealed = (text: string): boolean => text.startsWith(`${PREFIX}:`);

/** A text that can be stored anywhere and that only this device can open. */
export async function seal(text: string): Promise<string> {
  const cipher = await loadBestCipher();
  const key =
    (await readStored('keys', cipher.name)) ??
    (await storeUnlessPresent('keys', cipher.name, await cipher.createKey()));
  const nonce = randomBytes(NONCE_BYTES);
  const encrypted = await cipher.encrypt(key, nonce, new TextEncoder().encode(text));
  return [PREFIX, cipher.name, toBase64(nonce), toBase64(encrypted)].join(':');
}

export async function unseal(sealed: string): Promise<string> {
  const [prefix, cipherName, nonce, encrypted] = sealed.split(':');
  if (prefix !== PREFIX || !cipherName || !nonce || !encrypted) throw new UnreadableSecretError();
  const cipher = await loadCipher(cipherName);
  const key = await readStored('keys', cipher.name);
  try {
    return new TextDecoder().decode(await cipher.decrypt(key, fromBase64(nonce), fromBase64(encrypted)));
  } catch (cause) {
    throw new UnreadableSecretError({ cause });
  }
}

export const putSecret = async (name: string, text: string): Promise<void> =>
  writeStored('secrets', name, await seal(text));

export async function getSecret(name: string): Promise<string | undefined> {
  const sealed = await readStored('secrets', name);
  return typeof sealed === 'string' ? unseal(sealed) : undefined;
}

export const listSecretNames = (): Promise<string[]> => listStored('secrets');

export const removeSecret = (name: string): Promise<void> => removeStored('secrets', name);

/** Unless it is asked, a browser may clear keys and secrets when the disk runs short. It is free to refuse. */
export function askToKeepSecrets(): void {
  navigator.storage?.persist?.().catch(() => {});
}
