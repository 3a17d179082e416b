import { apiClient } from '../../../core/api/client';
import { describeFailure } from '../../../core/i18n/describeFailure';
import type { Translator } from '../../../core/i18n/translator';
import { useKitchenDisplaySettings } from '../settings/displaySettings';
import { keepUnchangedTickets, readTickets } from '../tickets/readTickets';
import { hasHeldDish } from '../tickets/states';
import { filterTicketsByStations, selectionKeyOf, stationToSend } from '../tickets/stationFilter';
import type { BoardStore, VenueAccess } from './boardStore';
import type { NewTicketAlert } from './newTicketAlert';

const chosenStations = () => useKitchenDisplaySettings.getState().stations;

export function createTicketLoader(
  { token, venueId }: VenueAccess,
  t: Translator,
  store: BoardStore,
  alert: NewTicketAlert,
) {
  let isInFlight = false;
  let wantsRerun = false;
  /** Goes up with every change of the stations: an answer to the old choice is dropped. */
  let loadGeneration = 0;

  const visibleOf = (tickets = store.getState().tickets ?? []) =>
    keepUnchangedTickets(store.getState().visibleTickets, filterTicketsByStations(tickets, chosenStations()));

  const read = (station?: string) => apiClient.kds.active(token, venueId, station).then(readTickets);

  /** The answer for one station lacks the dishes of the others, and only the automatic "ready" has to know them. */
  const readWholeOrders = async () =>
    useKitchenDisplaySettings.getState().autoBumpMinutes > 0 ? read().catch(() => null) : null;

  async function loadOnce(): Promise<void> {
    const generation = loadGeneration;
    const station = stationToSend(chosenStations());
    try {
      const [tickets, wholeOrders] = await Promise.all([read(station), station ? readWholeOrders() : null]);
      if (generation !== loadGeneration || !store.getState().isOpen) return;
      const visibleTickets = visibleOf(tickets);
      alert.noteAnswer(visibleTickets);
      const heldOrderIds = (station ? wholeOrders : tickets)?.filter(hasHeldDish).map(({ id }) => id) ?? null;
      store.setState({ tickets, visibleTickets, heldOrderIds, updatedAt: Date.now(), loadErrorText: null });
    } catch (failure) {
      store.setState({ loadErrorText: describeFailure(failure, t) });
    }
  }

  /** One request at a time: however many are asked for meanwhile, one more follows. */
  async function loadTickets(): Promise<void> {
    if (!store.getState().isOpen) return;
    wantsRerun = isInFlight;
    if (isInFlight) return;
    isInFlight = true;
    await loadOnce();
    isInFlight = false;
    if (wantsRerun) void loadTickets();
  }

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
