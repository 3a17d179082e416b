/*
 * Stores sales in SQLite with their content sealed, and writes an audit log of what happened to
 * them. Every statement goes through two private helpers, which wait for the one shared opening of
 * the database. A sale starts as pending, may become sending, returns to pending or ends as failed
 * after an attempt, and its row is deleted once it is synced or discarded. Changes are written
 * before their audit line, as separate statements, so a failure between them leaves a change
 * without its line.
 */
import type { SQLiteDBConnection } from '@capacitor-community/sqlite';
import type { OfflineSale, Outbox, PendingOrderRow } from '../host/bridge';
import { isSealed, seal, UnreadableSecretError, unseal } from '../secrets/secrets';
import { openOutboxDatabase } from './sqliteOutboxDatabase';

export type AuditKind = 'enqueue' | 'ack' | 'nack' | 'retry' | 'discard' | `conflict-${string}`;

/**
 * A row of sync_audit_log; ts is in milliseconds since the epoch.
 */
export interface SyncAuditEntry {
  id: number;
  ts: number;
  kind: AuditKind;
  docId: string;
  detail: string | null;
}

interface FailedAttempt {
  clientGeneratedId: string;
  error: string;
  maxRetries?: number;
}

interface ConflictResolution {
  docId: string;
  choice: string;
  reason?: string;
}

type SqlValue = string | number | null;

// Each statement stands alone: operations overlap, and the plug-in allows only one transaction at a time.
const IN_TRANSACTION = false;

/** A sale that cannot be opened is never dropped: it stays sealed and is listed as failed, so that nobody sends it. */
async function withOpenPayload(row: PendingOrderRow): Promise<PendingOrderRow> {
  // A payload stored in the clear passes through unchanged.
  if (!isSealed(row.payload)) return row;
  try {
    return { ...row, payload: await unseal(row.payload) };
  } catch (failure) {
    // Only an unreadable secret marks the sale as failed. Other failures, such as a key store that
    // is away for a moment, reach the caller, and the stored row is not changed in either case.
    if (!(failure instanceof UnreadableSecretError)) throw failure;
    return { ...row, status: 'failed', lastError: failure.message };
  }
}

/** The mobile shell's order outbox. The terminal adds, resets and discards; the rest serves whoever sends the sales. */
export class SqliteOutbox implements Outbox {
  #opening?: Promise<SQLiteDBConnection>;

  /** Opened once for the life of the page; a failure is remembered too. */
  open(): Promise<SQLiteDBConnection> {
    // Assigned before anything is awaited, so overlapping first calls share one opening.
    this.#opening ??= openOutboxDatabase();
    return this.#opening;
  }

  /**
   * Safe to repeat for the same id: the first sale stays as stored and is answered again, whatever
   * the new payload holds.
   */
  async enqueue({ clientGeneratedId, payload }: OfflineSale): Promise<PendingOrderRow> {
    const json = JSON.stringify(payload);
    // Taken before the sealing is awaited, so the time is that of the call.
    const createdAt = Date.now();
    await this.#run(
      `INSERT OR IGNORE INTO pending_orders (clientGeneratedId, payload, createdAt, status, lastError, retries)
       VALUES (?, ?, ?, 'pending', NULL, 0)`,
      [clientGeneratedId, await seal(json), createdAt],
    );
    // Written for a repeated id too: the log counts calls, not rows.
    await this.#writeAudit('enqueue', clientGeneratedId);
    // Reading back tells the caller what is really stored, which for a repeated id is the older
    // sale. The answer below serves when the row has been removed in the meantime.
    const stored = await this.#find(clientGeneratedId);
    if (stored) return withOpenPayload(stored);
    return { clientGeneratedId, payload: json, createdAt, status: 'pending', lastError: null, retries: 0 };
  }

  /**
   * Oldest first, with rowid deciding between equal times. A negative limit means no limit in
   * SQLite.
   */
  async list(limit = 25): Promise<PendingOrderRow[]> {
    const rows = await this.#query<PendingOrderRow>(
      `SELECT * FROM pending_orders WHERE status IN ('pending', 'sending', 'failed') ORDER BY createdAt, rowid LIMIT ?`,
      [limit],
    );
    return Promise.all(rows.map(withOpenPayload));
  }

  async markSending(clientGeneratedId: string): Promise<void> {
    await this.#run(`UPDATE pending_orders SET status = 'sending' WHERE clientGeneratedId = ?`, [clientGeneratedId]);
  }

  markSynced(clientGeneratedId: string): Promise<void> {
    return this.#remove(clientGeneratedId, 'ack');
  }

  /**
   * Counts the attempt and decides whether it was the last. With the default of 5, a row with 3
   * retries goes to 4 and stays pending; the next failure makes it 5 and failed.
   */
  async markFailed({ clientGeneratedId, error, maxRetries = 5 }: FailedAttempt): Promise<void> {
    const row = await this.#find(clientGeneratedId);
    // The sale may have been synced or discarded already; then there is nothing to count and no
    // audit line.
    if (!row) return;
    const retries = row.retries + 1;
    await this.#run('UPDATE pending_orders SET status = ?, lastError = ?, retries = ? WHERE clientGeneratedId = ?', [
      retries >= maxRetries ? 'failed' : 'pending',
      error,
      retries,
      clientGeneratedId,
    ]);
    await this.#writeAudit('nack', clientGeneratedId, error);
  }

  /**
   * Newest first; the id decides between lines of the same millisecond.
   */
  audit(limit = 50): Promise<SyncAuditEntry[]> {
    return this.#query('SELECT * FROM sync_audit_log ORDER BY ts DESC, id DESC LIMIT ?', [limit]);
  }

  /**
   * Starts the count afresh, so the sale gets its full number of attempts again.
   */
  async retry(clientGeneratedId: string): Promise<void> {
    await this.#run(
      `UPDATE pending_orders SET status = 'pending', retries = 0, lastError = NULL WHERE clientGeneratedId = ?`,
      [clientGeneratedId],
    );
    await this.#writeAudit('retry', clientGeneratedId);
  }

  discard(clientGeneratedId: string): Promise<void> {
    return this.#remove(clientGeneratedId, 'discard');
  }

  conflictResolved({ docId, choice, reason }: ConflictResolution): Promise<void> {
    return this.#writeAudit(`conflict-${choice}`, docId, reason);
  }

  /**
   * Answers the row as stored, with its payload still sealed.
   */
  async #find(clientGeneratedId: string): Promise<PendingOrderRow | undefined> {
    const statement = 'SELECT * FROM pending_orders WHERE clientGeneratedId = ?';
    return (await this.#query<PendingOrderRow>(statement, [clientGeneratedId]))[0];
  }

  /**
   * Shared end of a sale, delivered or given up: only the audit line tells the two apart
   * afterwards.
   */
  async #remove(clientGeneratedId: string, reason: AuditKind): Promise<void> {
    await this.#run('DELETE FROM pending_orders WHERE clientGeneratedId = ?', [clientGeneratedId]);
    await this.#writeAudit(reason, clientGeneratedId);
  }

  #writeAudit(kind: AuditKind, docId: string, detail?: string): Promise<void> {
    const statement = 'INSERT INTO sync_audit_log (ts, kind, docId, detail) VALUES (?, ?, ?, ?)';
    // An undefined detail is stored as null.
    return this.#run(statement, [Date.now(), kind, docId, detail ?? null]);
  }

  async #run(statement: string, values: SqlValue[]): Promise<void> {
    // A failed opening rejects here, and so fails each operation that uses the database.
    const database = await this.open();
    await database.run(statement, values, IN_TRANSACTION);
  }

  async #query<Row>(statement: string, values: SqlValue[]): Promise<Row[]> {
    const database = await this.open();
    return (await database.query(statement, values)).values ?? [];
  }
}
