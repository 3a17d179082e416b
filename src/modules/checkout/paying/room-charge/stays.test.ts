/*
 * Pins down the order of the rooms, the search and the way dates are shown, all without rendering.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { formatStayDates, listStays, searchStays } from './stays';

/**
 * The check-out is deliberately no date, which exercises the fallback in the formatting.
 */
const stay = (roomNumber: string | null, guestName = 'Gast') => ({
  id: guestName,
  roomNumber,
  guestName,
  checkIn: '2030-05-01',
  checkOut: 'not yet known',
});

afterEach(() => vi.unstubAllEnvs());

it('lists rooms by their number, stays without a room last', () => {
  const stays = listStays(['101', '12', 'B2', null, '2'].map((room) => stay(room)));
  expect(stays.map(({ roomNumber }) => roomNumber)).toEqual(['2', '12', '101', 'B2', null]);
});

it.each([
  ['ber', ['Berger']],
  ['b', ['Berger', 'Novak']],
  ['10', ['Berger']],
  ['  ', ['Berger', 'Novak', 'Sato']],
  ['null', []],
])('searching "%s" finds %o', (search, names) => {
  // Sato has no room, so searching for "null" must not find him by a missing number turned into
  // text.
  const stays = [stay('101', 'Berger'), stay('B2', 'Novak'), stay(null, 'Sato')];
  expect(searchStays(stays, search).map(({ guestName }) => guestName)).toEqual(names);
});

it('shows a bare date as that day in every time zone, and the start of a text that is no date', () => {
  // Read as UTC midnight, 1 May would still be 30 April here.
  vi.stubEnv('TZ', 'America/Los_Angeles');
  expect(formatStayDates(stay('2'))).toBe(`${new Date(2030, 4, 1).toLocaleDateString()} – not yet kn`);
});
