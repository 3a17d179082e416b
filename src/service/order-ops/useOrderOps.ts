/*
 * Loads the open orders and free tables that items can go to, and runs split, merge, move and
 * cancel against the server. All four take one path: clear the old error, refuse while a payment
 * is in doubt, let the approval run the call with a manager PIN if there is one, then report
 * through the matching callback. A failure becomes text in the error state instead, so the done
 * callbacks stand for completed operations.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { apiClient } from '../../core/api/client';
import type { SplitOrderRequest } from '../../core/api/operations';
import { describeFailure, ScreenError } from '../../core/i18n/describeFailure';
import { useTranslator } from '../../core/i18n/translator';
import { load } from '../../core/polling';
import { useOneAtATime } from '../../ui/useOneAtATime';
import type { ApprovableCall, ManagerApproval } from '../manager-pin/approval';
import { paymentInDoubt } from '../order-state/orderBook';
import { cancelOrder, mergeOrders, moveItems, splitOrder } from './operations';
import { type OrderOpsItem, type OrderTargets, orderTargetsOf } from './orderOps';

export interface OrderOpsInputs {
  token: string;
  venueId: string;
  orderId: string;
  items: readonly OrderOpsItem[];
  runOp: ManagerApproval['runOp'];
  /**
   * The counts reported come from the server's answer or, where it names no ids, from what was
   * asked for.
   */
  onSplitDone: (newOrders: number) => void;
  onMergeDone: (mergedOrders: number) => void;
  onMoveDone: (movedItems: number) => void;
  onCancelDone: () => void;
  /** True while an operation runs; false when it ends and when the dialog closes. */
  onBusyChange?: (busy: boolean) => void;
}

export type OrderOps = ReturnType<typeof useOrderOps>;

/** The server's side of the order operations: where items can go, and one operation at a time. */
export function useOrderOps({ token, venueId, orderId, items, runOp, ...report }: OrderOpsInputs) {
  const t = useTranslator();
  /** Null while they load. */
  const [targets, setTargets] = useState<OrderTargets | null>(null);
  const [error, setError] = useState<string | null>(null);
  const { busy, run } = useOneAtATime(report.onBusyChange);

  const showLoadFailure = useEffectEvent((failure: unknown) => {
    // Empty lists instead of null, since null would mean that the targets are still loading.
    setTargets({ otherOrders: [], freeTables: [], tableIds: {} });
    setError(t('termOps.loadFailed', { message: describeFailure(failure, t) }));
  });
  // The effect event is no dependency: a new translator does not load the targets again, only
  // another token, venue or order does.
  useEffect(
    () =>
      load({
        read: () =>
          Promise.all([apiClient.orders.active(token, venueId), apiClient.tables.status(token, venueId)]).then(
            ([orders, tables]) => orderTargetsOf(orderId, orders, tables),
          ),
        onValue: setTargets,
        onError: showLoadFailure,
      }),
    [token, venueId, orderId],
  );

  /** `leftIds` are the orders that lose items by it. */
  const perform = <T>(leftIds: string[], call: ApprovableCall<T>, onDone: (answer: T) => void) =>
    run(async () => {
      setError(null);
      try {
        // Thrown inside the try, so it is shown like any other failure, and before the approval,
        // so no PIN is asked for an operation that is refused anyway.
        if (leftIds.some(paymentInDoubt)) throw new ScreenError(t('suite.kasse.paymentRetry'));
        // Wrapped, since an answer without a body would otherwise look like a cancelled PIN entry.
        const outcome = await runOp({
          call: async (managerPin) => ({ answer: await call(managerPin) }),
          title: t('termOps.managerTitle'),
          reason: t('termOps.managerReason'),
        });
        // An empty outcome is a cancelled PIN entry: neither success nor failure is reported.
        if (outcome) onDone(outcome.answer);
      } catch (failure) {
        setError(t('termOps.opFailed', { message: describeFailure(failure, t) }));
      }
    });

  // A server that agrees without naming what it changed has done what was asked.
  const order = { token, venueId, orderId, items, tableIds: { [orderId]: null, ...targets?.tableIds } };
  return {
    targets,
    busy,
    error,
    setError,
    // The first split is what stays on the order, so two splits without ids in the answer count as
    // 2 - 1 = 1 new order.
    split: (splits: SplitOrderRequest['splits']) =>
      perform(
        [orderId],
        (managerPin) => splitOrder(order, { splits, managerPin }),
        (answer) => report.onSplitDone(answer?.childOrderIds?.length ?? splits.length - 1),
      ),
    // Here the other orders lose their items and this one receives them, so the sources are the
    // ones checked for a payment in doubt.
    merge: (sourceOrderIds: string[]) =>
      perform(
        sourceOrderIds,
        (managerPin) => mergeOrders(order, sourceOrderIds, managerPin),
        (answer) => report.onMergeDone(answer?.mergedSourceIds?.length ?? sourceOrderIds.length),
      ),
    move: (itemIds: string[], targetOrderId: string) =>
      perform(
        [orderId],
        (managerPin) => moveItems(order, itemIds, targetOrderId, managerPin),
        (answer) => report.onMoveDone(answer?.movedItemIds?.length ?? itemIds.length),
      ),
    cancel: (reason: string) =>
      perform(
        [orderId],
        (managerPin) => cancelOrder(order, reason, managerPin),
        () => report.onCancelDone(),
      ),
  };
}
