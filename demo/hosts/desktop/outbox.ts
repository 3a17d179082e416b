/*
 * Stores the desktop shell's queued sales as one list in local storage, which each change reads
 * and writes back whole. A row is identified by its clientGeneratedId. The methods check their own
 * fault before they touch the list, so a refused call leaves it as it was.
 */
import type { Outbox, PendingOrderRow } from '../../../src/core/host/bridge';
import { append, diskFile } from '../disk';
import type { DesktopFaults } from './desktopFaults';

const MAX_RETRIES = 5;

export const outboxRows = diskFile<PendingOrderRow[]>('desktop.outbox', []);

/**
 * Shared by new rows and by retry, which thereby clears the old error and count.
 */
const FRESH = { status: 'pending', retries: 0, lastError: null } as const;

/** It keeps sales and sends none. With the fault "sending" a sale is stored as one that a sender has given up. */
export function createOutbox(faults: DesktopFaults, onChange: () => void): Outbox {
  return {
    async enqueue({ clientGeneratedId, payload }) {
      faults.throwIfOn('enqueue');
      // Queueing the same sale twice gives back the first row; the second payload is ignored.
      const stored = outboxRows.read().find((row) => row.clientGeneratedId === clientGeneratedId);
      if (stored) return stored;

      // This fault does not make the call fail: the sale is stored, but as failed after 5 retries.
      const refusal = faults.get('sending');
      const row: PendingOrderRow = {
        clientGeneratedId,
        payload: JSON.stringify(payload),
        createdAt: Date.now(),
        ...(refusal ? { status: 'failed', retries: MAX_RETRIES, lastError: refusal.message } : FRESH),
      };
      append(outboxRows, row);
      onChange();
      return row;
    },
    async retry(id) {
      faults.throwIfOn('retry');
      // An unknown id changes nothing. The number of rows stays the same, and the tray shows no
      // more than that number.
      outboxRows.write(outboxRows.read().map((row) => (row.clientGeneratedId === id ? { ...row, ...FRESH } : row)));
    },
    async discard(id) {
      faults.throwIfOn('discard');
      outboxRows.write(outboxRows.read().filter((row) => row.clientGeneratedId !== id));
      onChange();
    },
  };
}
