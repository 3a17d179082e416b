/*
 * Draws whichever dialogs of the tables screen are open and links their outcome to the server and
 * the floor. What is open lives in `dialogs`; the floor supplies current data, and `gate` runs the
 * operations that may need a manager's PIN. Dialogs remember an order id, not a table, so their
 * entry is looked up again on each render. A completed change closes its dialog and then refreshes
 * the floor, while failures that arrive after closing go to `setOrderError`.
 */
import { useEffect } from 'react';
import { apiClient } from '../../../core/api/client';
import { ScreenError } from '../../../core/i18n/describeFailure';
import { useTranslator } from '../../../core/i18n/translator';
import { ActionMenu } from '../../../service/action-menu/ActionMenu';
import type { ManagerApproval } from '../../../service/manager-pin/approval';
import { OrderOpsDialog } from '../../../service/order-ops/OrderOpsDialog';
import { StaffTransferDialog } from '../../../service/staff/StaffTransferDialog';
import { TableDetailsModal } from '../details/TableDetailsModal';
import { isFloorKnown } from '../floor-data/floorState';
import type { FloorPlanData } from '../floor-data/useFloorPlanData';
import type { TableViewEntry } from '../floor-view/shownTables';
import { tableActionsFor } from './tableActions';
import type { TableDialogsState, TableOrder } from './useTableDialogs';

interface TableDialogsProps {
  token: string;
  venueId: string;
  floor: FloorPlanData;
  entries: readonly TableViewEntry[];
  dialogs: TableDialogsState;
  gate: ManagerApproval;
}

export function TableDialogs({ token, venueId, floor, entries, dialogs, gate }: TableDialogsProps) {
  const t = useTranslator();
  const { sheetTableId, transfer, details, orderOps, closeTransfer, closeDetails } = dialogs;
  // Undefined when no entry has this id. The menu depends on the id alone, so it stays open and
  // `tableActionsFor` has to cope with a missing table.
  const sheetTable = entries.find(({ table }) => table.id === sheetTableId)?.table;
  // Searches by order, so the entry is still found if the order has moved to another table, and is
  // gone once no entry has that order open.
  const entryOf = ({ orderId }: TableOrder) => entries.find(({ table }) => table.openOrder?.id === orderId);

  // A floor that is only being reloaded takes nothing away that was typed.
  useEffect(() => {
    // Closes the details once their order is gone from a known floor. There is no dependency list,
    // so this is checked after each render.
    if (details && !entryOf(details) && isFloorKnown(floor)) closeDetails(details);
  });

  // Passed to the transfer dialog as `onConfirm`; a failure rejects the promise, and the dialog is
  // then not closed from here.
  async function confirmTransfer(order: TableOrder, toStaffId: string, reason?: string) {
    // Looks through the floor's own tables, not `entries`, so an order missing only from `entries`
    // can still be transferred. While the floor is not known the check is skipped and the server
    // decides.
    if (isFloorKnown(floor) && !floor.tables.some(({ openOrder }) => openOrder?.id === order.orderId)) {
      // Thrown before the gate runs, so no PIN is asked for and no request is sent.
      throw new ScreenError(t('termOps.opFailed', { message: t('termOps.noItems') }));
    }
    // The gate hands in the PIN. Closing and refreshing come after the await, so neither happens
    // if the transfer fails.
    await gate.run((managerPin) => apiClient.orders.transfer(token, order.orderId, { toStaffId, reason, managerPin }));
    closeTransfer(order);
    floor.refresh();
  }

  // Serves every way out of the dialog, including a plain close, so the floor is read again even
  // if nothing was changed.
  function endOrderOps() {
    dialogs.closeOrderOps();
    floor.refresh();
  }

  return (
    <>
      {sheetTableId && (
        <ActionMenu
          actions={tableActionsFor(sheetTable)}
          onPick={(action) => dialogs.pickTableAction(action, sheetTable)}
          onClose={() => dialogs.setSheetTableId(null)}
        />
      )}
      {transfer && (
        <StaffTransferDialog
          token={token}
          venueId={venueId}
          currentStaffId={entryOf(transfer)?.state.servingStaffId}
          onClose={() => closeTransfer(transfer)}
          onConfirm={(toStaffId, reason) => confirmTransfer(transfer, toStaffId, reason)}
          onFailureAfterClose={dialogs.setOrderError}
        />
      )}
      {details && (
        <TableDetailsModal
          token={token}
          orderId={details.orderId}
          tableName={details.tableName}
          onClose={() => closeDetails(details)}
          onSaved={() => {
            // Closes exactly the details that were saved, by passing the captured value.
            closeDetails(details);
            floor.refresh();
          }}
          onFailureAfterClose={dialogs.setOrderError}
        />
      )}
      {orderOps && (
        <OrderOpsDialog
          token={token}
          venueId={venueId}
          orderId={orderOps.orderId}
          orderNumber={orderOps.orderNumber}
          items={orderOps.items}
          initialView={orderOps.view}
          runOp={gate.runOp}
          onBusyChange={dialogs.setIsOrderOpsBusy}
          onSplitDone={endOrderOps}
          onMergeDone={endOrderOps}
          onMoveDone={endOrderOps}
          onCancelDone={endOrderOps}
          onClose={endOrderOps}
        />
      )}
    </>
  );
}
