/*
 * Answers the SQLite plug-in's calls with databases that sql.js holds in memory. Each change
 * writes the whole database to local storage, and open() loads it from there, so data survives a
 * reload while the open databases do not. The names of connections are stored separately and do
 * survive. A database has to be opened in this page before it can be changed or queried.
 */
import initSqlJs, { type Database, type SqlValue } from 'sql.js';
import { diskFile } from '../disk';
import type { PhoneFaults } from './phoneFaults';

interface Named {
  database: string;
}

interface Statement extends Named {
  statement: string;
  values?: SqlValue[];
}

/** The database's file, one character for each byte. */
export const databaseFile = (database: string) => diskFile(`phone.sqlite.${database}`, '');

/** As on a device, a connection belongs to the app and outlives a reload of the page. */
const connections = diskFile<string[]>('phone.connections', []);

/**
 * For the end of the app, which a reload of the page is not.
 */
export const closeConnections = (): void => connections.write([]);

/** The plug-in CapacitorSQLite on sql.js. Every change is saved before it is answered. */
export function createNativeSqlite(faults: PhoneFaults) {
  const openDatabases = new Map<string, Database>();

  function opened(database: string): Database {
    const found = openDatabases.get(database);
    if (!found) throw new Error(`Database ${database} not opened`);
    return found;
  }

  // The number of rows is read before export(), because sql.js closes and reopens the database for
  // that.
  function change(database: string, sql: string, values?: SqlValue[]) {
    const changes = opened(database).run(sql, values).getRowsModified();
    const bytes = opened(database).export();
    // Byte 83 becomes "S", and open() turns it back with charCodeAt. Decoding as UTF-8 instead
    // would damage bytes that are not valid text.
    databaseFile(database).write(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
    return { changes: { changes } };
  }

  return {
    // Forgets the connections that the page does not name, then tells whether all named ones
    // exist. With a and c stored, asking for a and b keeps a and answers false, as 2 is not 1. An
    // empty list clears everything and also answers false.
    checkConnectionsConsistency({ dbNames }: { dbNames: string[] }) {
      connections.write(connections.read().filter((database) => dbNames.includes(database)));
      return { result: dbNames.length > 0 && dbNames.length === connections.read().length };
    },
    createConnection({ database }: Named) {
      // Names survive a reload, so a page that skips the consistency check can meet its own
      // earlier connection here.
      if (connections.read().includes(database)) throw new Error(`Connection ${database} already exists`);
      connections.write([...connections.read(), database]);
    },
    async open({ database }: Named) {
      faults.throwIfOn('openDatabase');
      const sql = await initSqlJs();
      const bytes = Uint8Array.from(databaseFile(database).read(), (char) => char.charCodeAt(0));
      openDatabases.set(database, new sql.Database(bytes));
    },
    execute: ({ database, statements }: Named & { statements: string }) => change(database, statements),
    run({ database, statement, values }: Statement) {
      faults.throwIfOn('writeDatabase');
      return change(database, statement, values);
    },
    query({ database, statement, values }: Statement) {
      // Without any rows exec() returns an empty list, which the defaults turn into no columns and
      // no rows.
      const [{ columns = [], values: rows = [] } = {}] = opened(database).exec(statement, values);
      // Columns id and name with the row [1, "Tea"] become { id: 1, name: "Tea" }.
      return { values: rows.map((row) => Object.fromEntries(columns.map((column, index) => [column, row[index]]))) };
    },
  };
}
