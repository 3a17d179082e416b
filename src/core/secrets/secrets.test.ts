// @vitest-environment node
import { webcrypto } from 'node:crypto';
import { IDBFactory } from 'fake-indexeddb';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { readStored } from './secretStore';
import { getSecret, putSecret, removeSecret, seal, UnreadableSecretError, unseal } from './secrets';

const TEXT = '{"pin":"4711","note":"ohne Nüsse 🥜 بدون"}';

const clearDevice = () => vi.stubGlobal('indexedDB', new IDBFactory());
const plainHttpCrypto = { getRandomValues: webcrypto.getRandomValues.bind(webcrypto) };

beforeEach(() => void clearDevice());

describe.each([
  ['with WebCrypto', webcrypto],
  ['on plain http', plainHttpCrypto],
])('%s', (_page, pageCrypto) => {
  beforeEach(() => void vi.stubGlobal('crypto', pageCrypto));

  it('opens what it has sealed, and never seals a text twice alike', async () => {
    const [first, second] = [await seal(TEXT), await seal(TEXT)];
    expect(first).not.toBe(second);
    expect([await unseal(first), await unseal(second)]).toEqual([TEXT, TEXT]);
  });

  it('gives callers who come first at once the same key', async () => {
    const texts = ['a', 'b', 'c', ''];
    const sealed = await Promise.all(texts.map(seal));
    expect(await Promise.all(sealed.map(unseal))).toEqual(texts);
  });

  it('cannot open a changed text, a clear one, or one whose key is gone or replaced', async () => {
    const sealed = await seal(TEXT);
    const changed = sealed.replace(/.(?=.{9}$)/, (char) => (char === 'A' ? 'B' : 'A'));
    await expect(unseal(changed)).rejects.toThrow(UnreadableSecretError);
    await expect(unseal(TEXT)).rejects.toThrow(UnreadableSecretError);

    clearDevice();
    await expect(unseal(sealed)).rejects.toThrow(UnreadableSecretError);
    await seal('makes a new key');
    await expect(unseal(sealed)).rejects.toThrow(UnreadableSecretError);
  });

  it('keeps a named secret sealed until it is removed', async () => {
    await putSecret('token', TEXT);
    expect(await getSecret('token')).toBe(TEXT);
    const stored = String(await readStored('secrets', 'token'));
    expect(stored + Buffer.from(stored.split(':').at(-1) ?? '', 'base64')).not.toContain('"pin"');

    await removeSecret('token');
    expect(await getSecret('token')).toBeUndefined();
  });
});

it('keeps a key that cannot be exported', async () => {
  await seal(TEXT);
  const key = (await readStored('keys', 'platform')) as CryptoKey;
  await expect(crypto.subtle.exportKey('raw', key)).rejects.toThrow(/extractable/);
});

it('still opens what was sealed before the page had WebCrypto', async () => {
  vi.stubGlobal('crypto', plainHttpCrypto);
  const sealed = await seal(TEXT);
  vi.stubGlobal('crypto', webcrypto);
  expect(await unseal(sealed)).toBe(TEXT);
});

it('fails without a store, but does not call the secret lost', async () => {
  const sealed = await seal(TEXT);
  vi.stubGlobal('indexedDB', undefined);
  await expect(seal(TEXT)).rejects.toThrow();
  await expect(unseal(sealed)).rejects.not.toBeInstanceOf(UnreadableSecretError);
});
