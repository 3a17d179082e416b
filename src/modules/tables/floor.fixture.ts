/*
 * Builds valid tables, orders and plans for tests, where each caller names only the fields it
 * cares about; `particulars` is spread last and so overrides the defaults.
 */
import type { FloorPlan, FloorTable, OpenOrderSummary } from '../../core/api/tables';

/**
 * The name doubles as the id, so tables on one plan need different names unless an id is passed.
 */
export const aTable = (name: string, particulars?: Partial<FloorTable>): FloorTable => ({
  id: name,
  name,
  posX: 0,
  posY: 0,
  width: 120,
  height: 96,
  shape: 'rectangle',
  seats: 4,
  isActive: true,
  ...particulars,
});

export const anOrder = (particulars?: Partial<OpenOrderSummary>): OpenOrderSummary => ({
  id: 'order',
  totalGross: 12.5,
  createdAt: '2025-03-05T18:00:00.000Z',
  ...particulars,
});

export const aPlan = (tables: FloorTable[], particulars?: Partial<FloorPlan>): FloorPlan => ({
  width: 600,
  height: 400,
  tables,
  ...particulars,
});
