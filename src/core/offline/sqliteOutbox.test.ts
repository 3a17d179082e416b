// @vitest-environment node
import { IDBFactory } from 'fake-indexeddb';
import initSqlJs, { type Database, type SqlValue } from 'sql.js';
import { beforeEach, expect, it, vi } from 'vitest';
import { SqliteOutbox } from './sqliteOutbox';

/**
 * An in-memory SQLite that takes the place of the device's database, so the statements of the
 * outbox really run.
 */
let database: Database;
let outbox: SqliteOutbox;

/**
 * Turns the columns and rows of sql.js into one object per row, as the plug-in's query answers. A
 * statement without a result gives an empty array from exec, hence the nested defaults, which make
 * it an empty list.
 */
function select(statement: string, values?: SqlValue[]) {
  const [{ columns = [], values: rows = [] } = {}] = database.exec(statement, values);
  return rows.map((row) => Object.fromEntries(columns.map((column, index) => [column, row[index]])));
}

const answer = ({ statement, values }: { statement: string; values: SqlValue[] }) => ({
  values: select(statement, values),
});

/**
 * The native side of the plug-in, reduced to the calls needed here. Both run and query go to the
 * same database, which outlives a single SqliteOutbox.
 */
const CapacitorSQLite = {
  createConnection: () => undefined,
  open: async () => undefined,
  execute: ({ statements }: { statements: string }) => database.exec(statements),
  run: answer,
  query: answer,
};

const enqueue = (clientGeneratedId: string, payload: unknown = { item: 'Espresso' }) =>
  outbox.enqueue({ clientGeneratedId, payload });

/**
 * The audit answers the newest line first; reversed, the lines read in the order they were
 * written.
 */
const auditLines = async () => (await outbox.audit()).reverse().map(({ kind, docId, detail }) => [kind, docId, detail]);

beforeEach(async () => {
  vi.stubGlobal('indexedDB', new IDBFactory()).stubGlobal('Capacitor', { Plugins: { CapacitorSQLite } });
  database = new (await initSqlJs()).Database();
  outbox = new SqliteOutbox();
});

it('stores a sale sealed, once, and has it again after a restart', async () => {
  vi.setSystemTime(1000);
  const row = await enqueue('a');
  expect(row).toEqual({
    clientGeneratedId: 'a',
    payload: '{"item":"Espresso"}',
    createdAt: 1000,
    status: 'pending',
    lastError: null,
    retries: 0,
  });
  // Looks at the raw table: the answer of enqueue holds the content in the clear, the stored row
  // must not.
  expect(JSON.stringify(select('SELECT * FROM pending_orders'))).not.toContain('Espresso');

  vi.setSystemTime(2000);
  // A new instance on the same database and key store acts as the restart.
  outbox = new SqliteOutbox();
  // The id is already taken, so Tea is ignored and the first sale comes back with its time 1000.
  // The attempt still leaves a second audit line.
  expect(await enqueue('a', { item: 'Tea' })).toEqual(row);
  expect(await outbox.list()).toEqual([row]);
  expect(await auditLines()).toEqual([
    ['enqueue', 'a', null],
    ['enqueue', 'a', null],
  ]);
});

it('gives a sale up at the fifth failed attempt, and takes it up again on retry', async () => {
  await enqueue('a');
  await outbox.markSending('a');
  expect(await outbox.list()).toMatchObject([{ status: 'sending' }]);

  // With the default limit of 5, attempts one to four leave the sale pending and the fifth makes
  // it failed.
  for (const [index, status] of ['pending', 'pending', 'pending', 'pending', 'failed'].entries()) {
    await outbox.markFailed({ clientGeneratedId: 'a', error: `error ${index}` });
    expect(await outbox.list()).toMatchObject([{ status, retries: index + 1, lastError: `error ${index}` }]);
  }

  await outbox.retry('a');
  expect(await outbox.list()).toMatchObject([{ status: 'pending', retries: 0, lastError: null }]);
  // The retry set the count back to 0, so a single attempt reaches a limit of 1.
  await outbox.markFailed({ clientGeneratedId: 'a', error: 'refused', maxRetries: 1 });
  expect(await outbox.list()).toMatchObject([{ status: 'failed' }]);
});

it('writes down what happened to each sale', async () => {
  for (const id of ['sent', 'discarded', 'kept']) await enqueue(id);
  await outbox.markFailed({ clientGeneratedId: 'sent', error: "can't" });
  await outbox.markSynced('sent');
  await outbox.discard('discarded');
  // An unknown id shows a difference: markFailed looks for the row first and writes no audit line,
  // while retry writes one regardless.
  await outbox.markFailed({ clientGeneratedId: 'unknown', error: 'not written' });
  await outbox.retry('unknown');
  await outbox.conflictResolved({ docId: 'order-1', choice: 'server', reason: 'newer' });

  expect(await outbox.list()).toMatchObject([{ clientGeneratedId: 'kept', retries: 0 }]);
  // The first three lines are those of the three enqueue calls.
  expect((await auditLines()).slice(3)).toEqual([
    ['nack', 'sent', "can't"],
    ['ack', 'sent', null],
    ['discard', 'discarded', null],
    ['retry', 'unknown', null],
    ['conflict-server', 'order-1', 'newer'],
  ]);
});

it('lists the 25 oldest sales and the 50 newest audit lines', async () => {
  for (let age = 0; age < 51; age++) {
    // Each later sale is made older: age 0 gets the time 1000 and age 50 gets 950. Order of
    // insertion would therefore give the opposite result in both lists.
    vi.setSystemTime(1000 - age);
    await enqueue(`age ${age}`);
  }
  const [rows, lines] = [await outbox.list(), await outbox.audit()];
  expect([rows.length, rows[0]?.clientGeneratedId]).toEqual([25, 'age 50']);
  expect([lines.length, lines[0]?.docId]).toEqual([50, 'age 0']);
});

it('keeps a sale whose key is gone, listed as failed, and returns a clear one as it is', async () => {
  await enqueue('sealed');
  const [stored] = select('SELECT payload FROM pending_orders');
  // Leaves status and retries to the defaults of the table; its time 1 puts it first.
  select(`INSERT INTO pending_orders (clientGeneratedId, payload, createdAt) VALUES ('clear', '{"a":1}', 1)`);
  // An empty key store: the key that sealed the first sale can no longer be found.
  vi.stubGlobal('indexedDB', new IDBFactory());

  expect(await outbox.list()).toMatchObject([
    { clientGeneratedId: 'clear', status: 'pending', payload: '{"a":1}' },
    { clientGeneratedId: 'sealed', status: 'failed', payload: stored?.payload, lastError: 'SECRET_UNREADABLE' },
  ]);
});

it('writes nothing when the sale cannot be sealed', async () => {
  vi.stubGlobal('indexedDB', undefined);
  await expect(enqueue('a')).rejects.toThrow();
  // Sealing comes before the insert, so its failure leaves no row behind.
  expect(await outbox.list()).toEqual([]);
});

it('fails with a failed opening until it is restarted', async () => {
  // Only the first opening is refused. That list fails as well shows that the outbox remembers the
  // failure and does not open again.
  vi.spyOn(CapacitorSQLite, 'open').mockRejectedValueOnce(new Error('locked'));
  await expect(enqueue('a')).rejects.toThrow('locked');
  await expect(outbox.list()).rejects.toThrow('locked');
  expect(await new SqliteOutbox().list()).toEqual([]);
});
