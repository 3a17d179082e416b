/*
 * Builds the parts of one board around a single store and ties them together. The loader tells the
 * alert of the tickets it accepts, the alert sounds through the speaker, and the action runner is
 * given the loader. A cook's tap and the automatic bump take the same way, through the actions.
 * `open()` has to run before the first tick, since tickets and station info are not read while
 * `isOpen` is false.
 */
import type { KitchenItem, KitchenTicket } from '../../../core/api/kitchen';
import type { ItemStatus } from '../../../core/api/orders';
import type { Translator } from '../../../core/i18n/translator';
import { nextItemStatus } from '../tickets/states';
import { createActionRunner } from './actionRunner';
import { startAutoBump } from './autoBump';
import { createBoardStore, type VenueAccess } from './boardStore';
import { createNewTicketAlert } from './newTicketAlert';
import { createSpeaker } from './newTicketTone';
import { loadStationInfo } from './stationInfo';
import { createTicketLoader } from './ticketLoader';

const CLOCK_MS = 15_000;

export type Board = ReturnType<typeof createBoard>;

/** All that the kitchen screen does, without the screen. Its functions never change, so no card is redrawn for them. */
export function createBoard(access: VenueAccess, t: Translator) {
  const store = createBoardStore();
  const speaker = createSpeaker();
  const newTicketAlert = createNewTicketAlert(store, speaker.playNewTicketTone);
  const { loadTickets, followStations } = createTicketLoader(access, t, store, newTicketAlert);
  const { runKitchenAction, flushQueuedActions, stopErrorTimer } = createActionRunner(
    access.token,
    t,
    store,
    loadTickets,
  );

  const onSetStatus = (item: KitchenItem, status: ItemStatus) =>
    runKitchenAction({ kind: 'item-status', itemId: item.id, status });

  const actions = {
    onSetStatus,
    onBumpItem: (item: KitchenItem) => onSetStatus(item, nextItemStatus(item.status)),
    onBumpAll: ({ id, items }: KitchenTicket) => runKitchenAction({ kind: 'bump-all', orderId: id }, items),
    onRecall: ({ id, items }: KitchenTicket) => runKitchenAction({ kind: 'recall', orderId: id }, items),
    onFireCourse: (orderId: string, courseNumber: number) =>
      runKitchenAction({ kind: 'fire-course', orderId, courseNumber }),
    onHoldCourse: (orderId: string, courseNumber: number) =>
      runKitchenAction({ kind: 'hold-course', orderId, courseNumber }),
  };

  function tick(): void {
    // Queued actions go first, so that the tickets are read after the flush has ended and not
    // while it is under way.
    void flushQueuedActions().then(loadTickets);
    loadStationInfo(access, store);
  }

  function reloadStations(): void {
    loadStationInfo(access, store);
    void loadTickets();
  }

  /** Returns what closes it again. */
  function open(): () => void {
    store.setState({ isOpen: true });
    // Each step of the clock also wakes the automatic bump, which follows every change of the
    // store: a quiet board still gets its look every 15 seconds.
    const clock = setInterval(() => store.setState({ now: Date.now() }), CLOCK_MS);
    const stops = [followStations(), startAutoBump(store, actions.onBumpAll), speaker.switchOn()];
    return () => {
      // Before the changes below: the reset writes to the store, and a bump still subscribed would
      // wake once more on a closing board.
      for (const stop of stops) stop();
      clearInterval(clock);
      stopErrorTimer();
      newTicketAlert.reset();
      store.setState({ isOpen: false });
    };
  }

  return { store, actions, loadTickets, reloadStations, tick, open };
}
