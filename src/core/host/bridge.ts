// What the desktop shell offers on the page. Any member may be missing: older shells have fewer, and the
// mobile shell has nothing but the outbox that the terminal puts there itself.

import type { StaffMember } from '../api/auth';
import type { FloorPlan } from '../api/tables';
import type { TaxBucket } from '../money/tax';
import type { PrinterConfig, PrinterSettings } from '../preferences/printers';

/**
 * Lets a shell answer at once or through a promise; `await` handles both.
 */
type Later<T> = T | Promise<T>;

/**
 * Each member has to be tested before use, and a call that exists may still answer undefined where
 * its type says so.
 */
export interface DesktopBridge {
  platform?: string;
  printReceipt?(job: ReceiptPrintJob): Later<(BridgeResult & { provider?: string }) | undefined>;
  openCashDrawer?(request: { printer: PrinterSettings | PrinterConfig }): Later<BridgeResult | undefined>;
  listUsbPrinters?(): Later<string[]>;
  testPrinter?(printer: PrinterSettings): Later<BridgeResult | undefined>;
  updater?: DesktopUpdater;
  cache?: DesktopCache;
  outbox?: Outbox;
}

/**
 * Both fields are optional, so a missing `ok` is possible and is not the same as false.
 */
export interface BridgeResult {
  ok?: boolean;
  error?: string;
}

/**
 * One receipt with the printer it is meant for. Only the items, the total and the printer are
 * required; whoever prints must manage without the rest.
 */
export interface ReceiptPrintJob {
  orderId?: string;
  orderNumber?: string | number;
  items: ReceiptItem[];
  total: number;
  venue?: string;
  addressLines?: string[];
  taxId?: string;
  vatNumber?: string;
  logoText?: string;
  footer?: string;
  taxBreakdown?: TaxBucket[];
  paymentMethod?: string;
  tse?: ReceiptTse;
  discount?: { label: string; amountEuro: number };
  printer: PrinterSettings | PrinterConfig;
}

export interface ReceiptItem {
  name: string;
  quantity: number;
  unitPrice: number;
  modifiers: { name: string; price: number }[];
  /**
   * Priced like the modifiers but held apart from them, and optional, whereas `modifiers` must be
   * there even when empty.
   */
  parts?: { name: string; price: number }[];
  note?: string;
}

export interface ReceiptTse {
  transactionNumber?: string;
  serialNumber?: string;
  /**
   * Comes as a number or as text, so convert it before comparing.
   */
  signatureCounter?: number | string;
  signatureValue?: string;
  startTime?: string;
  endTime?: string;
}

export interface DesktopUpdater {
  check(): Later<{ status: string; version?: string; message?: string }>;
  download(): Later<{ ok?: boolean; message?: string } | undefined>;
  install(): Later<{ ok?: boolean; message?: string } | undefined>;
  /**
   * Answers the function that ends the subscription, but may answer undefined, so check before
   * calling it.
   */
  onEvent?(listener: (event: UpdaterEvent) => void): (() => void) | undefined;
}

/**
 * `type` decides which other field can be read, and even that field may be missing.
 */
export type UpdaterEvent =
  | { type: 'progress'; percent?: number }
  | { type: 'downloaded'; version?: string }
  | { type: 'error'; message?: string };

/**
 * Reading may yield null or undefined as well as data; both have to be handled. Staff are kept by
 * venue, floor plans by a key the caller chooses.
 */
export interface DesktopCache {
  putStaff?(venueId: string, staff: StaffMember[]): Later<unknown>;
  getStaff?(venueId: string): Later<StaffMember[] | null | undefined>;
  putFloorPlan?(key: string, plan: CachedFloorPlan): Later<unknown>;
  getFloorPlan?(key: string): Later<CachedFloorPlan | null | undefined>;
}

export interface CachedFloorPlan extends FloorPlan {
  /** The operator for whom it was stored. */
  operatorStaffId?: string | null;
}

/**
 * An outbox can always take a sale, while retrying and discarding are optional. All three go by
 * `clientGeneratedId`, which ties a row to its sale.
 */
export interface Outbox {
  enqueue(sale: OfflineSale): Later<PendingOrderRow>;
  retry?(clientGeneratedId: string): Later<unknown>;
  discard?(clientGeneratedId: string): Later<unknown>;
}

export interface OfflineSale {
  clientGeneratedId: string;
  payload: unknown;
}

export type OutboxRowStatus = 'pending' | 'sending' | 'failed';

/**
 * A sale as the outbox holds it. Unlike in `OfflineSale`, the payload is text here and must be
 * parsed before its fields can be read.
 */
export interface PendingOrderRow {
  clientGeneratedId: string;
  /** The sale as JSON text. */
  payload: string;
  createdAt: number;
  status: OutboxRowStatus;
  lastError?: string | null;
  retries: number;
}
