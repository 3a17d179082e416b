/*
 * Draws the lists from which items and orders are picked. ItemList and OrderList turn their data
 * into rows of id and label, and ChoiceList renders those as checkboxes or radio buttons. No
 * choice is stored here: the parent passes chosenIds and learns of each click through onChoose.
 */
import { type ReactNode, useId } from 'react';
import { useTranslator } from '../../core/i18n/translator';
import { Money } from '../../ui/Money';
import type { OrderOpsItem, OtherOrder } from './orderOps';

interface Choosing {
  /** Says what is to be chosen. */
  hint: string;
  chosenIds: readonly string[];
  disabled: boolean;
  onChoose: (id: string) => void;
}

export function ItemList({ items, ...choosing }: Choosing & { items: readonly OrderOpsItem[] }) {
  const t = useTranslator();
  const rows = items.map(({ id, quantity, name, totalPrice }) => ({
    id,
    label: (
      <>
        <b>{quantity}×</b>{' '}
        <span className="order-ops-name">
          <bdi>{name}</bdi>
        </span>{' '}
        <Money amount={totalPrice} />
      </>
    ),
  }));
  return <ChoiceList {...choosing} control="checkbox" rows={rows} emptyText={t('termOps.noItems')} />;
}

interface OrderListProps extends Choosing {
  /** Absent while they load. */
  orders?: readonly OtherOrder[];
  control: 'checkbox' | 'radio';
  emptyText: string;
}

export function OrderList({ orders, emptyText, ...choosing }: OrderListProps) {
  const t = useTranslator();
  // Falls back from the name to the raw table id, and then to "no table". An order at a table
  // missing from the table list still shows its id.
  const tableOf = ({ tableId, tableName }: OtherOrder) =>
    tableName ? t('termShell.tableName', { name: tableName }) : tableId || t('termOps.noTable');

  // Orders still loading give no rows, just like an empty list; the text chosen below tells the
  // two cases apart.
  const rows = (orders ?? []).map((order) => ({
    id: order.id,
    label: (
      <span>
        {t('termOps.orderLabel', { number: String(order.orderNumber) })} · <b>{tableOf(order)}</b> ·{' '}
        <bdi className="order-ops-count">{t('termOps.itemsCount', { count: order.itemCount })}</bdi> ·{' '}
        <Money amount={order.totalGross} />
      </span>
    ),
  }));
  return <ChoiceList {...choosing} rows={rows} emptyText={orders ? emptyText : t('termOps.loading')} />;
}

interface ChoiceListProps extends Choosing {
  control: 'checkbox' | 'radio';
  rows: { id: string; label: ReactNode }[];
  emptyText: string;
}

function ChoiceList({ hint, control, rows, emptyText, chosenIds, disabled, onChoose }: ChoiceListProps) {
  // Radio buttons with the same name exclude one another, so each list needs a name of its own.
  const name = useId();
  return (
    <fieldset className="order-ops-list">
      <legend>{hint}</legend>
      {rows.length === 0 && <p>{emptyText}</p>}
      {rows.map(({ id, label }) => {
        // An id without a row marks nothing, so a radio list with chosenIds [''] simply shows no
        // choice.
        const isChosen = chosenIds.includes(id);
        return (
          <label key={id} className={isChosen ? 'chosen' : undefined}>
            <input
              className="tick"
              type={control}
              name={name}
              checked={isChosen}
              disabled={disabled}
              onChange={() => onChoose(id)}
            />
            {label}
          </label>
        );
      })}
    </fieldset>
  );
}
