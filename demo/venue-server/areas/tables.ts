/*
 * Shows staff the floor plans, the tables on them and the state of each table. A full plan joins
 * every table with its open order, worked out afresh from the venue's state on each request, so
 * nothing here has to be kept in step. The status route gives a lighter answer, without the
 * orders.
 */
import type { FloorPlan, FloorPlanArea, FloorTable, TableStatusEntry } from '../../../src/core/api/tables';
import { fromCents } from '../../../src/core/money/cents';
import { operatorRoute } from '../http/route';
import { teamOf } from '../rules/access';
import { remainingCents } from '../rules/balance';
import { derivedStatusOf } from '../rules/orders';
import { found } from '../rules/refusal';
import { allTables, openOrderAt, tableStatus } from '../rules/tables';
import { isOnShift } from '../rules/timeClock';
import type { Table, Venue } from '../state';

function findPlan(venue: Venue, planId: string | undefined) {
  // A missing or empty id selects the default plan; an unknown id does not fall back to it.
  const plan = venue.floorPlans.find(({ id, isDefault }) => (planId ? id === planId : isDefault));
  return found(plan, 'Tischplan');
}

function floorTableOf(venue: Venue, table: Table): FloorTable {
  // Takes the QR token out of the record, so that it does not go out with the spread below.
  const { qrCodeToken: _token, ...shown } = table;
  const order = openOrderAt(venue, table);
  if (!order) return { ...shown, openOrder: null };
  // Two fields below are easily misread: totalGross is filled from remainingCents, not from the
  // full price, and cashierOnShift is about whoever opened the order, not whoever serves it.
  const { id, servingStaffId, openedByStaffId, createdAt } = order;
  return {
    ...shown,
    openOrder: {
      id,
      totalGross: fromCents(remainingCents(venue, order)),
      derivedStatus: derivedStatusOf(order),
      servingStaffId,
      openedByStaffId,
      cashierOnShift: isOnShift(venue, openedByStaffId),
      createdAt,
    },
  };
}

export const tableRoutes = {
  'tables.floorPlans': operatorRoute('GET', '/pos/tables/floor-plans', ({ venue }) =>
    venue.floorPlans.map(
      ({ id, name, isDefault, tables }) => ({ id, name, isDefault, tableCount: tables.length }) satisfies FloorPlanArea,
    ),
  ),

  'tables.floorPlan': operatorRoute('GET', '/pos/tables/floor-plan', (operator, { query }) => {
    const { venue } = operator;
    const { width, height, tables } = findPlan(venue, query.floorPlanId);
    return {
      width,
      height,
      tables: tables.map((table) => floorTableOf(venue, table)),
      cashingRuleMode: venue.cashingMode,
      teamMemberStaffIds: teamOf(operator),
    } satisfies FloorPlan;
  }),

  'tables.status': operatorRoute('GET', '/pos/tables/status', ({ venue }, { query }) => {
    // Without an id this covers all tables of the venue, whereas the floor plan route takes the
    // default plan.
    const tables = query.floorPlanId ? findPlan(venue, query.floorPlanId).tables : allTables(venue);
    return tables.map(
      (table) =>
        ({ tableId: table.id, name: table.name, status: tableStatus(venue, table) }) satisfies TableStatusEntry,
    );
  }),
};
