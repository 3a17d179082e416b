// What a table's card and its node on the plan have in common.

import { type Translator, useTranslator } from '../../../core/i18n/translator';
import { formatMoney } from '../../../core/money/cents';
import { MoreIcon } from '../../../ui/icons';
import { type TableState, tableStateClass } from './tableState';
import './tile.css';

/** Both keep their identity, or every table would be redrawn for a change in one. */
export interface TileActions {
  onOpen(tableId: string): void;
  onActions(tableId: string): void;
}

export interface TileProps extends TileActions {
  id: string;
  name: string;
  seats: number;
  state: TableState;
  waiterName?: string;
}

/** Copies nothing: it runs for every table of the floor when one of them changes. */
function sameFields<T extends object>(a: T, b: T, except?: keyof T): boolean {
  for (const key in a) if (key !== except && a[key] !== b[key]) return false;
  return true;
}

/** The state is derived anew for all tables at once, so it counts by its content. */
export const sameTile = <Props extends TileProps>(a: Props, b: Props): boolean =>
  sameFields(a.state, b.state) && sameFields(a, b, 'state');

export const lookOf = ({ ampel, inactive }: TableState): string =>
  inactive ? `${tableStateClass(ampel)} inactive` : tableStateClass(ampel);

export const tileTexts = (t: Translator, seats: number, { ampel, seatedMinutes, openAmount }: TableState) => ({
  ampel: t(`suite.tische.ampel.${ampel}`),
  seats: t('suite.tische.seatsLabel', { n: seats }),
  duration: seatedMinutes !== null && t('suite.tische.durationShort', { min: seatedMinutes }),
  amount: openAmount > 0 && formatMoney(openAmount),
});

export function MoreButton({ name, onClick }: { name: string; onClick: () => void }) {
  const t = useTranslator();
  return (
    <button
      type="button"
      className="table-more"
      aria-label={t('suite.tische.tableActions', { name })}
      aria-haspopup="menu"
      onClick={onClick}
    >
      <MoreIcon size={14} />
    </button>
  );
}
