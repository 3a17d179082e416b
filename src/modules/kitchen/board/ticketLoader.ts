import { apiClient } from '../../../core/api/client';
import { formatErrorMessage } from '../../../core/i18n/formatErrorMessage';
import { useKitchenDisplaySettings } from '../settings/displaySettings';
import { keepUnchangedTickets, readTickets } from '../tickets/readTickets';
import { filterTicketsByStations, selectionKeyOf, stationToSend } from '../tickets/stationFilter';
import type { BoardStore, VenueAccess } from './boardStore';
import type { NewTicketAlert } from './newTicketAlert';

const chosenStations = () => useKitchenDisplaySettings.getState().stations;

export function createTicketLoader({ token, venueId }: VenueAccess, store: BoardStore, alert: NewTicketAlert) {
  let isInFlight = false;
  let wantsRerun = false;
  /** Goes up with every change of the stations: an answer to the old choice is dropped. */
  let loadGeneration = 0;

  const visibleOf = (tickets = store.getState().tickets ?? []) =>
    keepUnchangedTickets(store.getState().visibleTickets, filterTicketsByStations(tickets, chosenStations()));

  async function loadOnce(): Promise<void> {
    const generation = loadGeneration;
    try {
      const tickets = readTickets(await apiClient.kds.active(token, venueId, stationToSend(chosenStations())));
      if (generation !== loadGeneration || !store.getState().isOpen) return;
      const visibleTickets = visibleOf(tickets);
      alert.noteAnswer(visibleTickets);
      store.setState({ tickets, visibleTickets, isOfOtherStations: false, updatedAt: Date.now(), errorText: null });
    } catch (failure) {
      store.setState({ errorText: formatErrorMessage(failure) });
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
      store.setState({ visibleTickets: visibleOf(), isOfOtherStations: true });
    });

  return { loadTickets, followStations };
}
