import { isNetworkError } from '../../../core/api/errors';
import { describeFailure } from '../../../core/i18n/describeFailure';
import type { Translator } from '../../../core/i18n/translator';
import { type KitchenAction, sendKitchenAction } from '../outbox/kitchenAction';
import {
  countKitchenOutbox,
  enqueueKitchenAction,
  flushKitchenOutbox,
  removeKitchenActions,
  waitingItemStates,
} from '../outbox/kitchenOutbox';
import { waitingFormOf } from '../outbox/waitingForm';
import type { BoardStore } from './boardStore';

const ACTION_ERROR_MS = 6000;

/** Outlives the screen: after a return to it, an action must not overtake one that may yet end up in the queue. */
let lastWork: Promise<unknown> = Promise.resolve();

/** One action or one flush at a time; whatever is asked for meanwhile is ignored. */
export function createActionRunner(token: string, t: Translator, store: BoardStore, loadTickets: () => Promise<void>) {
  let errorTimer: ReturnType<typeof setTimeout> | undefined;

  const send = (action: KitchenAction) => sendKitchenAction(token, action);

  async function whileBusy(work: () => Promise<void>): Promise<void> {
    if (store.getState().busy) return;
    store.setState({ busy: true });
    const ownWork = lastWork.then(work);
    lastWork = ownWork.catch(() => {});
    try {
      await ownWork;
    } finally {
      store.setState({ busy: false });
    }
  }

  const stopErrorTimer = () => clearTimeout(errorTimer);

  function showFailure(failure: unknown): void {
    if (!store.getState().isOpen) return;
    store.setState({ actionErrorText: describeFailure(failure, t) });
    stopErrorTimer();
    errorTimer = setTimeout(() => store.setState({ actionErrorText: null }), ACTION_ERROR_MS);
  }

  const showAccepted = () =>
    store.setState({ queuedCount: countKitchenOutbox(), loadErrorText: null, actionErrorText: null });

  const orderOf = (action: KitchenAction) =>
    store
      .getState()
      .tickets?.find(({ id, items }) =>
        action.kind === 'item-status' ? items.some((item) => item.id === action.itemId) : id === action.orderId,
      );

  /** What would undo the action, were it replayed after it. */
  function settledBy(action: KitchenAction): KitchenAction[] {
    const order = orderOf(action);
    if (!order) return [];
    const items = action.kind === 'bump-all' || action.kind === 'recall' ? order.items : [];
    const itemStates = items.map(({ id }) => ({ kind: 'item-status', itemId: id, status: 'READY' }) as const);
    // Older versions have left a Bump all or Recall of the whole order waiting.
    return [{ kind: 'bump-all', orderId: order.id }, ...itemStates];
  }

  function runKitchenAction(action: KitchenAction): Promise<void> {
    // As it was at the tap: nobody has seen what joins the order during the call.
    const card = store.getState().visibleTickets.find(({ id }) => 'orderId' in action && id === action.orderId);
    return whileBusy(async () => {
      // Before the call: by its end the ticket may have left the board.
      const settled = settledBy(action);
      try {
        await send(action);
      } catch (failure) {
        const waitingForm = waitingFormOf(action, card?.items ?? [], waitingItemStates());
        const isQueued = isNetworkError(failure) && enqueueKitchenAction(action, waitingForm);
        return isQueued ? showAccepted() : showFailure(failure);
      }
      removeKitchenActions(action, ...settled);
      showAccepted();
      await loadTickets();
    });
  }

  async function flushQueuedActions(): Promise<void> {
    if (countKitchenOutbox() === 0) return store.setState({ queuedCount: 0 });
    await whileBusy(async () => {
      const sentCount = await flushKitchenOutbox(send);
      store.setState({ queuedCount: countKitchenOutbox() });
      if (sentCount > 0) void loadTickets();
    });
  }

  return { runKitchenAction, flushQueuedActions, stopErrorTimer };
}
