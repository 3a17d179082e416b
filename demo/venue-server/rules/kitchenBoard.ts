// What the kitchen sees. Payment plays no part: a counter sale is cooked after it has been paid.

import type { KitchenItem, KitchenTicket } from '../../../src/core/api/kitchen';
import type { Item, Order, Venue } from '../state';
import { tableOf } from './tables';

const RECALLABLE_MS = 5 * 60_000;

/** Worked out when read, so that a new routing shows at once. */
function stationOf({ menu, kitchen }: Venue, { productId }: Item): string | null {
  const categoryId = menu.products.find(({ id }) => id === productId)?.categoryId;
  const { stationId, printStation } = kitchen.routing[categoryId ?? ''] ?? {};
  return kitchen.stations.find(({ id }) => id === stationId)?.name ?? printStation ?? null;
}

function kitchenItemOf(venue: Venue, item: Item): KitchenItem {
  const { id, name, quantity, status, courseNumber, prepSeconds, note } = item;
  const modifierLinks = item.modifiers.map((modifier) => ({ name: modifier }));
  const printStation = stationOf(venue, item);
  return { id, name, quantity, status, printStation, courseNumber, prepSeconds, modifierLinks, note };
}

const isUnfinished = ({ status }: Item | KitchenItem) => ['PENDING', 'SENT_TO_KDS', 'PREPARING'].includes(status);

/** A finished order stays a while, to be recalled. One that was seeded so stays until a cook has touched it. */
const isOnBoard = ({ firedAt, workedOnAt, items }: Order) =>
  firedAt && (items.some(isUnfinished) || !workedOnAt || Date.now() - Date.parse(workedOnAt) < RECALLABLE_MS);

function ticketOf(venue: Venue, order: Order, station: string | undefined): KitchenTicket {
  const { id, orderNumber, guestName, guestCount, source = 'POS', type, firedAt, createdAt } = order;
  const items = order.items
    .map((item) => kitchenItemOf(venue, item))
    .filter(({ printStation }) => !station || printStation === station);
  const tableName = tableOf(venue, order)?.name;
  const recentlyCompleted = !items.some(isUnfinished);
  return {
    id,
    orderNumber,
    tableName,
    guestName,
    guestCount,
    source,
    type,
    firedAt,
    createdAt,
    recentlyCompleted,
    items,
  };
}

/** The oldest first. */
export const ticketsOf = (venue: Venue, station?: string): KitchenTicket[] =>
  venue.books.orders
    .filter(isOnBoard)
    .map((order) => ticketOf(venue, order, station))
    .filter(({ items }) => items.some((item) => isUnfinished(item) || item.status === 'READY'))
    .sort((a, b) => Date.parse(a.firedAt ?? a.createdAt) - Date.parse(b.firedAt ?? b.createdAt));
