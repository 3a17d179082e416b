/*
 * Creates orders, adds to them, changes, fires, transfers and reads them. An order begins with
 * `create`, whose answer yields the id that addresses the later calls. `active` lists a venue's
 * orders in short form and `details` gives one of them in full. The item status and the approval
 * are defined here too, and the kitchen, payment and operations calls build on them.
 */
import type { DiscountSpecCents } from '../money/discount';
import type { ConsumptionType } from '../money/tax';
import { get, patch, path, post, query, remove, whenGiven } from './calls';

export type ItemStatus = 'PENDING' | 'SENT_TO_KDS' | 'PREPARING' | 'READY' | 'SERVED' | 'CANCELLED' | 'COMPED';

/**
 * The PIN is part of the discount itself, because an order payload does not extend `Approval` and
 * has no other place for it.
 */
export type DiscountRequest = DiscountSpecCents & { reason?: string; managerPin?: string };

export interface OrderPayload {
  venueId: string;
  type: 'DINE_IN' | 'TAKEAWAY';
  consumptionType: ConsumptionType;
  tableId?: string;
  guestCount?: number;
  items: OrderPayloadItem[];
  discount?: DiscountRequest;
}

/**
 * Goes to an order that already exists, so the table and the guest count are not accepted again.
 * Venue, type and discount are declared as at creation.
 */
type AddItemsRequest = Omit<OrderPayload, 'tableId' | 'guestCount'>;

export interface OrderPayloadItem {
  productId: string;
  quantity: number;
  /** Without the modifiers. */
  unitPrice: number;
  taxRate: number;
  modifiers: { optionId: string; price: number }[];
  note?: string;
  parts?: { productId: string }[];
}

export interface OrderDetails {
  orderNumber: string | number;
  /** What was booked; payments do not lower it. */
  totalGross: number;
  items: OrderItem[];
  table?: { qrCodeToken?: string | null } | null;
  tseSignature?: TseSignature | null;
  guestCount?: number | null;
  note?: string | null;
}

/** Null clears a value; one that is left out stays. */
export type OrderDetailsChanges = Pick<OrderDetails, 'guestCount' | 'note'>;

export interface OrderItem {
  id: string;
  name: string;
  quantity: number;
  totalPrice: number;
  unitPrice: number;
  status: ItemStatus;
  note?: string | null;
  taxRate?: number | null;
  paidPaymentId?: string | null;
}

export interface TseSignature {
  fiskalyTxId?: string | null;
  serialNumber?: string | null;
  signatureCounter?: number | string | null;
  signatureValue?: string | null;
  startTime?: string | null;
  endTime?: string | null;
}

/**
 * The short form for lists: an item shows nothing but its status, which may itself be missing.
 * Names and prices need `details`.
 */
export interface ActiveOrder {
  id: string;
  orderNumber: string | number;
  tableId?: string | null;
  totalGross: number;
  items: { status?: ItemStatus }[];
}

/** Sent only on the repeat, after the server has asked for a manager. */
export interface Approval {
  managerPin?: string;
}

interface TransferRequest extends Approval {
  toStaffId: string;
  reason?: string;
}

export const orders = {
  // The one writing call here with a declared answer, since without the new id the caller could
  // not address the order.
  create: (token: string, order: OrderPayload) => post<{ id: string }>('/pos/orders', order, token),
  addItems: (token: string, orderId: string, items: AddItemsRequest) =>
    post(path`/pos/orders/${orderId}/items`, items, token),
  // Null and an omitted field differ here: `{ note: null }` clears the note and leaves the guest
  // count alone.
  updateDetails: (token: string, orderId: string, details: OrderDetailsChanges) =>
    patch(path`/pos/orders/${orderId}/details`, details, token),
  details: (token: string, orderId: string) => get<OrderDetails>(path`/pos/orders/${orderId}`, token),
  fire: (token: string, orderId: string) => post(path`/pos/orders/${orderId}/fire`, undefined, token),
  active: (token: string, venueId: string) => get<ActiveOrder[]>(`/pos/orders/active${query({ venueId })}`, token),
  // The body is optional as a whole, but once given it must hold a reason.
  removeItem: (token: string, orderId: string, itemId: string, body?: { reason: string }) =>
    remove(path`/pos/orders/${orderId}/items/${itemId}`, body, token),
  // The fields are picked one by one, so anything else on the object passed in stays out of the
  // request. The two optional ones go through `whenGiven`, the recipient does not.
  transfer: (token: string, orderId: string, { toStaffId, reason, managerPin }: TransferRequest) =>
    post(
      path`/pos/orders/${orderId}/transfer`,
      { toStaffId, reason: whenGiven(reason), managerPin: whenGiven(managerPin) },
      token,
    ),
};
