/*
 * Lists the steps of the desktop host that can be made to fail, each with its message, and derives
 * from that table the types that the host's parts use to ask for a fault.
 */
import type { Faults } from '../faults';

/** What can go wrong in the desktop host, and what it then says. */
export const DESKTOP_FAULTS = {
  print: 'Out of paper',
  noPrinter: 'No printer is set up',
  drawer: 'The drawer is jammed',
  listPrinters: 'Printers cannot be listed',
  testPrinter: 'The printer test gets no answer',
  updateCheck: 'The update server is away',
  updateDownload: 'The download does not start',
  updateTransfer: 'The download breaks off',
  updateInstall: 'The update cannot be installed',
  cache: 'The cache is damaged',
  enqueue: 'The outbox is full',
  sending: 'The server refuses queued sales',
  retry: 'The sale cannot be sent again',
  discard: 'The sale cannot be discarded',
};

/**
 * A key added to the table becomes a valid step and gets into the tray's switches without further
 * changes.
 */
export type DesktopStep = keyof typeof DESKTOP_FAULTS;

export type DesktopFaults = Faults<DesktopStep>;
