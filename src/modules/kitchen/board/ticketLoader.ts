import { apiClient } from '../../../core/api/client';
import type { KitchenTicket } from '../../../core/api/kitchen';
import { describeFailure } from '../../../core/i18n/describeFailure';
import type { Translator } from '../../../core/i18n/translator';
import { useKitchenDisplaySettings } from '../settings/displaySettings';
import { noteDishTimes } from '../tickets/dishTimes';
import { keepUnchangedTickets, readTickets } from '../tickets/readTickets';
import { filterTicketsByStations, selectionKeyOf, stationToSend } from '../tickets/stationFilter';
import type { BoardStore, VenueAccess } from './boardStore';
import type { NewTicketAlert } from './newTicketAlert';

/** Readings are half a minute apart at most, and one may fail. After that, dishes may have come and gone unseen. */
const AWAY_MS = 90_000;

const chosenStations = () => useKitchenDisplaySettings.getState().stations;

/** One run at a time: however many are asked for meanwhile, one more follows. */
function oneAtATime(work: () => Promise<void>): () => Promise<void> {
  let isRunning = false;
  let wantsRerun = false;
  return async function run() {
    wantsRerun = isRunning;
    if (isRunning) return;
    isRunning = true;
    await work();
    isRunning = false;
    if (wantsRerun) void run();
  };
}

export function createTicketLoader(
  { token, venueId }: VenueAccess,
  t: Translator,
  store: BoardStore,
  alert: NewTicketAlert,
) {
  /** Goes up with every change of the stations: an answer to the old choice is dropped. */
  let loadGeneration = 0;

  const visibleOf = (tickets = store.getState().tickets ?? []) =>
    keepUnchangedTickets(store.getState().visibleTickets, filterTicketsByStations(tickets, chosenStations()));

  const read = (station?: string) => apiClient.kds.active(token, venueId, station).then(readTickets);

  let wholeOrdersReadAt = Number.NEGATIVE_INFINITY;

  function withWholeOrders(wholeOrders: KitchenTicket[]) {
    const now = Date.now();
    const wasAway = now - wholeOrdersReadAt >= AWAY_MS;
    wholeOrdersReadAt = now;
    const dishTimes = noteDishTimes(wholeOrders, store.getState().dishTimes, { now, wasAway });
    return { wholeOrders, areWholeOrdersCurrent: true, dishTimes };
  }

  /** The answer for one station lacks the dishes of the others, and only the automatic "ready" has to know them. */
  const readWholeOrders = oneAtATime(async () => {
    const { isOpen, tickets } = store.getState();
    if (!isOpen || useKitchenDisplaySettings.getState().autoBumpMinutes === 0) return;
    const wholeOrders = await read().catch(() => null);
    // Newer tickets have a reading of their own.
    const isLate = tickets !== store.getState().tickets;
    if (wholeOrders && !isLate) store.setState(withWholeOrders(wholeOrders));
  });

  const loadTickets = oneAtATime(async () => {
    if (!store.getState().isOpen) return;
    const generation = loadGeneration;
    const station = stationToSend(chosenStations());
    store.setState({ areWholeOrdersCurrent: false });
    try {
      const tickets = await read(station);
      if (generation !== loadGeneration || !store.getState().isOpen) return;
      const visibleTickets = visibleOf(tickets);
      alert.noteAnswer(visibleTickets);
      store.setState({
        tickets,
        visibleTickets,
        ...(!station && withWholeOrders(tickets)),
        updatedAt: Date.now(),
        loadErrorText: null,
      });
      if (station) void readWholeOrders();
    } catch (failure) {
      store.setState({ loadErrorText: describeFailure(failure, t) });
    }
  });

  /** Returns its own stop. */
  const followStations = () =>
    useKitchenDisplaySettings.subscribe(({ stations }, previous) => {
      if (selectionKeyOf(stations) === selectionKeyOf(previous.stations)) return;
      loadGeneration++;
      alert.reset();
      store.setState({ visibleTickets: visibleOf(), updatedAt: null });
    });

  return { loadTickets, followStations };
}
