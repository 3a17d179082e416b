// The other tests believe what the faults promise; here a real browser checks it.

import { STAFF, VENUES } from '../demo/venue-server/seed/world';
import { expect, test } from './support/fixtures';
import type { Terminal } from './support/terminal';

/** A request with an effect, sent as the terminal sends it. */
const clockIn = ({ page, venue }: Terminal, pin: string) =>
  page.evaluate(
    async ({ url, body }) => {
      try {
        const answer = await fetch(url, { method: 'POST', headers: { 'Content-Type': 'application/json' }, body });
        // The second callback catches a body that cannot be parsed. It is kept apart from the
        // outer `catch`, so a broken answer is not mistaken for a lost connection.
        return await answer.json().then(
          () => answer.status,
          () => 'unreadable',
        );
      } catch {
        // `fetch` rejects when no response arrives at all. An error status such as 503 still
        // resolves and is returned as a number.
        return 'failed';
      }
    },
    {
      url: `${venue.url}/hr/time/clock-toggle-pin`,
      body: JSON.stringify({ venueId: VENUES.restaurant.id, pin, direction: 'in' }),
    },
  );

/**
 * Pairs each fault with what the page should see of it. `when` decides whether the fault strikes
 * before or after the server has booked the stamp.
 */
const FAULTS: [name: string, arm: (terminal: Terminal, when: 'before' | 'after') => void, outcome: unknown][] = [
  ['a dropped connection', ({ venue }, when) => venue.faults.drop('timeclock.toggle', { when }), 'failed'],
  ['a forced status', ({ venue }, when) => venue.faults.status('timeclock.toggle', 503, { when }), 503],
  ['an unreadable answer', ({ venue }, when) => venue.faults.unreadable('timeclock.toggle', { when }), 'unreadable'],
];

for (const [name, arm, outcome] of FAULTS) {
  test(`${name} meets exactly one request, before or after its effect`, async ({ terminal, venue }) => {
    await terminal.open();
    // Leaves a connection for reuse, on which Chromium would repeat a request by itself.
    expect(await clockIn(terminal, STAFF.cook.pin)).toBe(200);

    // The waiter's request fails before its effect, so no stamp is booked. The cook's request
    // after it gets through, which shows that the fault is spent.
    arm(terminal, 'before');
    expect(await clockIn(terminal, STAFF.waiter.pin)).toBe(outcome);
    expect(await clockIn(terminal, STAFF.cook.pin)).toBe(200);
    // Here the cashier's stamp is booked although the page sees a failure.
    arm(terminal, 'after');
    expect(await clockIn(terminal, STAFF.cashier.pin)).toBe(outcome);

    // Four calls, four requests: nothing was repeated behind the test's back. The stamps name the
    // cook once, as clocking in again adds none.
    expect(venue.requestsTo('timeclock.toggle')).toHaveLength(4);
    expect(venue.books.stamps.map(({ staffId }) => staffId)).toEqual([STAFF.cook.id, STAFF.cashier.id]);
  });
}

test('a held request waits for its release, and a stopped venue comes back with its books', async ({
  terminal,
  venue,
}) => {
  await terminal.open();
  const held = venue.faults.hold('timeclock.toggle');
  // Not awaited here, because the answer cannot come before the release below.
  const answer = clockIn(terminal, STAFF.cook.pin);
  await held.reached;
  expect(venue.books.stamps).toEqual([]);
  held.release();
  expect(await answer).toBe(200);

  venue.stop();
  expect(await clockIn(terminal, STAFF.waiter.pin)).toBe('failed');
  venue.restart();
  expect(await clockIn(terminal, STAFF.cashier.pin)).toBe(200);
  expect(venue.books.stamps.map(({ staffId }) => staffId)).toEqual([STAFF.cook.id, STAFF.cashier.id]);
});
