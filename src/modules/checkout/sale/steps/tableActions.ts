import { apiClient } from '../../../../core/api/client';
import { setFireRetry } from '../../../../service/order-state/kitchenDebts';
import { useLineStore } from '../lines/lineStore';
import { leaveOrder } from './followOrders';
import { type BookedItem, isItemOf, unreadOrder, withoutCancelled } from './openOrder';
import { closeDialog, getSale, openDialog, type SaleTable, setSale } from './saleStore';
import { runStep, type Till, whenIdle } from './step';

export const saleTable = (id: string, name: string, orderId?: string | null): SaleTable => ({
  id,
  name,
  order: orderId ? unreadOrder(orderId) : null,
});

/** To a table, or with null to the counter. Not in mid-step: lines on their way to one table cannot go to another. */
export const goTo = (target: SaleTable | null): void =>
  whenIdle(() => {
    if (target?.id === getSale().currentTable?.id) return;
    if (useLineStore.getState().lines.length > 0) openDialog({ kind: 'switchTable', target });
    else setSale({ currentTable: target });
  });

/** The counter's own tab, tapped at the counter, starts a new sale. */
export const pickTab = (target: SaleTable | null): void => {
  const isCounterAgain = !target && !getSale().currentTable;
  if (isCounterAgain) whenIdle(() => setSale({ counterOrder: null }));
  else goTo(target);
};

export function switchTable(target: SaleTable | null, lines: 'keep' | 'discard'): void {
  if (lines === 'discard') useLineStore.getState().reset();
  setSale({ currentTable: target, dialog: null });
}

/** The lines stay. */
export const leaveTable = (): void => setSale({ currentTable: null });

export function dropCancelledOrder(till: Till, orderId: string): void {
  setFireRetry(orderId, false);
  leaveOrder(till, orderId);
}

export async function cancelBookedItem(till: Till, orderId: string, item: BookedItem, reason: string): Promise<void> {
  await runStep(till, async () => {
    await apiClient.orders.removeItem(till.token, orderId, await serverIdOf(till, orderId, item), { reason });
    till.refreshTables();
  });
  closeDialog();
}

async function serverIdOf({ token }: Till, orderId: string, { id, line }: BookedItem): Promise<string> {
  if (!line) return id;
  const { items } = await apiClient.orders.details(token, orderId);
  return withoutCancelled(items).findLast((item) => isItemOf(line, item))?.id ?? id;
}

/** A failure goes back to the dialog, which shows it and stays open. */
export async function transferOrder(till: Till, orderId: string, toStaffId: string, reason?: string): Promise<void> {
  const { dialog } = getSale();
  await till.withApproval((managerPin) =>
    apiClient.orders.transfer(till.token, orderId, { toStaffId, reason, managerPin }),
  );
  // It can be closed while the call runs, and another one opened.
  if (getSale().dialog === dialog) closeDialog();
  till.refreshTables();
}
