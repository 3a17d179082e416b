import type { SeedOptions } from './seedSuite';

/** The venue of `npm start`: every module has something to show, at any hour. */
export const MID_SERVICE: SeedOptions = {
  openOrders: true,
  busyFloor: true,
  kitchenTickets: true,
  timeEntries: true,
  dailyNotes: true,
};
