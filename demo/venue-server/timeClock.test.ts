// @vitest-environment node

import { afterEach, expect, it, vi } from 'vitest';
import { apiClient } from '../../src/core/api/client';
import type { CorrectionPatch } from '../../src/core/api/timeclock';
import type { SeedOptions } from './seed/seedSuite';
import { STAFF, VENUES } from './seed/world';
import { type RunningVenue, startVenue } from './startVenue';

// The address is read at each call, not when the mock is set up: `venue` has no value until a test
// starts its server.
vi.mock('../../src/core/device/endpoints', () => ({ resolveApiUrl: () => venue.url }));

const { timeclock } = apiClient;
const { waiter, cook, manager } = STAFF;
const venueId = VENUES.restaurant.id;

let venue: RunningVenue;

/**
 * The clock is set first because the seed counts its shifts back from now. Without fake timers
 * only Date is replaced, so network calls still run in real time.
 */
async function startAt(now: string, options?: SeedOptions) {
  vi.setSystemTime(now);
  venue = await startVenue(options);
}

afterEach(() => venue.close());

// Just after midnight, both days on which the clocks change, and an ordinary noon. On the 25-hour
// day in October the waiter's shift of the day before ends 1510 minutes before 23:59, at 23:49 of
// the previous evening, and so stays out of today.
it.each(['2026-03-02T00:00:20+01:00', '2026-03-29T03:05+02:00', '2026-07-01T13:00+02:00', '2026-10-25T23:59+01:00'])(
  'opens in mid-service at %s',
  async (now) => {
    await startAt(now, { timeEntries: true, openOrders: true });
    const { entries, presentCount } = await timeclock.team(venueId, manager.pin);
    // Six seeded shifts have no end; the cashier's has one.
    expect(presentCount).toBeGreaterThanOrEqual(6);
    expect(entries.filter(({ onBreak }) => onBreak)).toHaveLength(1);
    expect(entries.filter(({ corrected }) => corrected)).toHaveLength(1);
    const { day } = await timeclock.session(venueId, waiter.pin);
    // 240 minutes less a break of 15 make 225. The second shift is still running and has no net
    // time yet.
    expect(day.entries.map(({ netMinutes }) => netMinutes)).toEqual([225, null]);
  },
);

it('counts Berlin days and weeks from Monday, a night shift on the day of its end', async () => {
  await startAt('2026-03-03T09:00+01:00');
  const add = (clockIn: string, clockOut?: string) => venue.addTimeEntry(cook, { clockIn, clockOut });
  // A Sunday, so it counts neither for the day nor for the week.
  add('2026-03-01T20:00+01:00', '2026-03-01T23:59+01:00');
  // In UTC this is still Sunday. As a Berlin Monday it adds 30 minutes to the week.
  add('2026-03-02T00:10+01:00', '2026-03-02T00:40+01:00');
  // All 150 minutes go to Tuesday, where the shift ends.
  add('2026-03-02T22:00+01:00', '2026-03-03T00:30+01:00');
  add('2026-03-03T08:50+01:00');
  const { day, week } = await timeclock.session(venueId, cook.pin);
  // Today has 150 minutes plus 10 from the running shift; the week adds Monday's 30.
  expect([day.totalMinutes, week.totalMinutes]).toEqual([160, 190]);
  await expect(timeclock.team(venueId, cook.pin)).rejects.toMatchObject({ code: 'HR_TIME_TEAM_FORBIDDEN' });
});

it("corrects somebody else's entry with a manager's PIN only, and only into times that make sense", async () => {
  await startAt('2026-03-03T18:00:00Z');
  const times = { clockIn: '2026-03-03T08:00:00Z', clockOut: '2026-03-03T12:00:00Z' };
  const breaks = [{ startedAt: '2026-03-03T09:00:00Z', endedAt: '2026-03-03T09:30:00Z', minutes: 30 }];
  const entry = venue.addTimeEntry(cook, { ...times, breaks, breakMinutes: 30 });
  // With this shift running, taking away the end of the first one would leave the cook with two
  // open shifts, hence the 409 below.
  venue.addTimeEntry(cook, { clockIn: '2026-03-03T17:00:00Z' });
  const correct = (patch: Partial<CorrectionPatch>, managerPin?: string) =>
    timeclock.correction(venueId, waiter.pin, entry.id, { reason: 'vergessen', ...patch }, managerPin);

  // A copy, because a change made to the entry itself would otherwise show on both sides of the
  // comparison.
  const before = structuredClone(entry);
  for (const managerPin of [undefined, cook.pin]) {
    await expect(correct({ breakMinutes: 10 }, managerPin)).rejects.toMatchObject({ status: 403 });
  }
  await expect(correct({ clockIn: '2026-03-03T13:00:00Z' }, manager.pin)).rejects.toMatchObject({ status: 400 });
  await expect(correct({ clockOut: null }, manager.pin)).rejects.toMatchObject({ status: 409 });
  expect(entry).toEqual(before);

  await correct({ breakMinutes: 10 }, manager.pin);
  // Four hours less the corrected 10 minutes make 230; the single break is shortened along with
  // the sum.
  expect((await timeclock.session(venueId, cook.pin)).day.entries[0]).toMatchObject({
    netMinutes: 230,
    breaks: [{ minutes: 10 }],
    lastCorrection: { prevClockOut: times.clockOut, reason: 'vergessen' },
  });
});

it('identifies nobody for 30 seconds after five wrong PINs, but takes stamps', async () => {
  await startAt('2026-03-03T18:00:00Z');
  for (let guess = 0; guess < 5; guess++) {
    await expect(timeclock.session(venueId, '0000')).rejects.toMatchObject({ code: 'AUTH_INVALID_PIN' });
  }
  await timeclock.stamp(venueId, cook.pin, 'in');
  // Even the right PIN is refused now, although the stamp just before went through with it.
  await expect(timeclock.session(venueId, cook.pin)).rejects.toMatchObject({ status: 429 });
  // Exactly 30 seconds after the last wrong PIN, as the set clock has stood still until here.
  vi.setSystemTime('2026-03-03T18:00:30Z');
  expect(await timeclock.session(venueId, cook.pin)).toMatchObject({ staff: { name: cook.name } });
});
