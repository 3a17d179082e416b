/*
 * Compares each answer with the one before and sounds or flashes for what is new, as the settings
 * allow. The loader calls `noteAnswer` with the visible tickets, and `reset` when the stations
 * change, so that a new choice does not ring for all its tickets.
 */
import type { KitchenTicket } from '../../../core/api/kitchen';
import { useKitchenDisplaySettings } from '../settings/displaySettings';
import type { BoardStore } from './boardStore';

const FLASH_MS = 1500;

export type NewTicketAlert = ReturnType<typeof createNewTicketAlert>;

/** Beeps and flashes for tickets that the answer before did not have. */
export function createNewTicketAlert(store: BoardStore, playNewTicketTone: () => void) {
  /** None before the first answer, whose tickets are not news. */
  let seenIds: Set<string> | undefined;
  let flashTimer: ReturnType<typeof setTimeout> | undefined;

  function flash(flashingIds: string[]): void {
    // Otherwise the timer of an earlier flash would cut this one short.
    clearTimeout(flashTimer);
    store.setState({ flashingIds });
    if (flashingIds.length > 0) flashTimer = setTimeout(() => flash([]), FLASH_MS);
  }

  return {
    noteAnswer(tickets: readonly KitchenTicket[]): void {
      const arrived = tickets.filter(({ id, recentlyCompleted }) => seenIds && !seenIds.has(id) && !recentlyCompleted);
      // Replaced, not added to: after 1, 2 and then 2, 3, a returning 1 is new again.
      seenIds = new Set(tickets.map(({ id }) => id));
      if (arrived.length === 0) return;
      const { soundEnabled, flashOnNew } = useKitchenDisplaySettings.getState();
      if (soundEnabled) playNewTicketTone();
      if (flashOnNew) flash(arrived.map(({ id }) => id));
    },
    reset(): void {
      seenIds = undefined;
      flash([]);
    },
  };
}
