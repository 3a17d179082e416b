import type { CashingMode } from '../../../src/core/api/tables';
import { addNote } from '../actions';
import { hashOf } from '../rules/secrets';
import type { Staff, Stay, Suite, Venue } from '../state';
import { seedBusyFloor } from './busyFloor';
import { seedFloorPlans } from './floorPlans';
import { seedKitchen } from './kitchen';
import { seedKitchenTickets, seedRush } from './kitchenTickets';
import { seedMenu } from './menu';
import { seedOpenOrders } from './openOrders';
import { seedTimeEntries } from './timeEntries';
import { ACCOUNTS, DAILY_NOTES, HOTEL_STAFF, STAFF, STAYS, VENUES, VOUCHERS } from './world';

const DAY_MS = 86_400_000;

export interface SeedOptions {
  /** Tables 1, 3, 5, 6 and 8 have an order. Default: none has. */
  openOrders?: boolean;
  /** Today's reservations, tables of the waiter's own, guests who have sat for a while. Default: none. */
  busyFloor?: boolean;
  /** On the default plan. Default: 10; further ones are T14 and up. */
  tableCount?: number;
  /** The mixed venue has two notes. Default: none. */
  dailyNotes?: boolean;
  /** A week of shifts, and staff at work. Default: nobody has stamped. */
  timeEntries?: boolean;
  /** A party with courses and orders from outside, in every lane of the kitchen. Default: none. */
  kitchenTickets?: boolean;
  /** So many further tickets of six items. Default: none. */
  rushTickets?: number;
  /** Default: the card as it is, 60 products. */
  productCount?: number;
  /** From the closing payment to the fiscal signature. Default: 500. */
  signatureDelayMs?: Venue['signatureDelayMs'];
  /** Default: 'OPEN'. */
  cashingMode?: CashingMode;
}

export const seedSuite = (options: SeedOptions): Suite => ({
  accounts: Object.values(ACCOUNTS).map(({ password, ...account }) => ({ ...account, passwordHash: hashOf(password) })),
  venues: Object.values(VENUES).map((venue) => seedVenue(venue, options)),
  manifest: { version: '1.0.0', apkUrl: 'https://download.suite.example/pos-1.0.0.apk' },
});

const seedStaff = (people: Record<string, Omit<Staff, 'pinHash'> & { pin: string }>): Staff[] =>
  Object.values(people).map(({ pin, ...staff }) => ({ ...staff, pinHash: hashOf(pin) }));

const dayFromToday = (days: number) => new Date(Date.now() + days * DAY_MS).toISOString().slice(0, 10);

const seedStays = (): Stay[] =>
  Object.values(STAYS).map((stay) => ({ ...stay, checkIn: dayFromToday(-1), checkOut: dayFromToday(2) }));

function seedVenue(seed: (typeof VENUES)[keyof typeof VENUES], options: SeedOptions): Venue {
  const modules = [...seed.modules];
  const hasRestaurant = modules.includes('restaurant-core');
  const hasHotel = modules.includes('hotel-core');
  const venue: Venue = {
    ...seed,
    modules,
    settings: {
      defaultConsumptionType: 'IN_HOUSE',
      receipt: { footerLines: ['Vielen Dank für Ihren Besuch!'], showTaxBreakdown: true },
    },
    cashingMode: options.cashingMode ?? 'OPEN',
    signatureDelayMs: options.signatureDelayMs ?? 500,
    staff: hasRestaurant ? seedStaff(STAFF) : [],
    hotelStaff: hasHotel ? seedStaff(HOTEL_STAFF) : [],
    wrongPins: 0,
    menu: seedMenu(hasRestaurant ? options.productCount : 0),
    kitchen: seedKitchen(),
    floorPlans: hasRestaurant ? seedFloorPlans(options.tableCount) : [],
    stays: hasHotel ? seedStays() : [],
    books: {
      orders: [],
      payments: [],
      vouchers: structuredClone(Object.values(VOUCHERS)),
      reservations: [],
      timeEntries: [],
      stamps: [],
      terminals: [],
      notes: [],
    },
    // Nobody listens before the realtime channel is attached.
    announce() {},
  };
  if (options.timeEntries && hasRestaurant) seedTimeEntries(venue);
  if (options.openOrders && hasRestaurant) seedOpenOrders(venue);
  if (options.kitchenTickets && hasRestaurant) seedKitchenTickets(venue);
  if (options.rushTickets && seed === VENUES.restaurant) seedRush(venue, options.rushTickets);
  if (options.busyFloor && hasRestaurant) seedBusyFloor(venue);
  if (options.dailyNotes && seed === VENUES.mixed) for (const note of Object.values(DAILY_NOTES)) addNote(venue, note);
  return venue;
}
