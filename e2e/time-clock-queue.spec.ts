/*
 * Follows the clock-in that a PIN login triggers, from the banner at the launcher to the stamp in
 * the venue's books. Faults set on the venue make that request fail, hang or lose its answer, and
 * the tests then read the queue in the page's local storage and compare it with what was booked. A
 * fault has to be set before the login that should meet it. The expected result is the same
 * throughout: each stamp is booked once, in order and with the time at which it was made.
 */
import type { Page } from '@playwright/test';
import { STAFF } from '../demo/venue-server/seed/world';
import { expect, test } from './support/fixtures';
import { Terminal } from './support/terminal';
import { textsOf } from './support/texts';

const { waiter, cashier, cook } = STAFF;
const { autoClock, suite, timeclock } = textsOf('de');

const EIGHT = '2026-03-02T08:00:00.000Z';
const NINE = '2026-03-02T09:00:00.000Z';

/**
 * Texts without the `{name}` placeholder stay as they are, so the name can be left out for them.
 */
const bannerWith = (page: Page, text: string, name = '') =>
  page.getByRole('status').filter({ hasText: text.replace('{name}', name) });

const openLauncher = (page: Page) => page.getByRole('button', { name: suite.back }).click();

/**
 * A missing entry counts as an empty queue, so a page that never queued anything and one that has
 * sent everything both give `[]`.
 */
const queuedStamps = (page: Page) =>
  page.evaluate(() => JSON.parse(localStorage.getItem('pos.timeclock.outbox') ?? '[]'));

/** Everything that the page has stored anywhere, bytes read as text. */
const allStored = (page: Page) =>
  page.evaluate(async () => {
    const answerOf = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve) => request.addEventListener('success', () => resolve(request.result)));

    // Spreading a storage object copies its entries into a plain object, which can then be turned
    // into JSON with keys and values.
    const stored: unknown[] = [{ ...localStorage }, { ...sessionStorage }, document.cookie];
    for (const { name = '' } of await indexedDB.databases()) {
      const database = await answerOf(indexedDB.open(name));
      for (const store of database.objectStoreNames) {
        stored.push(await answerOf(database.transaction(store).objectStore(store).getAll()));
      }
      // A connection left open would block a later upgrade or deletion of the database by the
      // page.
      database.close();
    }
    return JSON.stringify(stored, (_key, value) => {
      // A `CryptoKey` would come out as `{}`; this keeps the one property that a test looks at.
      // Bytes are decoded so that a PIN stored as a byte array would be found as text.
      if (value instanceof CryptoKey) return { extractable: value.extractable };
      return value instanceof Uint8Array ? new TextDecoder().decode(value) : value;
    });
  });

test('a PIN login clocks in, and the launcher says so until that is dismissed', async ({ page, terminal, venue }) => {
  await terminal.open();
  await terminal.signIn(waiter);
  await openLauncher(page);
  const clockedIn = bannerWith(page, autoClock.clockedIn, waiter.name);
  await clockedIn.getByRole('button', { name: autoClock.dismiss }).click();
  await expect(clockedIn).toBeHidden();

  await terminal.signOut();
  await terminal.signIn(waiter);
  await expect(bannerWith(page, autoClock.alreadyIn, waiter.name)).toBeVisible();
  // The array must match in length, so the second login has not booked another stamp.
  expect(venue.books.stamps).toMatchObject([{ staffId: waiter.id, action: 'in' }]);
});

for (const hasWebCrypto of [true, false]) {
  test(`clock-ins wait unreadable through a restart and arrive once, in order, at their own times (${hasWebCrypto ? 'https' : 'plain http'})`, async ({
    page,
    terminal,
    venue,
  }) => {
    if (!hasWebCrypto) {
      // Browsers offer neither of the two on a plain http origin. The test's own origin has them,
      // so they are hidden before the page's code runs.
      await page.addInitScript(() =>
        Object.defineProperties(crypto, { subtle: { value: undefined }, randomUUID: { value: undefined } }),
      );
    }
    const outage = venue.faults.drop('timeclock.toggle', { lasting: true });
    // Pins only what the page reads as the current time; timers keep running, so the page still
    // works normally.
    await page.clock.setFixedTime(EIGHT);
    await terminal.open();
    await terminal.signIn(waiter);
    await openLauncher(page);
    await expect(bannerWith(page, autoClock.offlineBuffered)).toBeVisible();

    await terminal.signOut();
    await page.clock.setFixedTime(NINE);
    await terminal.signIn(cashier);
    await expect.poll(() => queuedStamps(page)).toHaveLength(2);

    const stored = await allStored(page);
    // Looks for each PIN in plain digits and in base64, as merely encoding it would not make it
    // unreadable.
    for (const { pin } of [waiter, cashier]) expect(stored).not.toMatch(new RegExp(`${pin}|${btoa(pin)}`));
    // With Web Crypto the page keeps its key in storage, but as one whose raw bytes cannot be
    // exported.
    if (hasWebCrypto) expect(stored).toContain('{"extractable":false}');

    outage.release();
    // Nothing is awaited between the release and this count, so it holds just the attempts that
    // failed. Two queued stamps and the cook's own make the three added below; a repeated sending
    // would make it more.
    const attemptsDuringOutage = venue.requestsTo('timeclock.toggle').length;
    await page.reload();
    await terminal.signIn(cook);
    await openLauncher(page);
    await expect(bannerWith(page, autoClock.clockedIn, cook.name)).toBeVisible();

    expect(venue.books.stamps).toMatchObject([
      { staffId: waiter.id, action: 'in', at: EIGHT },
      { staffId: cashier.id, action: 'in', at: NINE },
      { staffId: cook.id, action: 'in' },
    ]);
    expect(venue.requestsTo('timeclock.toggle')).toHaveLength(attemptsDuringOutage + 3);
    expect(await queuedStamps(page)).toEqual([]);
  });
}

test('a clock-in whose answer is lost is booked once', async ({ page, terminal, venue }) => {
  // The request gets through and only its answer is dropped. The page cannot tell this from a
  // failure, so it keeps the stamp and sends it again.
  venue.faults.drop('timeclock.toggle', { when: 'after' });
  await terminal.open();
  await terminal.signIn(waiter);
  await expect.poll(() => queuedStamps(page)).toHaveLength(1);

  await terminal.signOut();
  await terminal.signIn(cashier);
  // A stamp booked twice would make three entries and fail the match, which also compares the
  // length.
  await expect
    .poll(() => venue.books.stamps)
    .toMatchObject([
      { staffId: waiter.id, action: 'in' },
      { staffId: cashier.id, action: 'in' },
    ]);
  expect(await queuedStamps(page)).toEqual([]);
});

for (const [moment, bringIt] of [
  ['within a minute', (page) => page.clock.fastForward('01:00')],
  ['when the device is online again', (page) => page.evaluate(() => dispatchEvent(new Event('online')))],
  ['at the next start, before anyone signs in', (page) => page.reload()],
] satisfies [string, (page: Page) => Promise<unknown>][]) {
  test(`a clock-in that met a gateway's error leaves by itself ${moment}`, async ({ page, terminal, venue }) => {
    // The clock has to be installed before the page opens, so that the page's timers are the ones
    // that `fastForward` moves.
    await page.clock.install();
    venue.faults.status('timeclock.toggle', 502);
    await terminal.open();
    await terminal.signIn(waiter);
    await expect.poll(() => queuedStamps(page)).toHaveLength(1);
    // Remembers the time in the queue: the booked stamp must carry this one and not the time of
    // the later attempt.
    const [{ at }] = await queuedStamps(page);

    await bringIt(page);
    await expect.poll(() => venue.books.stamps).toEqual([{ staffId: waiter.id, action: 'in', at }]);
  });
}

test('who goes while the clock-in of the PIN login is unanswered is off the clock, at the launcher, too', async ({
  page,
  terminal,
  venue,
}) => {
  // The waiter is already on the clock, so the answer to the held clock-in is out of date once the
  // clock-out below has gone through.
  const entry = venue.addTimeEntry(waiter, { clockIn: new Date().toISOString() });
  const slow = venue.faults.hold('timeclock.toggle');
  await terminal.open();
  await terminal.signIn(waiter);
  await page.locator('[data-module="timeclock"]').click();
  await expect(page.locator('.clock-gate .keypad button').first()).toBeEnabled();
  await page.keyboard.type(`${waiter.pin}\n`);
  await page.getByRole('button', { name: timeclock.actionOut, exact: true }).click();
  slow.release();
  await expect(page.getByText(timeclock.stateOut)).toBeVisible();
  await page.getByRole('button', { name: timeclock.signOff }).click();
  await openLauncher(page);
  await expect(page.getByRole('heading', { name: suite.chooseModule })).toBeVisible();
  await expect(bannerWith(page, autoClock.alreadyIn, waiter.name)).toBeHidden();
  // One entry, now closed: the late clock-in has not opened another.
  expect(venue.books.timeEntries).toEqual([{ ...entry, clockOut: expect.any(String) }]);
});

test('a second tab waits for the clock-in that the first is sending, and then clocks out', async ({
  page,
  terminal,
  venue,
}) => {
  // The first attempt fails to get the stamp into the queue; the `online` event then starts a
  // second, which is held. Waiting for `reached` makes sure it is under way before the other tab
  // opens.
  venue.faults.status('timeclock.toggle', 502);
  await terminal.open();
  await terminal.signIn(waiter);
  await expect.poll(() => queuedStamps(page)).toHaveLength(1);
  const slow = venue.faults.hold('timeclock.toggle');
  await page.evaluate(() => dispatchEvent(new Event('online')));
  await slow.reached;

  // A page of the same context shares local storage with the first, so it sees the same queue.
  const secondTab = await page.context().newPage();
  await new Terminal(secondTab, venue).open();
  await secondTab.locator('.pin-clock').click();
  await expect(secondTab.locator('.clock-gate .keypad button').first()).toBeEnabled();
  await secondTab.keyboard.type(`${waiter.pin}\n`);
  slow.release();
  await secondTab.getByRole('button', { name: timeclock.actionOut, exact: true }).click();

  await expect.poll(() => venue.books.stamps).toMatchObject([{ action: 'in' }, { action: 'out' }]);
  // The failed attempt and the held one are the only two, so the second tab has not sent the
  // queued clock-in itself.
  expect(venue.requestsTo('timeclock.toggle')).toHaveLength(2);
});
