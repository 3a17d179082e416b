import type { OrderDetailsChanges } from '../../../core/api/orders';

export const MAX_GUESTS = 999;

export const MAX_NOTE_LENGTH = 500;

export interface TableDetails {
  guests: number;
  note: string;
}

export const toGuestCount = (value: number): number => Math.min(MAX_GUESTS, Math.max(0, Math.trunc(value) || 0));

/** What was neither read nor entered is not known, and stays as it is on the server. */
export function detailsChanges(read: TableDetails | null, entered: Partial<TableDetails>): OrderDetailsChanges {
  const guests = entered.guests ?? read?.guests;
  const note = (entered.note ?? read?.note)?.trim();
  return {
    ...(guests !== undefined && { guestCount: guests || null }),
    // A blank field can only clear a note that it has shown.
    ...((read || note) && { note: note || null }),
  };
}
