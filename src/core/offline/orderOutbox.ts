// Counter sales that could not be booked. The host keeps and sends them; the session store mirrors them for the chip.

import type { OfflineSale, Outbox, PendingOrderRow } from '../host/bridge';
import { getBridge, isNativeMobile, setBridgeOutbox } from '../host/host';
import { askToKeepSecrets, putSecret, removeSecret } from '../secrets/secrets';
import type { PendingOrder } from '../session/sessionState';
import { useSessionStore } from '../session/sessionStore';
import { isRecord, trimmed } from '../values';
import { SqliteOutbox } from './sqliteOutbox';

export const getBridgeOutbox = (): Outbox | undefined => getBridge()?.outbox ?? undefined;

export const SALE_SECRET_PREFIX = 'pos.offlineSale.';

/** The secret that holds a sale's content on a device without an outbox. */
const saleSecretName = (clientGeneratedId: string) => SALE_SECRET_PREFIX + clientGeneratedId;

const freshlyQueued = (clientGeneratedId: string, createdAt = Date.now()): PendingOrder => ({
  clientGeneratedId,
  status: 'queued',
  retries: 0,
  createdAt,
});

export const mirrorOf = ({
  clientGeneratedId,
  status,
  retries,
  lastError,
  createdAt,
}: PendingOrderRow): PendingOrder => ({
  clientGeneratedId,
  status: status === 'failed' ? 'failed' : 'queued',
  retries,
  ...(typeof lastError === 'string' && { lastError }),
  createdAt,
});

async function keepWithoutOutbox({ clientGeneratedId, payload }: OfflineSale): Promise<PendingOrder> {
  console.warn('[outbox] enqueue without bridge — in-memory only');
  await putSecret(saleSecretName(clientGeneratedId), JSON.stringify(payload));
  return freshlyQueued(clientGeneratedId);
}

async function keepInOutbox(outbox: Outbox, sale: OfflineSale): Promise<PendingOrder> {
  const row: PendingOrderRow & { error?: string } = await outbox.enqueue(sale);
  if (row?.clientGeneratedId === sale.clientGeneratedId) return mirrorOf(row);
  // The other calls of a host answer a failure, with its reason: this one may, too.
  throw new Error((isRecord(row) && trimmed(row.error)) || '');
}

/** Fails, and lists nothing, when the sale could not be stored. */
export async function enqueuePendingOrder(sale: OfflineSale): Promise<void> {
  const outbox = getBridgeOutbox();
  const order = outbox ? await keepInOutbox(outbox, sale) : await keepWithoutOutbox(sale);
  useSessionStore.getState().upsertPendingOrder(order);
  if (!outbox || outbox instanceof SqliteOutbox) askToKeepSecrets();
}

export async function retryPendingOrder(clientGeneratedId: string): Promise<void> {
  const outbox = getBridgeOutbox();
  if (!outbox?.retry) throw new Error('OUTBOX_BRIDGE_UNAVAILABLE');
  await outbox.retry(clientGeneratedId);
  const { pendingOrders, upsertPendingOrder } = useSessionStore.getState();
  const listed = pendingOrders.find((order) => order.clientGeneratedId === clientGeneratedId);
  upsertPendingOrder(freshlyQueued(clientGeneratedId, listed?.createdAt));
}

export async function discardPendingOrder(clientGeneratedId: string): Promise<void> {
  const outbox = getBridgeOutbox();
  if (outbox) {
    await outbox.discard?.(clientGeneratedId);
  } else {
    // A leftover is only listed again later; an entry that cannot be discarded would be worse.
    await removeSecret(saleSecretName(clientGeneratedId)).catch((failure) =>
      console.error('[outbox] discarded sale not removed', failure),
    );
  }
  useSessionStore.getState().removePendingOrder(clientGeneratedId);
}

/** A step of the start-up: the mobile shell brings no outbox of its own. */
export function installMobileOutbox(): void {
  if (getBridgeOutbox() || !isNativeMobile()) return;
  const outbox = new SqliteOutbox();
  setBridgeOutbox(outbox);
  outbox.open().catch((failure) => console.error('[mobile-outbox] init failed', failure));
}
