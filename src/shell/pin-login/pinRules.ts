import type { VenueModuleCode } from '../../core/api/auth';

/** "personal" is the restaurant's staff. */
export type PinArea = 'personal' | 'hotel';

export const PIN_MIN_DIGITS = 4;
export const PIN_MAX_DIGITS = 8;

/** The number of dots, and the length at which a PIN is sent by itself. */
export const expectedPinLength = (area?: PinArea): number => (area === 'hotel' ? 4 : 6);

/** The one area that the booked modules allow; none when the venue has both and the user must choose. */
export function soleArea(venueModules?: readonly string[]): PinArea | undefined {
  const isBooked = (code: VenueModuleCode) => venueModules?.includes(code);
  if (!isBooked('hotel-core')) return 'personal';
  return isBooked('restaurant-core') ? undefined : 'hotel';
}
