import type { KitchenTicket } from '../../../core/api/kitchen';
import { isTicketDone, itemDisplayStateOf } from './states';

/** The server filters by one station; for several, the terminal asks for everything and filters itself. */
export const stationToSend = (stations: readonly string[]): string | undefined =>
  stations.length === 1 ? stations[0] : undefined;

/** The same for the same stations, in whatever order they were chosen. */
export const selectionKeyOf = (stations: readonly string[]): string => stations.toSorted().join('|');

export function filterTicketsByStations(tickets: KitchenTicket[], stations: readonly string[]): KitchenTicket[] {
  if (stations.length < 2) return tickets;
  return tickets.flatMap((ticket) => {
    const items = ticket.items.filter(({ printStation }) => printStation && stations.includes(printStation));
    // Nothing is left to do here, and the card's one button would reach the other stations' dishes.
    if (items.every(({ status }) => itemDisplayStateOf(status) === 'served')) return [];
    return [{ ...ticket, items, recentlyCompleted: isTicketDone({ ...ticket, items }) }];
  });
}
