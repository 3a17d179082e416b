import { apiClient } from '../../../../core/api/client';
import { isKeptCounterOrder } from '../../../../service/order-state/counterOrder';
import { readDetails, withoutCancelled } from '../../../../service/order-state/orderReading';
import { paymentInDoubt, usePaymentsInDoubt } from '../../../../service/order-state/paymentsInDoubt';
import { useLineStore } from '../lines/lineStore';
import { type BookedItem, isItemOf, unreadOrder } from './openOrder';
import { forgetPaymentAttempts } from './paymentAttempts';
import { closeDialog, currentOrderId, getSale, openDialog, type SaleTable, setSale } from './saleStore';
import { runStep, type Till, whenIdle } from './step';

/** An order with a payment in doubt comes first, even when the server has given its table to the next guests. */
export function saleTable(id: string, name: string, openOrderId?: string | null): SaleTable {
  const doubt = Object.values(usePaymentsInDoubt.getState()).find(({ table }) => table?.id === id);
  const orderId = doubt?.payment.orderId ?? openOrderId;
  return { id, name, order: orderId ? unreadOrder(orderId) : null };
}

/** To a table, or with null to the counter. Not in mid-step: lines on their way to one table cannot go to another. */
export const goTo = (target: SaleTable | null): void =>
  whenIdle(() => {
    if (target?.id === getSale().currentTable?.id) return;
    if (useLineStore.getState().lines.length > 0) openDialog({ kind: 'switchTable', target });
    else moveTo(target);
  });

/** What is said of a payment in doubt goes for its order alone, and nothing said elsewhere may hide it. */
function moveTo(target: SaleTable | null): void {
  const leftId = currentOrderId(getSale());
  setSale({ currentTable: target });
  const orderIds = [leftId, currentOrderId(getSale())];
  if (orderIds.some((id) => id && (paymentInDoubt(id) || isKeptCounterOrder(id)))) setSale({ message: null });
}

/** The counter's own tab, tapped at the counter, starts a new sale. */
export const pickTab = (target: SaleTable | null): void => {
  const isCounterAgain = !target && !getSale().currentTable;
  if (isCounterAgain) whenIdle(startNewSale);
  else goTo(target);
};

/** Nothing leads to the earlier order any more, unless it is kept on a tab of its own. */
function startNewSale(): void {
  const { counterOrder } = getSale();
  if (!counterOrder) return;
  if (!isKeptCounterOrder(counterOrder.id)) forgetPaymentAttempts(counterOrder.id);
  setSale({ counterOrder: null, message: null });
}

export function switchTable(target: SaleTable | null, lines: 'keep' | 'discard'): void {
  if (lines === 'discard') useLineStore.getState().reset();
  closeDialog();
  moveTo(target);
}

/** The lines stay. */
export const leaveTable = (): void => moveTo(null);

export async function cancelBookedItem(till: Till, orderId: string, item: BookedItem, reason: string): Promise<void> {
  await runStep(till, async () => {
    await apiClient.orders.removeItem(till.token, orderId, await serverIdOf(till, orderId, item), { reason });
    till.refreshTables();
  });
  closeDialog();
}

async function serverIdOf({ token }: Till, orderId: string, { id, line }: BookedItem): Promise<string> {
  if (!line) return id;
  const { items } = await readDetails(token, orderId);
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
