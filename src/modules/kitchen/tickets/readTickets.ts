// Orders come from many systems. One odd field must neither take the board down nor hide a dish from the cooks.

import type { KitchenItem, KitchenTicket } from '../../../core/api/kitchen';
import type { ItemStatus } from '../../../core/api/orders';
import { keepIfSame } from '../../../core/polling';
import { isRecord, trimmed } from '../../../core/values';
import { requireList } from '../requireList';

type Fields = Record<string, unknown>;

const textOf = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '');

function numberOf(value: unknown): number | undefined {
  const number = typeof value === 'number' ? value : Number(trimmed(value));
  return Number.isFinite(number) ? number : undefined;
}

const recordsOf = (value: unknown): Fields[] => (Array.isArray(value) ? value.filter(isRecord) : []);

const namesOf = (value: unknown) => recordsOf(value).map(({ name }) => ({ name: textOf(name) }));

const readItem = (item: Fields): KitchenItem => ({
  id: textOf(item.id),
  name: textOf(item.name),
  quantity: numberOf(item.quantity) ?? Number.NaN,
  status: textOf(item.status) as ItemStatus,
  printStation: textOf(item.printStation) || null,
  courseNumber: numberOf(item.courseNumber),
  prepSeconds: numberOf(item.prepSeconds),
  modifierLinks: namesOf(item.modifierLinks),
  modifiers: namesOf(item.modifiers),
  note: textOf(item.note),
});

const readTicket = (ticket: Fields): KitchenTicket => ({
  id: textOf(ticket.id),
  orderNumber: textOf(ticket.orderNumber),
  tableName: textOf(ticket.tableName),
  guestName: textOf(ticket.guestName),
  guestCount: numberOf(ticket.guestCount),
  source: textOf(ticket.source),
  type: textOf(ticket.type),
  firedAt: textOf(ticket.firedAt),
  createdAt: textOf(ticket.createdAt),
  recentlyCompleted: ticket.recentlyCompleted === true,
  items: recordsOf(ticket.items).map(readItem),
});

const byId = (tickets: readonly KitchenTicket[]) => new Map(tickets.map((ticket) => [ticket.id, ticket]));

/** Each ticket once. Fails for an answer that is no list: that is not an empty kitchen. */
export function readTickets(answer: unknown[]): KitchenTicket[] {
  const tickets = recordsOf(requireList(answer)).map(readTicket);
  return [...byId(tickets.filter(({ id }) => id)).values()];
}

/** Tickets that did not change keep their identity, and so their cards are not drawn again. */
export function keepUnchangedTickets(current: KitchenTicket[], next: KitchenTicket[]): KitchenTicket[] {
  const known = byId(current);
  const kept = next.map((ticket) => keepIfSame(known.get(ticket.id) ?? ticket, ticket));
  return kept.length === current.length && kept.every((ticket, index) => ticket === current[index]) ? current : kept;
}
