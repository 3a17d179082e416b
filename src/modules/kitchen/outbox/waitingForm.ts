import type { KitchenItem } from '../../../core/api/kitchen';
import type { ItemStatus } from '../../../core/api/orders';
import { isFinished, isInWork } from '../tickets/states';
import type { KitchenAction } from './kitchenAction';

const withStatus = ({ id }: KitchenItem, status: ItemStatus): KitchenAction => ({
  kind: 'item-status',
  itemId: id,
  status,
});

/**
 * What is kept of an action that found no server; where that is nothing, it happens now or not at all. A whole order's
 * becomes the states of the dishes on its card: no cook has seen what else there is, or what has joined it meanwhile.
 */
export function waitingFormOf(
  action: KitchenAction,
  cardItems: readonly KitchenItem[],
  waitingStates: ReadonlyMap<string, ItemStatus>,
): KitchenAction[] {
  switch (action.kind) {
    case 'bump-all':
      return cardItems
        .filter((item) => isInWork(item) || (isFinished(item) && waitingStates.has(item.id)))
        .map((item) => withStatus(item, waitingStates.get(item.id) === 'SERVED' ? 'SERVED' : 'READY'));
    case 'recall':
      return cardItems.filter(isFinished).map((item) => withStatus(item, 'PREPARING'));
    case 'item-status':
      // A void changes the bill.
      return action.status === 'CANCELLED' ? [] : [action];
    default:
      return [action];
  }
}
