import { isNetworkError } from '../../../core/api/errors';
import { formatErrorMessage } from '../../../core/i18n/formatErrorMessage';
import { type KitchenAction, sendKitchenAction } from '../outbox/kitchenAction';
import {
  countKitchenOutbox,
  enqueueKitchenAction,
  flushKitchenOutbox,
  removeKitchenActions,
} from '../outbox/kitchenOutbox';
import type { BoardStore } from './boardStore';

const ACTION_ERROR_MS = 6000;

/** A void changes the bill: it happens now or not at all. */
const mayWait = (action: KitchenAction) => action.kind !== 'item-status' || action.status !== 'CANCELLED';

/** Outlives the screen: after a return to it, an action must not overtake one that may yet end up in the queue. */
let lastWork: Promise<unknown> = Promise.resolve();

/** One action or one flush at a time; whatever is asked for meanwhile is ignored. */
export function createActionRunner(token: string, store: BoardStore, loadTickets: () => Promise<void>) {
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
    store.setState({ errorText: formatErrorMessage(failure) });
    stopErrorTimer();
    errorTimer = setTimeout(() => store.setState({ errorText: null }), ACTION_ERROR_MS);
  }

  const showAccepted = () => store.setState({ queuedCount: countKitchenOutbox(), errorText: null });

  /** Replayed after a Bump all, the waiting states of its items would pull finished dishes back onto the board. */
  function itemStatesSettledBy(action: KitchenAction): KitchenAction[] {
    if (action.kind !== 'bump-all') return [];
    const items = store.getState().tickets?.find(({ id }) => id === action.orderId)?.items ?? [];
    return items.map(({ id }) => ({ kind: 'item-status', itemId: id, status: 'READY' }));
  }

  const runKitchenAction = (action: KitchenAction) =>
    whileBusy(async () => {
      // Before the call: by its end the ticket may have left the board.
      const settledStates = itemStatesSettledBy(action);
      try {
        await send(action);
      } catch (failure) {
        const isQueued = mayWait(action) && isNetworkError(failure) && enqueueKitchenAction(action);
        return isQueued ? showAccepted() : showFailure(failure);
      }
      removeKitchenActions(action, ...settledStates);
      showAccepted();
      await loadTickets();
    });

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
