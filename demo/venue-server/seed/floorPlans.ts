/*
 * Lays out the demo venue's two floor plans. TABLES is the fixed part, which other seeds use to
 * name a table; seedFloorPlans copies it for each venue, adds as many further tables as asked for
 * and gives out QR tokens. Further tables go to the default plan, which grows to hold them.
 */
import { newId } from '../rules/secrets';
import type { Plan, Table } from '../state';
import { STAFF } from './world';

/**
 * `particulars` are spread last, so they win over the defaults.
 */
const table = (number: number, posX: number, posY: number, particulars?: Partial<Table>): Table => ({
  id: `table-${number}`,
  name: `T${number}`,
  posX,
  posY,
  width: 120,
  height: 96,
  shape: 'rectangle',
  seats: 4,
  isActive: true,
  assignedStaffIds: [],
  ...particulars,
});

const round = { shape: 'round', width: 132, height: 132, seats: 2 };

/** T1 to T10 are on the default plan, T11 to T13 on the terrace. */
export const TABLES = {
  1: table(1, 30, 30, { assignedStaffIds: [STAFF.waiter.id] }),
  2: table(2, 210, 30),
  3: table(3, 390, 30, { assignedStaffIds: [STAFF.otherWaiter.id] }),
  4: table(4, 600, 30),
  5: table(5, 24, 180, round),
  6: table(6, 204, 180, round),
  7: table(7, 390, 180, { width: 330, height: 132, seats: 10 }),
  8: table(8, 30, 372, { width: 210, height: 120, seats: 6 }),
  9: table(9, 300, 390, { height: 80 }),
  10: table(10, 600, 390, { height: 80, isActive: false }),
  11: table(11, 30, 30, round),
  12: table(12, 210, 30, round),
  13: table(13, 390, 48),
};

const TABLE_WITHOUT_QR_CODE = TABLES[9];
const INSIDE_COUNT = 10;
const ROOM = { width: 750, height: 520 };
const FURTHER = { perRow: 10, width: 150, height: 120 };

/** In rows below the room. */
const furtherTable = (index: number): Table =>
  table(
    Object.keys(TABLES).length + 1 + index,
    30 + (index % FURTHER.perRow) * FURTHER.width,
    ROOM.height + Math.floor(index / FURTHER.perRow) * FURTHER.height,
  );

/**
 * Only the tables beyond ten are added: 12 gives two, named T14 and T15 because T11 to T13 are
 * taken. A count of ten or less adds none and removes none.
 */
export function seedFloorPlans(tableCount = INSIDE_COUNT): Plan[] {
  const further = Array.from({ length: tableCount - INSIDE_COUNT }, (_, index) => furtherTable(index));
  // The copy keeps one venue's tokens and assignments out of TABLES. Integer keys are listed in
  // ascending order, on which the splice below relies.
  const tables = [...structuredClone(Object.values(TABLES)), ...further];
  for (const one of tables) if (one.id !== TABLE_WITHOUT_QR_CODE.id) one.qrCodeToken = newId('qr');
  // Takes T11 to T13 out of the middle; T1 to T10 and the further tables stay in `tables`.
  const outside = tables.splice(INSIDE_COUNT, Object.keys(TABLES).length - INSIDE_COUNT);
  // With ten further tables the last stands at x = 30 + 9 * 150 = 1380, which makes the plan 1530
  // wide. Without any, the room's own size remains.
  const width = Math.max(ROOM.width, ...further.map(({ posX }) => posX + FURTHER.width));
  const height = Math.max(ROOM.height, ...further.map(({ posY }) => posY + FURTHER.height));
  return [
    { id: 'plan-gastraum', name: 'Gastraum', isDefault: true, width, height, tables },
    { id: 'plan-terrasse', name: 'Terrasse', isDefault: false, width: 540, height: 192, tables: outside },
  ];
}
