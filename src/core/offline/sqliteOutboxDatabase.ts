/*
 * Opens the plug-in's database and brings its tables into being. It first settles what an earlier
 * page may have left behind, then takes up or creates the connection, opens it and runs the
 * schema. Callers get the connection only once the tables exist.
 */
import type { SQLiteDBConnection } from '@capacitor-community/sqlite';
import { getMobilePlugins, importMobilePackage } from '../host/host';

const NAME = 'velmora-pos';
const VERSION = 1;
const READ_ONLY = false;

/**
 * Runs at every opening, hence IF NOT EXISTS throughout. The primary key is what lets a repeated
 * sale be ignored on insert.
 */
const SCHEMA = `
CREATE TABLE IF NOT EXISTS pending_orders (
  clientGeneratedId TEXT PRIMARY KEY,
  payload TEXT NOT NULL,
  createdAt INTEGER NOT NULL,
  status TEXT NOT NULL DEFAULT 'pending',
  lastError TEXT,
  retries INTEGER NOT NULL DEFAULT 0
);
CREATE INDEX IF NOT EXISTS idx_pending_orders_status_created ON pending_orders (status, createdAt);
CREATE TABLE IF NOT EXISTS sync_audit_log (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  ts INTEGER NOT NULL,
  kind TEXT NOT NULL,
  docId TEXT NOT NULL,
  detail TEXT
);
CREATE INDEX IF NOT EXISTS idx_sync_audit_log_ts ON sync_audit_log (ts);
`;

export async function openOutboxDatabase(): Promise<SQLiteDBConnection> {
  const { CapacitorSQLite, SQLiteConnection } = await importMobilePackage(() => import('@capacitor-community/sqlite'));
  const sqlite = new SQLiteConnection(getMobilePlugins().CapacitorSQLite ?? CapacitorSQLite);
  // The native connection outlives a reload of the page and would refuse to be created again: this closes it.
  await sqlite.checkConnectionsConsistency().catch(() => undefined);

  // Asked only after the consistency check, which may have dropped connections.
  const { result: exists } = await sqlite.isConnection(NAME, READ_ONLY);
  const database = exists
    ? await sqlite.retrieveConnection(NAME, READ_ONLY)
    : await sqlite.createConnection(NAME, false, 'no-encryption', VERSION, READ_ONLY);
  await database.open();
  await database.execute(SCHEMA);
  return database;
}
