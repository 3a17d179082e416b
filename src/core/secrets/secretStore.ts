// The device's keys and sealed texts, in IndexedDB. Nothing is remembered between two calls: a connection that the
// browser has dropped, or a key whose store was cleared, must not go on being used.

const DATABASE = 'velmora-pos-secrets';
const SHELVES = ['keys', 'secrets'] as const;

type Shelf = (typeof SHELVES)[number];

function openDatabase(): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open(DATABASE, 1);
    opening.onupgradeneeded = () => {
      for (const shelf of SHELVES) opening.result.createObjectStore(shelf);
    };
    opening.onsuccess = () => resolve(opening.result);
    opening.onerror = () => reject(opening.error);
  });
}

/** Answers only once the change is on the disk: a sale is reported as saved on the strength of it. */
async function transact(shelf: Shelf, mode: IDBTransactionMode, work: (store: IDBObjectStore) => IDBRequest) {
  const database = await openDatabase();
  try {
    return await new Promise<unknown>((resolve, reject) => {
      const transaction = database.transaction(shelf, mode, { durability: 'strict' });
      const request = work(transaction.objectStore(shelf));
      transaction.oncomplete = () => resolve(request.result);
      transaction.onabort = () => reject(transaction.error ?? new Error('SECRET_STORE_ABORTED'));
    });
  } finally {
    database.close();
  }
}

export const readStored = (shelf: Shelf, name: string): Promise<unknown> =>
  transact(shelf, 'readonly', (store) => store.get(name));

export const listStored = (shelf: Shelf): Promise<string[]> =>
  transact(shelf, 'readonly', (store) => store.getAllKeys()) as Promise<string[]>;

export async function writeStored(shelf: Shelf, name: string, value: unknown): Promise<void> {
  await transact(shelf, 'readwrite', (store) => store.put(value, name));
}

export async function removeStored(shelf: Shelf, name: string): Promise<void> {
  await transact(shelf, 'readwrite', (store) => store.delete(name));
}

/** Answers the value that is stored afterwards. Of two callers at once, in one tab or in two, the first wins. */
export async function storeUnlessPresent(shelf: Shelf, name: string, value: unknown): Promise<unknown> {
  const present = await transact(shelf, 'readwrite', (store) => {
    const reading = store.get(name);
    reading.onsuccess = () => {
      if (reading.result === undefined) store.add(value, name);
    };
    return reading;
  });
  return present ?? value;
}
