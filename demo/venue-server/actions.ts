// What somebody else does in the venue meanwhile: a colleague at another terminal, a guest, the office.

import type { DailyNote } from '../../src/core/api/dailyNotes';
import type { MenuProduct } from '../../src/core/api/menu';
import type { ItemStatus } from '../../src/core/api/orders';
import { remainingCents } from './rules/balance';
import { cancelItem, cancelOrder, createOrder } from './rules/orders';
import { payDirectly } from './rules/payments';
import { priceItems } from './rules/pricing';
import { newId } from './rules/secrets';
import { stamp } from './rules/timeClock';
import { STAFF } from './seed/world';
import type { Order, Payment, TableReservation, TimeEntry, Venue } from './state';

interface OrderWish {
  /** Default: the counter. */
  table?: { id: string };
  /** `[PRODUCTS.pils, { ...PRODUCTS.schnitzel, quantity: 2 }]` */
  items: (MenuProduct & { quantity?: number; note?: string; status?: ItemStatus })[];
  /** Of the items that name none. Default: 'PENDING'. */
  status?: ItemStatus;
  /** Is clocked in, as after a PIN login. Default: the other waiter. */
  by?: { id: string };
  guestCount?: number;
}

export function openOrder(venue: Venue, wish: OrderWish): Order {
  const { table, by = STAFF.otherWaiter, status = 'PENDING', guestCount = table && 2 } = wish;
  const lines = wish.items.map(({ id, price, taxRate, quantity = 1, note }) => {
    return { productId: id, unitPrice: price, taxRate, quantity, note, modifiers: [] };
  });
  const items = priceItems(venue.menu, lines).map((item, index) => ({
    ...item,
    status: wish.items[index]?.status ?? status,
  }));
  stamp(venue, by.id, 'in');
  const type = table ? 'DINE_IN' : 'TAKEAWAY';
  const order = createOrder(venue, { type, tableId: table?.id, guestCount, items, openedByStaffId: by.id });
  if (items.some((item) => item.status !== 'PENDING')) order.firedAt = order.createdAt;
  return order;
}

type ReservationWish = Partial<TableReservation> & { guestName: string; table?: { id: string } };

/** Default: confirmed, for two, due now, without a table. */
export function reserve(venue: Venue, { table, ...wish }: ReservationWish): TableReservation {
  const reservation: TableReservation = {
    id: newId('reservation'),
    date: new Date().toISOString(),
    partySize: 2,
    isVip: false,
    status: 'CONFIRMED',
    tableId: table?.id ?? null,
    ...wish,
  };
  venue.books.reservations.push(reservation);
  return reservation;
}

export function addNote(venue: Venue, note: Partial<DailyNote> & { body: string }): void {
  venue.books.notes.push({ id: newId('note'), priority: 'NORMAL', ...note, acknowledgedBy: [] });
}

/** Gives the entry as it stands in the books. */
export function addTimeEntry(venue: Venue, staff: { id: string }, shift: Partial<TimeEntry> & { clockIn: string }) {
  const entry: TimeEntry = { id: newId('time'), staffId: staff.id, breakMinutes: 0, breaks: [], ...shift };
  venue.books.timeEntries.push(entry);
  return entry;
}

export const actionsAt = (venue: Venue) => ({
  /** Gives the order as it stands in the books; it follows every later change. */
  openOrder: (wish: OrderWish) => openOrder(venue, wish),
  /** Default: all that remains, by card. */
  payOrder: (order: Order, payment: Partial<Pick<Payment, 'amountCents' | 'method'>> = {}) =>
    payDirectly(
      venue,
      order,
      payment.amountCents ?? remainingCents(venue, order),
      payment.method ?? 'EXTERNAL_TERMINAL',
    ),
  cancelOrder: (order: Order) => cancelOrder(venue, order, 'Gast ist gegangen'),
  cancelItem: (order: Order, itemId: string) => cancelItem(venue, order, itemId, 'Falsch gebucht'),
  addTimeEntry: (staff: { id: string }, shift: Parameters<typeof addTimeEntry>[2]) => addTimeEntry(venue, staff, shift),
  reserve: (wish: ReservationWish) => reserve(venue, wish),
  addNote: (note: Parameters<typeof addNote>[1]) => addNote(venue, note),
});
