import type { FloorPlan } from '../../core/api/tables';
import { useSessionStore } from '../../core/session/sessionStore';

/**
 * Hands on a plan that is being read. A guest count that was set at a free table before is that of the guests who have
 * an order there now, also when a colleague took it: the next ones must not get it.
 */
export async function withGuestCounts(reading: Promise<FloorPlan>): Promise<FloorPlan> {
  const { partySizes, movePartySize } = useSessionStore.getState();
  const plan = await reading;
  for (const { id, openOrder } of plan.tables) if (openOrder && id in partySizes) movePartySize(id, openOrder.id);
  return plan;
}
