import type { KitchenTicket } from '../../../core/api/kitchen';
import { sum } from '../../../core/money/cents';
import { isInWork } from './states';

export interface AllDayRow {
  name: string;
  quantity: number;
  /** Only where all of them are made at the same one. */
  station: string | null;
}

const alphabet = new Intl.Collator();

/** How many of each dish are still to be cooked, the most wanted first. */
export function buildAllDaySummary(tickets: readonly KitchenTicket[]): AllDayRow[] {
  const rows = new Map<string, AllDayRow>();
  for (const { name, quantity, printStation = null } of tickets.flatMap(({ items }) => items.filter(isInWork))) {
    const row = rows.get(name) ?? { name, quantity: 0, station: printStation };
    if (Number.isFinite(quantity)) row.quantity += quantity;
    if (row.station !== printStation) row.station = null;
    rows.set(name, row);
  }
  return [...rows.values()].sort((a, b) => b.quantity - a.quantity || alphabet.compare(a.name, b.name));
}

export const allDayTotal = (rows: readonly AllDayRow[]): number => sum(rows.map(({ quantity }) => quantity));
