import { useEffect, useRef, useState } from 'react';
import { apiClient } from '../../../core/api/client';
import type { FloorTable } from '../../../core/api/tables';
import { describeFailure } from '../../../core/i18n/describeFailure';
import { useTranslator } from '../../../core/i18n/translator';
import { setBackHandler } from '../../../core/navigation/backHandler';
import { load } from '../../../core/polling';
import type { OrderOpsItem } from '../../../service/order-ops/orderOps';
import { checked, hasItems } from '../answers';
import { openTableInCheckout, type TableActionId } from './tableActions';

interface OrderOpsRequest {
  orderId: string;
  orderNumber: string;
  view: 'move' | 'merge' | 'split';
  items: OrderOpsItem[];
}

/** Known by its order: the guests may leave while the dialog is open, and the next ones are not meant. */
export interface TableOrder {
  tableName: string;
  orderId: string;
}

export type TableDialogsState = ReturnType<typeof useTableDialogs>;

/** What is open above and beside the floor, and the way back out of it. */
export function useTableDialogs(token: string | undefined, isAskingForPin: boolean) {
  const t = useTranslator();
  const [sheetTableId, setSheetTableId] = useState<string | null>(null);
  const [transfer, setTransfer] = useState<TableOrder | null>(null);
  const [details, setDetails] = useState<TableOrder | null>(null);
  const [orderOps, setOrderOps] = useState<OrderOpsRequest | null>(null);
  const [isOrderOpsBusy, setIsOrderOpsBusy] = useState(false);
  const [isPanelOpen, setIsPanelOpen] = useState(false);
  /** A failure that has no dialog to stand in. It stays until the next action is picked. */
  const [orderError, setOrderError] = useState<string | null>(null);

  useEffect(
    () =>
      setBackHandler(() => {
        if (isAskingForPin || isOrderOpsBusy) return true;
        if (orderOps) setOrderOps(null);
        else if (details) setDetails(null);
        else if (transfer) setTransfer(null);
        else if (sheetTableId) setSheetTableId(null);
        else if (isPanelOpen) setIsPanelOpen(false);
        else return false;
        return true;
      }),
    [isAskingForPin, isOrderOpsBusy, orderOps, details, transfer, sheetTableId, isPanelOpen],
  );

  // Every pick comes out of a menu. Over the next one, the last pick's dialog would be taken for that table's.
  const dropLastPick = useRef<() => void>(undefined);
  useEffect(() => {
    if (sheetTableId) dropLastPick.current?.();
  }, [sheetTableId]);

  function openOrderOps({ openOrder }: FloorTable, view: OrderOpsRequest['view']) {
    if (!token || !openOrder) return;
    dropLastPick.current = load({
      read: () => checked(apiClient.orders.details(token, openOrder.id), hasItems),
      onValue: ({ orderNumber, items }) =>
        setOrderOps({ orderId: openOrder.id, orderNumber: String(orderNumber ?? ''), view, items }),
      onError: (failure) => setOrderError(describeFailure(failure, t)),
    });
  }

  function pickTableAction(action: TableActionId, table: FloorTable | undefined) {
    setSheetTableId(null);
    setOrderError(null);
    if (!table) return;
    const order = table.openOrder ? { tableName: table.name, orderId: table.openOrder.id } : null;
    const steps: Record<TableActionId, () => void> = {
      openInKasse: () => openTableInCheckout(table),
      transferStaff: () => setTransfer(order),
      moveTable: () => openOrderOps(table, 'move'),
      mergeTables: () => openOrderOps(table, 'merge'),
      splitTable: () => openOrderOps(table, 'split'),
      assignReservation: () => setIsPanelOpen(true),
      guestCount: () => setDetails(order),
      tableNote: () => setDetails(order),
    };
    steps[action]();
  }

  // A request can outlast its dialog, and then must not close the next one.
  const unless = (ended: TableOrder) => (open: TableOrder | null) => (open === ended ? null : open);

  return {
    sheetTableId,
    transfer,
    details,
    orderOps,
    isPanelOpen,
    orderError,
    setSheetTableId,
    setIsPanelOpen,
    setIsOrderOpsBusy,
    setOrderError,
    pickTableAction,
    closeTransfer: (ended: TableOrder) => setTransfer(unless(ended)),
    closeDetails: (ended: TableOrder) => setDetails(unless(ended)),
    closeOrderOps: () => setOrderOps(null),
  };
}
