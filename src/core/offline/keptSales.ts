// The list of waiting sales is easily lost: to a second tab, a full local storage, the device's sign-out. The sales
// themselves are not, and nobody sends those that the terminal keeps: they must not lie unseen.

import type { PendingOrderRow } from '../host/bridge';
import { getSecret, listSecretNames } from '../secrets/secrets';
import type { PendingOrder } from '../session/sessionState';
import { useSessionStore } from '../session/sessionStore';
import { parseJson } from '../storage';
import { isRecord } from '../values';
import { getBridgeOutbox, mirrorOf, SALE_SECRET_PREFIX } from './orderOutbox';
import { SqliteOutbox } from './sqliteOutbox';

/** As a limit of SQLite. */
const ALL_ROWS = -1;

/** The sales that the terminal keeps itself. A host's outbox is the host's affair. */
async function readKeptSales(): Promise<PendingOrderRow[]> {
  const outbox = getBridgeOutbox();
  if (outbox) return outbox instanceof SqliteOutbox ? outbox.list(ALL_ROWS) : [];

  const names = (await listSecretNames()).filter((name) => name.startsWith(SALE_SECRET_PREFIX));
  return Promise.all(
    names.map(async (name) => ({
      clientGeneratedId: name.slice(SALE_SECRET_PREFIX.length),
      // One sale that cannot be opened must not hide the others.
      payload: (await getSecret(name).catch(() => undefined)) ?? '',
      createdAt: Date.now(),
      status: 'pending',
      retries: 0,
    })),
  );
}

/** What the list shows of a kept sale; nothing when it is not known to be this venue's. */
function entryFor(venueId: string, row: PendingOrderRow): PendingOrder | [] {
  const sale = parseJson(row.payload);
  if (!isRecord(sale) || sale.venueId !== venueId) return [];
  const paidAt = isRecord(sale.payment) && sale.payment.paidAt;
  return mirrorOf(typeof paidAt === 'number' ? { ...row, createdAt: paidAt } : row);
}

async function relistKeptSales(): Promise<void> {
  const rows = await readKeptSales();
  const { venueId, pendingOrders, upsertPendingOrder } = useSessionStore.getState();
  if (!venueId) return;
  const listedIds = new Set(pendingOrders.map((order) => order.clientGeneratedId));
  const lacking = rows.filter((row) => !listedIds.has(row.clientGeneratedId)).flatMap((row) => entryFor(venueId, row));
  for (const order of lacking.sort((a, b) => a.createdAt - b.createdAt)) upsertPendingOrder(order);
}

/** A step of the start-up. Looks again after an enrolment, and when the operator changes: another tab may have sold. */
export function keepSalesListed(): () => void {
  const relist = () => relistKeptSales().catch((failure) => console.warn('[outbox] kept sales not read', failure));
  void relist();
  return useSessionStore.subscribe((state, previous) => {
    if (state.venueId !== previous.venueId || state.accessToken !== previous.accessToken) void relist();
  });
}
