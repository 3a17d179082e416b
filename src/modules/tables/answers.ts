// What the server and the desktop shell hand over is looked at before it is drawn.

import type { Reservation } from '../../core/api/guests';
import type { OrderDetails } from '../../core/api/orders';
import type { FloorPlan, FloorPlanArea, FloorTable, TableStatusEntry } from '../../core/api/tables';
import { isRecord } from '../../core/values';

type Guard<T> = (value: unknown) => value is T;

const isText = (value: unknown): value is string => typeof value === 'string';

const areTexts = (...values: unknown[]) => values.every(isText);

const areNumbers = (...values: unknown[]) => values.every(Number.isFinite);

const listOf =
  <T>(isEntry: Guard<T>) =>
  (value: unknown): value is T[] =>
    Array.isArray(value) && value.every(isEntry);

const recordWith =
  <T>(fits: (record: Record<string, unknown>) => boolean) =>
  (value: unknown): value is T =>
    isRecord(value) && fits(value);

const isAbsentOr = (fits: Guard<unknown>, value: unknown) => value === undefined || value === null || fits(value);

const hasId = recordWith(({ id }) => isText(id));

const isNamed = recordWith<{ id: string; name: string }>(({ id, name }) => areTexts(id, name));

const isFloorTable = recordWith<FloorTable>(
  (table) =>
    areTexts(table.id, table.name) &&
    areNumbers(table.posX, table.posY, table.width, table.height, table.seats) &&
    isAbsentOr(listOf(isText), table.assignedStaffIds) &&
    isAbsentOr(hasId, table.openOrder),
);

export const isFloorPlan = recordWith<FloorPlan>(
  ({ width, height, tables, teamMemberStaffIds }) =>
    areNumbers(width, height) && listOf(isFloorTable)(tables) && isAbsentOr(listOf(isText), teamMemberStaffIds),
);

export const isAreaList = listOf(
  recordWith<FloorPlanArea>(({ id, name, tableCount }) => areTexts(id, name) && areNumbers(tableCount)),
);

export const isStatusList = listOf(recordWith<TableStatusEntry>(({ tableId }) => isText(tableId)));

export const isReservationList = listOf(
  recordWith<Reservation>(
    ({ id, date, guestName, partySize, table, note }) =>
      areTexts(id, date, guestName) && areNumbers(partySize) && isAbsentOr(isNamed, table) && isAbsentOr(isText, note),
  ),
);

export const hasItems = recordWith<OrderDetails>(({ items }) => listOf(isNamed)(items));

export const hasGuestsAndNote = recordWith<Pick<OrderDetails, 'guestCount' | 'note'>>(({ note }) =>
  isAbsentOr(isText, note),
);

/** An answer of another shape counts as a failed request. */
export async function checked<T>(request: Promise<unknown>, fits: Guard<T>): Promise<T> {
  const answer = await request;
  if (fits(answer)) return answer;
  throw new Error('The answer has another shape');
}
