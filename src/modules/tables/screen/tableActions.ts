/*
 * Builds the action menu for a table and hands a table over to the checkout module. Actions that
 * need an open order stay in the list without one, but are disabled with a reason.
 */
import type { FloorTable } from '../../../core/api/tables';
import { useModuleStore } from '../../../core/navigation/moduleStore';
import type { ActionEntry } from '../../../service/action-menu/ActionMenu';

const TABLE_ACTIONS = [
  'openInKasse',
  'transferStaff',
  'moveTable',
  'mergeTables',
  'splitTable',
  'assignReservation',
  'guestCount',
  'tableNote',
] as const;

export type TableActionId = (typeof TABLE_ACTIONS)[number];

const needsOrder = (id: TableActionId) => id !== 'openInKasse' && id !== 'assignReservation';

/**
 * An undefined table counts as one without an order, leaving just `openInKasse` and
 * `assignReservation` enabled.
 */
export const tableActionsFor = (table: FloorTable | undefined): ActionEntry<TableActionId>[] =>
  TABLE_ACTIONS.map((id) => (needsOrder(id) && !table?.openOrder ? { id, disabledReason: 'needsOrder' } : { id }));

export function openTableInCheckout({ id, name, openOrder }: FloorTable): void {
  useModuleStore
    .getState()
    .openModuleWith('kasse', { tableId: id, tableName: name, openOrderId: openOrder?.id ?? null });
}
