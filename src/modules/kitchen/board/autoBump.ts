import type { KitchenTicket } from '../../../core/api/kitchen';
import { useKitchenDisplaySettings } from '../settings/displaySettings';
import { referenceTimeOf, ticketAgeMinutes } from '../tickets/age';
import { hasHeldDish, isTicketDone } from '../tickets/states';
import type { BoardStore } from './boardStore';

const isDue = (ticket: KitchenTicket, limitMinutes: number, now: number) =>
  !isTicketDone(ticket) && ticketAgeMinutes(referenceTimeOf(ticket), now) >= limitMinutes;

const firingOf = (ticket: KitchenTicket) => `${ticket.id} ${referenceTimeOf(ticket)}`;

/** Marks old tickets ready, one after another: the end of each bump brings the next look. Returns its own stop. */
export function startAutoBump(store: BoardStore, bumpAll: (orderId: string) => void): () => void {
  // Each ticket once, or a cook could never recall it.
  const bumpedIds = new Set<string>();
  // With a dish still held when its time came: its age would finish that dish the moment it is fired.
  const leftToCook = new Set<string>();

  function autoBump(): void {
    const { visibleTickets, updatedAt, wholeOrders, areWholeOrdersCurrent, now, busy } = store.getState();
    const { autoBumpMinutes } = useKitchenDisplaySettings.getState();
    if (autoBumpMinutes === 0 || busy || updatedAt === null || !areWholeOrdersCurrent) return;
    const heldOrderIds = wholeOrders.filter(hasHeldDish).map(({ id }) => id);
    const old = visibleTickets.filter((ticket) => !bumpedIds.has(ticket.id) && isDue(ticket, autoBumpMinutes, now));
    for (const ticket of old.filter(({ id }) => heldOrderIds.includes(id))) leftToCook.add(firingOf(ticket));
    const due = old.find((ticket) => !leftToCook.has(firingOf(ticket)));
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
