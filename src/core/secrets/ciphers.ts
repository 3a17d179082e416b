import { refetchable } from '../latePiece';

export type Bytes = Uint8Array<ArrayBuffer>;

/** AES-GCM with a key of 256 bits. */
interface Cipher<Key = unknown> {
  /** Names its key in the store and stands in every text that it has sealed. */
  name: string;
  createKey(): Promise<Key>;
  encrypt(key: Key, nonce: Bytes, clear: Bytes): Promise<ArrayBuffer | Uint8Array>;
  decrypt(key: Key, nonce: Bytes, encrypted: Bytes): Promise<ArrayBuffer | Uint8Array>;
}

export const randomBytes = (length: number): Bytes => crypto.getRandomValues(new Uint8Array(length));

const platformCipher: Cipher<CryptoKey> = {
  name: 'platform',
  createKey: () => crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']),
  encrypt: (key, iv, clear) => crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, clear),
  decrypt: (key, iv, encrypted) => crypto.subtle.decrypt({ name: 'AES-GCM', iv }, key, encrypted),
};

const SOFTWARE = 'software';

const importAes = refetchable(() => import('@noble/ciphers/aes.js'));

async function loadSoftwareCipher(): Promise<Cipher<Bytes>> {
  const { gcm } = await importAes();
  return {
    name: SOFTWARE,
    createKey: async () => randomBytes(32),
    encrypt: async (key, nonce, clear) => gcm(key, nonce).encrypt(clear),
    decrypt: async (key, nonce, encrypted) => gcm(key, nonce).decrypt(encrypted),
  };
}

/** Pages on plain http have none. */
const hasWebCrypto = (): boolean => crypto.subtle !== undefined;

export const loadBestCipher = async (): Promise<Cipher> => (hasWebCrypto() ? platformCipher : loadSoftwareCipher());

export const loadCipher = async (name: string): Promise<Cipher> =>
  name === SOFTWARE ? loadSoftwareCipher() : platformCipher;

// The first secret is sealed when the network has just failed: too late to fetch the cipher then.
loadBestCipher().catch((failure) => console.error('[secrets] cipher not loaded', failure));
