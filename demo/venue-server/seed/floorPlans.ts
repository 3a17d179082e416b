import { newId } from '../rules/secrets';
import type { Plan, Table } from '../state';
import { STAFF } from './world';

const table = (number: number, posX: number, posY: number, particulars?: Partial<Table>): Table => ({
  id: `table-${number}`,
  name: `T${number}`,
  posX,
  posY,
  width: 120,
  height: 80,
  shape: 'rectangle',
  seats: 4,
  isActive: true,
  isReserved: false,
  assignedStaffIds: [],
  ...particulars,
});

const round = { shape: 'round', width: 96, height: 96, seats: 2 };

/** T1 to T10 are on the default plan, T11 to T13 on the terrace. */
export const TABLES = {
  1: table(1, 40, 40, { assignedStaffIds: [STAFF.waiter.id] }),
  2: table(2, 220, 40),
  3: table(3, 400, 40, { assignedStaffIds: [STAFF.otherWaiter.id] }),
  4: table(4, 580, 40),
  5: table(5, 52, 200, round),
  6: table(6, 232, 200, round),
  7: table(7, 400, 190, { width: 300, height: 120, seats: 10, isReserved: true }),
  8: table(8, 40, 380, { width: 180, seats: 6 }),
  9: table(9, 280, 380),
  10: table(10, 580, 380, { isActive: false }),
  11: table(11, 40, 40, round),
  12: table(12, 220, 40, round),
  13: table(13, 400, 48),
};

const TABLE_WITHOUT_QR_CODE = TABLES[9];

export function seedFloorPlans(): Plan[] {
  const tables = structuredClone(Object.values(TABLES));
  for (const one of tables) if (one.id !== TABLE_WITHOUT_QR_CODE.id) one.qrCodeToken = newId('qr');
  const [inside, outside] = [tables.slice(0, 10), tables.slice(10)];
  return [
    { id: 'plan-gastraum', name: 'Gastraum', isDefault: true, width: 740, height: 500, tables: inside },
    { id: 'plan-terrasse', name: 'Terrasse', isDefault: false, width: 560, height: 180, tables: outside },
  ];
}
