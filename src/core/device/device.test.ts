/*
 * Checks where the device module takes the venue, the organisation's name and the device id from,
 * and what it still answers when storage fails.
 */
import { expect, it, vi } from 'vitest';
import { breakStorage } from '../../testing/breakStorage';
import { getDeviceId, getOrgName, getVenueId, saveVenue } from './device';

// The stored venue wins once trimmed, a blank one gives way to the host's, and a host value that
// is not text is ignored.
it.each([
  // stored, of the host, in force
  [' v1 ', 'v2', 'v1'],
  ['  ', ' v2 ', 'v2'],
  ['', 7, undefined],
])('with the venue %j stored and %j from the host, serves %j', (stored, ofHost, venueId) => {
  saveVenue(stored);
  vi.stubGlobal('__VENUE_ID', ofHost);
  expect(getVenueId()).toBe(venueId);
});

it('keeps the name of the organisation when a venue is saved without one', () => {
  saveVenue('v1', 'Trattoria');
  saveVenue('v2');
  expect([getVenueId(), getOrgName()]).toEqual(['v2', 'Trattoria']);
});

it('creates the device id once, also on a page without a UUID generator', () => {
  // Only `getRandomValues` is left, bound because the native function refuses to run detached from
  // its `crypto`.
  vi.stubGlobal('crypto', { getRandomValues: crypto.getRandomValues.bind(crypto) });
  const id = getDeviceId();
  expect(id).toMatch(/^dev-[0-9a-z]+$/);
  expect([getDeviceId(), localStorage.getItem('pos.deviceId')]).toEqual([id, id]);
});

it('still answers without storage', () => {
  breakStorage();
  vi.stubGlobal('__VENUE_ID', 'v2');
  saveVenue('v1');
  // Saving fails without throwing, so the host's venue applies and the id falls back to a fixed
  // text.
  expect([getVenueId(), getDeviceId()]).toEqual(['v2', 'unknown-device']);
});
