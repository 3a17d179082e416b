import type { SplitOrderRequest } from '../../core/api/operations';
import type { ActiveOrder, ItemStatus, OrderItem } from '../../core/api/orders';
import type { TableStatusEntry } from '../../core/api/tables';

export type OrderOperation = 'split' | 'merge' | 'move' | 'cancel';

export type OrderOpsView = 'menu' | OrderOperation;

export type OrderOpsItem = Pick<OrderItem, 'id' | 'name' | 'quantity' | 'totalPrice' | 'status'>;

export interface OtherOrder extends Pick<ActiveOrder, 'id' | 'orderNumber' | 'tableId' | 'totalGross'> {
  tableName?: string;
  itemCount: number;
}

/** Where the items of an order can go. */
export interface OrderTargets {
  otherOrders: OtherOrder[];
  freeTables: TableStatusEntry[];
  /** Of every open order, the operated one among them. */
  tableIds: Record<string, ActiveOrder['tableId']>;
}

export const openItemsOf = <T extends { status?: ItemStatus }>(items: readonly T[]): T[] =>
  items.filter(({ status }) => status !== 'CANCELLED' && status !== 'COMPED');

export const orderTargetsOf = (orderId: string, orders: ActiveOrder[], tables: TableStatusEntry[]): OrderTargets => ({
  otherOrders: orders
    .filter(({ id }) => id !== orderId)
    .map(({ id, orderNumber, tableId, totalGross, items }) => ({
      id,
      orderNumber,
      tableId,
      tableName: tables.find((table) => table.tableId === tableId)?.name,
      totalGross,
      itemCount: openItemsOf(items).length,
    })),
  freeTables: tables.filter(({ status }) => status === 'free'),
  tableIds: Object.fromEntries(orders.map(({ id, tableId }) => [id, tableId])),
});

/** Ticks or unticks; the ids stay in the order in which they were ticked. */
export const toggled = (ids: readonly string[], id: string): string[] =>
  ids.includes(id) ? ids.filter((each) => each !== id) : [...ids, id];

/** An item may be cancelled elsewhere after it was ticked. */
export const stillOpen = (itemIds: readonly string[], openItems: readonly OrderOpsItem[]): string[] =>
  itemIds.filter((itemId) => openItems.some(({ id }) => id === itemId));

/** What stays and what goes; null unless both have an item. An empty `tableId` means the same table. */
export function splitsOf(
  openItems: readonly OrderOpsItem[],
  chosenIds: readonly string[],
  tableId: string,
): SplitOrderRequest['splits'] | null {
  const items = openItems.map(({ id, quantity }) => ({ itemId: id, quantity }));
  const staying = items.filter(({ itemId }) => !chosenIds.includes(itemId));
  const going = items.filter(({ itemId }) => chosenIds.includes(itemId));
  if (staying.length === 0 || going.length === 0) return null;
  return [{ items: staying }, { tableId: tableId || undefined, items: going }];
}
