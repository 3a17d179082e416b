import { apiClient } from '../../../core/api/client';
import type { OrderDetailsChanges } from '../../../core/api/orders';
import { checked, hasGuestsAndNote } from '../answers';

export const MAX_GUESTS = 999;

export const MAX_NOTE_LENGTH = 500;

export interface TableDetails {
  guests: number;
  note: string;
}

export interface EnteredDetails extends Partial<TableDetails> {
  /** Typed while the stored note was not known. It goes below that note, which may tell of an allergy. */
  addition?: string;
}

export const toGuestCount = (value: number): number => Math.min(MAX_GUESTS, Math.max(0, Math.trunc(value) || 0));

export async function readGuestsAndNote(token: string, orderId: string): Promise<TableDetails> {
  const { guestCount, note } = await checked(apiClient.orders.details(token, orderId), hasGuestsAndNote);
  return { guests: toGuestCount(Number(guestCount)), note: note ?? '' };
}

export const noteOf = (read: TableDetails | null, { note, addition }: EnteredDetails): string =>
  note ?? [read?.note, addition].filter(Boolean).join('\n');

/** What is not known stays as it is on the server: a count neither read nor entered, a note that was not read. */
export function detailsChanges(read: TableDetails | null, entered: EnteredDetails): OrderDetailsChanges {
  const guests = entered.guests ?? read?.guests;
  return {
    ...(guests !== undefined && { guestCount: guests || null }),
    ...(read && { note: noteOf(read, entered).trim() || null }),
  };
}
