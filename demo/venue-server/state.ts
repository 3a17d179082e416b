// Everything the demo server knows. The menu's prices are in euros, as it is sent; the books are in whole cents.

import type { Organization, StaffRole, VenueModuleCode } from '../../src/core/api/auth';
import type { DailyNote } from '../../src/core/api/dailyNotes';
import type { CheckedInReservation, Reservation } from '../../src/core/api/guests';
import type { KdsStation, OrderSource, OrderType } from '../../src/core/api/kitchen';
import type { MenuProduct } from '../../src/core/api/menu';
import type { ItemStatus } from '../../src/core/api/orders';
import type { PaymentMethod } from '../../src/core/api/payment';
import type { CashingMode, FloorTable } from '../../src/core/api/tables';
import type { TerminalRegistration } from '../../src/core/api/terminals';
import type { CorrectionInfo, StampAction } from '../../src/core/api/timeclock';
import type { VenueSettingsAnswer } from '../../src/core/api/venues';

export interface Suite {
  accounts: Account[];
  venues: Venue[];
  manifest: VersionManifest;
}

export interface VersionManifest {
  version?: string;
  apkUrl?: string;
  winUrl?: string;
  min?: string;
}

interface Account {
  email: string;
  passwordHash: string;
  organizations: (Organization & { slug: string; name: string })[];
}

export interface Venue {
  id: string;
  name: string;
  organization: Organization;
  modules: VenueModuleCode[];
  settings: NonNullable<VenueSettingsAnswer['settings']>;
  cashingMode: CashingMode;
  signatureDelayMs: number | 'never';
  staff: Staff[];
  hotelStaff: Staff[];
  /** In a row; a right PIN ends the row. */
  wrongPins: number;
  /** Until then the time clock identifies nobody. */
  clockThrottledUntil?: number;
  menu: Menu;
  kitchen: Kitchen;
  floorPlans: Plan[];
  stays: Stay[];
  books: Books;
  /** Tells the venue's realtime room. */
  announce(event: VenueEvent, details: { orderId: string; [detail: string]: unknown }): void;
}

export interface Books {
  orders: Order[];
  payments: Payment[];
  vouchers: Voucher[];
  reservations: TableReservation[];
  timeEntries: TimeEntry[];
  /** Those that changed something, in the order of their arrival. */
  stamps: { staffId: string; action: StampAction; at: string }[];
  terminals: TerminalRegistration[];
  notes: (DailyNote & { acknowledgedBy: string[] })[];
}

export interface Staff {
  id: string;
  name: string;
  role: StaffRole | 'RECEPTION';
  pinHash: string;
  team?: string;
}

export interface Menu {
  categories: { id: string; name: string }[];
  products: MenuProduct[];
}

export interface Kitchen {
  /** Items go to the kitchen as they are booked. */
  autoFire: boolean;
  stations: KdsStation[];
  /** By the id of a menu category. `printStation` is the older routing, which counts where no station is set. */
  routing: Record<string, { stationId?: string; printStation?: string }>;
}

export interface Plan {
  id: string;
  name: string;
  isDefault: boolean;
  width: number;
  height: number;
  tables: Table[];
}

export interface Table extends Omit<FloorTable, 'openOrder'> {
  qrCodeToken?: string;
}

export type TableReservation = Omit<Reservation, 'table'>;

export interface Stay extends CheckedInReservation {
  status: 'CHECKED_IN' | 'CHECKED_OUT';
}

export interface Voucher {
  code: string;
  isValid: boolean;
  balanceCents: number;
}

export interface Order {
  id: string;
  orderNumber: number;
  status: 'OPEN' | 'PAID' | 'CANCELLED' | 'MERGED';
  type: OrderType;
  /** Default: this suite's terminals. */
  source?: OrderSource | 'KIOSK';
  guestName?: string;
  tableId?: string;
  guestCount?: number;
  note?: string;
  items: Item[];
  openedByStaffId: string;
  servingStaffId: string;
  createdAt: string;
  firedAt?: string;
  /** When a cook last changed one of its items. */
  workedOnAt?: string;
  cancelReason?: string;
  receiptToken: string;
  /** The fiscal signature that was asked for when the order was paid. */
  signing?: { counter: number; startedAt: number };
}

export interface Item {
  id: string;
  productId: string;
  name: string;
  quantity: number;
  /** The list price, without modifiers and discount. */
  unitCents: number;
  /** With modifiers, after the discount; 0 once cancelled. */
  totalCents: number;
  taxRate: number;
  modifiers: string[];
  note?: string;
  status: ItemStatus;
  courseNumber?: number;
  prepSeconds?: number;
  cancelReason?: string;
  paidPaymentId?: string;
}

export interface Payment {
  id: string;
  orderId: string;
  /** Without the tip. */
  amountCents: number;
  tipCents: number;
  /** Guests pay "ONLINE" on the pay page. */
  method: PaymentMethod | 'ONLINE';
  staffId?: string;
  /** The order is the one that the request named: a merge may move the payment on. */
  request?: { key: string; orderId: string };
  voucherCode?: string;
  hotelReservationId?: string;
}

export interface TimeEntry {
  id: string;
  staffId: string;
  clockIn: string;
  clockOut?: string;
  /** Of the breaks that have ended, unless it was corrected. */
  breakMinutes: number;
  breaks: { startedAt: string; endedAt?: string; minutes?: number }[];
  /** By the office: a correction needs a manager. */
  isApproved?: boolean;
  lastCorrection?: CorrectionInfo;
}

type VenueEvent = 'order:created' | 'order:paid' | 'order:item.fired' | 'order:item.status_changed';
