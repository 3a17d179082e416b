/*
 * Checks that the session store's list of pending orders follows what became of each sale, with
 * and without an outbox on the stubbed bridge. The tests offer an outbox that answers or refuses,
 * call an operation, and compare the mirror afterwards. The rule behind most cases is that storage
 * comes first: when it fails, the mirror stays as it was. The last group covers when the mobile
 * shell gets an outbox installed.
 */
import { IDBFactory } from 'fake-indexeddb';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import type { Outbox, PendingOrderRow } from '../host/bridge';
import { getBridge } from '../host/host';
import { getSecret } from '../secrets/secrets';
import { useSessionStore } from '../session/sessionStore';
import {
  discardPendingOrder,
  enqueuePendingOrder,
  getBridgeOutbox,
  installMobileOutbox,
  retryPendingOrder,
} from './orderOutbox';
import { SqliteOutbox } from './sqliteOutbox';

const sale = { clientGeneratedId: 'a', payload: { item: 'Espresso' } };
const row: PendingOrderRow = { clientGeneratedId: 'a', payload: '{}', createdAt: 7, status: 'pending', retries: 0 };

const mirror = () => useSessionStore.getState().pendingOrders;
/**
 * Partial, because a host may lack members such as retry and discard.
 */
const offerOutbox = (outbox: Partial<Outbox>) => vi.stubGlobal('velmora', { outbox });
const refuse = () => Promise.reject(new Error('disk full'));

beforeEach(() => {
  useSessionStore.setState({ pendingOrders: [] });
  vi.stubGlobal('velmora', undefined);
});

describe('with an outbox', () => {
  // Two rules meet here: any status but failed is mirrored as queued, so sending becomes queued,
  // and a null lastError is left out altogether. Only toStrictEqual would notice a lastError that
  // is present but undefined.
  it.each([
    [
      { status: 'pending', retries: 0, lastError: null },
      { status: 'queued', retries: 0 },
    ],
    [
      { status: 'sending', retries: 1, lastError: 'busy' },
      { status: 'queued', retries: 1, lastError: 'busy' },
    ],
    [
      { status: 'failed', retries: 5, lastError: 'no' },
      { status: 'failed', retries: 5, lastError: 'no' },
    ],
  ] as const)('mirrors the stored row %o', async (stored, mirrored) => {
    offerOutbox({ enqueue: () => ({ ...row, ...stored }) });
    await enqueuePendingOrder(sale);
    expect(mirror()).toStrictEqual([{ clientGeneratedId: 'a', createdAt: 7, ...mirrored }]);
  });

  it('moves a retried sale to the end, as new but for its time', async () => {
    const failed = { clientGeneratedId: 'a', status: 'failed', retries: 5, lastError: 'no', createdAt: 7 } as const;
    const other = { ...failed, clientGeneratedId: 'b' };
    useSessionStore.setState({ pendingOrders: [failed, other] });
    offerOutbox({ retry: () => undefined });
    await retryPendingOrder('a');
    // The entry keeps createdAt 7 because the retry reads it from the list before replacing the
    // entry; the old lastError goes with the replacement.
    expect(mirror()).toStrictEqual([other, { clientGeneratedId: 'a', status: 'queued', retries: 0, createdAt: 7 }]);
  });

  it.each([
    ['enqueue', () => enqueuePendingOrder({ ...sale, clientGeneratedId: 'b' })],
    ['retry', () => retryPendingOrder('a')],
    ['discard', () => discardPendingOrder('a')],
  ])('leaves the mirror alone when %s fails', async (_name, operation) => {
    // Sale a is listed and b is not, so the unchanged list shows both that b was not added and
    // that a was neither requeued nor removed.
    const pendingOrders = [{ clientGeneratedId: 'a', status: 'failed' as const, retries: 5, createdAt: 7 }];
    useSessionStore.setState({ pendingOrders });
    offerOutbox({ enqueue: refuse, retry: refuse, discard: refuse });
    await expect(operation()).rejects.toThrow('disk full');
    expect(mirror()).toEqual(pendingOrders);
  });

  // An answer counts as stored only when it carries the sale's own id. Without a reason in the
  // answer the error has an empty message.
  it.each([
    [undefined, ''],
    [{ ok: false, error: 'disk full' }, 'disk full'],
  ])('lists no sale that is answered with %o', async (answer, message) => {
    vi.stubGlobal('velmora', { outbox: { enqueue: () => answer } });
    await expect(enqueuePendingOrder(sale)).rejects.toThrow(new Error(message));
    expect(mirror()).toEqual([]);
  });

  it('cannot retry, but can discard, when the outbox offers neither', async () => {
    offerOutbox({ enqueue: () => row });
    await enqueuePendingOrder(sale);
    await expect(retryPendingOrder('a')).rejects.toThrow('OUTBOX_BRIDGE_UNAVAILABLE');
    // Discard is optional on an outbox: the call is skipped and the entry leaves the mirror all
    // the same.
    await discardPendingOrder('a');
    expect(mirror()).toEqual([]);
  });
});

describe('without an outbox', () => {
  // The void matters: Vitest would take a returned function for a clean-up, and a spy is a
  // function.
  beforeEach(() => void vi.spyOn(console, 'warn').mockReturnValue());

  it('keeps the content of a sale until it is discarded', async () => {
    vi.stubGlobal('indexedDB', new IDBFactory());
    // Fixes Date.now, from which the entry takes its createdAt when there is no stored row.
    vi.setSystemTime(7);
    await enqueuePendingOrder(sale);
    expect(mirror()).toEqual([{ clientGeneratedId: 'a', status: 'queued', retries: 0, createdAt: 7 }]);
    expect(await getSecret('pos.offlineSale.a')).toBe('{"item":"Espresso"}');

    await expect(retryPendingOrder('a')).rejects.toThrow('OUTBOX_BRIDGE_UNAVAILABLE');
    await discardPendingOrder('a');
    expect(mirror()).toEqual([]);
    expect(await getSecret('pos.offlineSale.a')).toBeUndefined();
  });

  it('does not report a sale as saved that it cannot keep', async () => {
    // Without IndexedDB the secret cannot be written, and that failure has to come before the
    // entry is listed.
    vi.stubGlobal('indexedDB', undefined);
    await expect(enqueuePendingOrder(sale)).rejects.toThrow();
    expect(mirror()).toEqual([]);
  });
});

describe('installMobileOutbox', () => {
  const nativeShell = { isNativePlatform: () => true };

  it('installs the outbox at once beside other members, and only logs a database that does not open', async () => {
    vi.stubGlobal('Capacitor', nativeShell).stubGlobal('velmora', { platform: 'android' });
    // Replaced on the prototype, since installMobileOutbox creates the instance itself.
    vi.spyOn(SqliteOutbox.prototype, 'open').mockImplementation(refuse);
    const logged = vi.spyOn(console, 'error').mockReturnValue();
    installMobileOutbox();
    // Checked without waiting: the outbox is in place before its database has opened, and the
    // platform member survives.
    expect(getBridge()).toEqual({ platform: 'android', outbox: expect.any(SqliteOutbox) });
    // The refusal reaches the log only in a later microtask, as nobody awaits the opening.
    await vi.waitFor(() => expect(logged).toHaveBeenCalledWith(expect.any(String), new Error('disk full')));
  });

  it.each([
    ['a plain browser', undefined, undefined],
    ['the mobile shell on the web', { isNativePlatform: () => false }, undefined],
    ['a shell with an outbox of its own', nativeShell, { enqueue: () => row }],
  ])('leaves %s as it is', (_host, shell, outbox) => {
    // With no outbox the whole bridge is undefined, not an object with an empty member.
    vi.stubGlobal('Capacitor', shell).stubGlobal('velmora', outbox && { outbox });
    installMobileOutbox();
    expect(getBridgeOutbox()).toBe(outbox);
  });
});
