import type { KitchenItem, KitchenTicket } from '../../../core/api/kitchen';
import { useKitchenDisplaySettings } from '../settings/displaySettings';
import { referenceTimeOf, ticketAgeMinutes } from '../tickets/age';
import { isTicketDone, shownItemsOf } from '../tickets/states';
import type { BoardStore } from './boardStore';

const isDue = (ticket: KitchenTicket, limitMinutes: number, now: number) =>
  !isTicketDone(ticket) && ticketAgeMinutes(referenceTimeOf(ticket), now) >= limitMinutes;

/** Marks old tickets ready, one after another: the end of each bump brings the next look. Returns its own stop. */
export function startAutoBump(store: BoardStore, bumpAll: (orderId: string) => void): () => void {
  // Each ticket once, or a cook could never recall it.
  const bumpedIds = new Set<string>();
  // Still held when their ticket's time came: its age would finish them the moment they are fired.
  const leftToCook = new Set<string>();

  /** Also notes the dishes held now. One that is cancelled, or counted anew by the server, is no reason any more. */
  function isLeftToCook(ticket: KitchenTicket, wholeOrders: KitchenTicket[]): boolean {
    const dishes = shownItemsOf(wholeOrders.find(({ id }) => id === ticket.id)?.items ?? []);
    const keyOf = (dish: KitchenItem) => `${ticket.id} ${referenceTimeOf(ticket)} ${dish.id}`;
    for (const dish of dishes) if (dish.status === 'PENDING') leftToCook.add(keyOf(dish));
    return dishes.some((dish) => leftToCook.has(keyOf(dish)));
  }

  function autoBump(): void {
    const { visibleTickets, updatedAt, wholeOrders, areWholeOrdersCurrent, now, busy } = store.getState();
    const { autoBumpMinutes } = useKitchenDisplaySettings.getState();
    if (autoBumpMinutes === 0 || busy || updatedAt === null || !areWholeOrdersCurrent) return;
    const old = visibleTickets.filter((ticket) => !bumpedIds.has(ticket.id) && isDue(ticket, autoBumpMinutes, now));
    const [due] = old.filter((ticket) => !isLeftToCook(ticket, wholeOrders));
    if (!due) return;
    bumpedIds.add(due.id);
    bumpAll(due.id);
  }

  const stopFollowingBoard = store.subscribe(autoBump);
  const stopFollowingSettings = useKitchenDisplaySettings.subscribe(autoBump);
  return () => {
    stopFollowingBoard();
    stopFollowingSettings();
  };
}
