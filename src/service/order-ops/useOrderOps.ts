import { useEffect, useEffectEvent, useState } from 'react';
import { apiClient } from '../../core/api/client';
import type { SplitOrderRequest } from '../../core/api/operations';
import { useTranslator } from '../../core/i18n/translator';
import { load } from '../../core/polling';
import { messageOf } from '../../core/values';
import { useOneAtATime } from '../../ui/useOneAtATime';
import type { ApprovableCall, ManagerApproval } from '../manager-pin/approval';
import { type OrderTargets, orderTargetsOf } from './orderOps';

export interface OrderOpsInputs {
  token: string;
  venueId: string;
  orderId: string;
  runOp: ManagerApproval['runOp'];
  onSplitDone: (newOrders: number) => void;
  onMergeDone: (mergedOrders: number) => void;
  onMoveDone: (movedItems: number) => void;
  onCancelDone: () => void;
  /** True while an operation runs; false when it ends and when the dialog closes. */
  onBusyChange?: (busy: boolean) => void;
}

export type OrderOps = ReturnType<typeof useOrderOps>;

/** The server's side of the order operations: where items can go, and one operation at a time. */
export function useOrderOps({ token, venueId, orderId, runOp, ...report }: OrderOpsInputs) {
  const t = useTranslator();
  /** Null while they load. */
  const [targets, setTargets] = useState<OrderTargets | null>(null);
  const [error, setError] = useState<string | null>(null);
  const { busy, run } = useOneAtATime(report.onBusyChange);

  const showLoadFailure = useEffectEvent((failure: unknown) => {
    setTargets({ otherOrders: [], freeTables: [] });
    setError(t('termOps.loadFailed', { message: messageOf(failure) }));
  });
  useEffect(
    () =>
      load({
        read: () => Promise.all([apiClient.orders.active(token, venueId), apiClient.tables.status(token, venueId)]),
        onValue: ([orders, tables]) => setTargets(orderTargetsOf(orderId, orders, tables)),
        onError: showLoadFailure,
      }),
    [token, venueId, orderId],
  );

  const perform = <T>(call: ApprovableCall<T>, onDone: (answer: T) => void) =>
    run(async () => {
      setError(null);
      try {
        // Wrapped, since an answer without a body would otherwise look like a cancelled PIN entry.
        const outcome = await runOp({
          call: async (managerPin) => ({ answer: await call(managerPin) }),
          title: t('termOps.managerTitle'),
          reason: t('termOps.managerReason'),
        });
        if (outcome) onDone(outcome.answer);
      } catch (failure) {
        setError(t('termOps.opFailed', { message: messageOf(failure) }));
      }
    });

  // A server that agrees without naming what it changed has done what was asked.
  const { operations } = apiClient;
  return {
    targets,
    busy,
    error,
    setError,
    split: (splits: SplitOrderRequest['splits']) =>
      perform(
        (managerPin) => operations.split(token, orderId, { splits, managerPin }),
        (answer) => report.onSplitDone(answer?.childOrderIds?.length ?? splits.length - 1),
      ),
    merge: (sourceOrderIds: string[]) =>
      perform(
        (managerPin) => operations.merge(token, { targetOrderId: orderId, sourceOrderIds, managerPin }),
        (answer) => report.onMergeDone(answer?.mergedSourceIds?.length ?? sourceOrderIds.length),
      ),
    move: (itemIds: string[], targetOrderId: string) =>
      perform(
        (managerPin) =>
          operations.moveItems(token, orderId, { sourceOrderId: orderId, targetOrderId, itemIds, managerPin }),
        (answer) => report.onMoveDone(answer?.movedItemIds?.length ?? itemIds.length),
      ),
    cancel: (reason: string) =>
      perform(
        (managerPin) => operations.cancelOverride(token, orderId, { reason, managerPin }),
        () => report.onCancelDone(),
      ),
  };
}
