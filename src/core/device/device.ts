import { readHostText } from '../host/host';
import { randomChars, randomUuid } from '../ids';
import { isStorageAvailable, readText, removeKey, writeText } from '../storage';
import { trimmed } from '../values';

const VENUE_ID_KEY = 'pos.venueId';
const ORG_NAME_KEY = 'pos.orgName';
const DEVICE_ID_KEY = 'pos.deviceId';

export const getVenueId = (): string | undefined => trimmed(readText(VENUE_ID_KEY)) ?? readHostText('__VENUE_ID');

export const getOrgName = (): string | undefined => trimmed(readText(ORG_NAME_KEY));

export function saveVenue(venueId: string, orgName?: string): void {
  writeText(VENUE_ID_KEY, venueId);
  if (orgName) writeText(ORG_NAME_KEY, orgName);
}

export function clearVenue(): void {
  removeKey(VENUE_ID_KEY);
  removeKey(ORG_NAME_KEY);
}

/**
 * Another window of the browser has bound the device, or cleared its venue. That can be told late: `isBound` is how it
 * stands by now.
 */
export function onVenueChangeElsewhere(listener: (change: { isCleared: boolean; isBound: boolean }) => void): void {
  window.addEventListener('storage', ({ key, newValue }) => {
    if (key === VENUE_ID_KEY) listener({ isCleared: newValue === null, isBound: readText(VENUE_ID_KEY) !== null });
  });
}

/** Created at its first use and kept for good. */
export function getDeviceId(): string {
  if (!isStorageAvailable()) return 'unknown-device';
  const stored = trimmed(readText(DEVICE_ID_KEY));
  if (stored) return stored;
  const created = randomUuid() ?? `dev-${randomChars(11)}${Date.now().toString(36)}`;
  writeText(DEVICE_ID_KEY, created);
  return created;
}
