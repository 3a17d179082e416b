import type { KitchenTicket } from '../../../core/api/kitchen';
import { useKitchenDisplaySettings } from '../settings/displaySettings';
import { dishAgesOf } from '../tickets/dishTimes';
import { type BoardStore, isUpToDate } from './boardStore';

/** Marks old dishes ready, card after card: the end of each bump brings the next look. Returns its own stop. */
export function startAutoBump(store: BoardStore, bumpAll: (card: KitchenTicket) => void): () => void {
  function autoBump(): void {
    const state = store.getState();
    const { autoBumpMinutes } = useKitchenDisplaySettings.getState();
    if (autoBumpMinutes === 0 || state.busy || !isUpToDate(state)) return;
    for (const card of state.visibleTickets) {
      const ages = dishAgesOf(card, state.dishTimes, state.now);
      const items = ages.filter(({ minutes }) => minutes >= autoBumpMinutes).map(({ dish }) => dish);
      if (items.length === 0) continue;
      bumpAll({ ...card, items });
      // Each dish once, or a cook could never recall it.
      const leftToCook = items.map(({ id }) => [id, null] as const);
      store.setState({ dishTimes: new Map([...(state.dishTimes ?? []), ...leftToCook]) });
      return;
    }
  }

  const stopFollowingBoard = store.subscribe(autoBump);
  const stopFollowingSettings = useKitchenDisplaySettings.subscribe(autoBump);
  return () => {
    stopFollowingBoard();
    stopFollowingSettings();
  };
}
