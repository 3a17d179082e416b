/*
 * Takes the time clock through its whole use: opened from the PIN login or the rail, a person
 * identified by PIN, stamps, corrections and the team view. That person is separate from whoever
 * is signed in at the terminal, and leaving the screen or signing off forgets them. The venue's
 * books and recorded requests serve as the proof of what arrived, while the page shows what still
 * waits. Times are set through the page clock, which must be in place before the step that reads
 * it.
 */
import type { Page } from '@playwright/test';
import { STAFF, VENUES } from '../demo/venue-server/seed/world';
import { expectAccessible } from './support/axe';
import { expect, test } from './support/fixtures';
import { expectNothingCutOff, PHONE } from './support/layout';
import { storageOf } from './support/storage';
import { textsOf } from './support/texts';

const { waiter, cook, cashier, manager } = STAFF;
const { timeclock: texts, timeclockScreen, termPinLogin } = textsOf('de');

/**
 * The exact match matters: a disabled action has its reason in its name, as in "action — hint",
 * and must not be found under the plain name.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const statusOf = (page: Page) => page.locator('.clock-status');

const openFromLogin = (page: Page) => page.locator('.pin-clock').click();
const openFromRail = (page: Page, module = 'timeclock') => page.locator(`[data-module="${module}"]`).click();

/**
 * Keys typed at the page have no target to wait for, so this first waits until the keypad takes
 * input. The line break at the end submits the PIN.
 */
async function identify(page: Page, { pin }: { pin: string }) {
  await expect(page.locator('.clock-gate .keypad button').first()).toBeEnabled();
  await page.keyboard.type(`${pin}\n`);
}

test('from the PIN login: in, break, back and out with a running total; the login waits as it was', async ({
  page,
  terminal,
  venue,
}) => {
  await page.clock.install();
  await terminal.open({ venueId: VENUES.mixed.id });
  // Leaves two digits of an unfinished PIN at the login; they must still be there, as two filled
  // dots out of six, after the visit to the clock.
  await terminal.enterPin('12');
  await openFromLogin(page);
  await identify(page, { pin: '0000' });
  await expect(page.getByRole('alert')).toHaveText(texts.wrongPin);

  await identify(page, cook);
  await expect(page.getByText(texts.listEmpty)).toBeVisible();
  await expect(button(page, `${texts.actionOut} — ${texts.hintNotIn}`)).toBeDisabled();
  await expect(button(page, texts.tabTeam)).toBeHidden();
  await button(page, texts.actionIn).click();
  await expect(page.getByRole('status')).toHaveText(/^Eingestempelt um \d\d:\d\d$/);
  await expect(statusOf(page)).toContainText('0 h 0 min');
  await page.clock.fastForward('01:30:40');
  // The clock keeps running after the jump of 1 h 30 min 40 s. Once 20 more seconds have passed,
  // the total reads 31 minutes, so both are accepted.
  await expect(statusOf(page)).toContainText(/1 h 3[01] min/);

  await button(page, texts.actionBreakStart).click();
  await expect(button(page, `${texts.actionBreakStart} — ${texts.hintOnBreak}`)).toBeDisabled();
  await expect(statusOf(page)).toContainText(texts.stateBreak);
  await button(page, texts.actionBreakEnd).click();
  await button(page, texts.actionOut).click();
  await expect(statusOf(page)).toContainText(texts.stateOut);
  expect(venue.at(VENUES.mixed).books.stamps).toMatchObject(
    ['in', 'break-start', 'break-end', 'out'].map((action) => ({ staffId: cook.id, action })),
  );

  await button(page, timeclockScreen.back).click();
  await expect(page.getByText(termPinLogin.staffPinHint)).toBeVisible();
  await expect(page.locator('.pin-dots')).toHaveText('●●○○○○');
  // Identifying at the clock is not a login, and the two digits waiting at the PIN pad were not
  // sent either.
  expect(venue.requestsTo('auth.loginPin')).toEqual([]);
  await openFromLogin(page);
  await expect(page.getByRole('heading')).toHaveText(texts.identifyTitle);
});

test('the login keeps its error through a visit, also to a time clock that could not be fetched', async ({
  page,
  terminal,
}) => {
  // Stops the script that holds the screen from loading, so the visit ends at a clock that cannot
  // be shown.
  await page.route(/moduleScreens-/, (route) => route.abort());
  await terminal.open({ venueId: VENUES.mixed.id });
  await terminal.enterPin('000000');
  await expect(page.getByRole('alert')).toHaveText(termPinLogin.wrongPin);
  await openFromLogin(page);
  // A key pressed during the visit must not reach the login behind it, where the error has to
  // stay.
  await page.keyboard.type('1');
  await button(page, timeclockScreen.back).click();
  await expect(page.getByRole('alert')).toHaveText(termPinLogin.wrongPin);

  await button(page, termPinLogin.backToArea).click();
  // The empty PIN enters no digit; the call is there to choose the other area, where the way to
  // the clock is not offered.
  await terminal.enterPin('', 'areaHotel');
  await expect(page.getByText(termPinLogin.timeClockEntry)).toBeHidden();
});

test('stamps wait with their own times through a reload, and arrive once and in order', async ({
  page,
  terminal,
  venue,
}) => {
  test.slow();
  const log: string[] = [];
  // Listens from before the page opens, so that the last check for the PIN covers everything
  // printed during the test.
  page.on('console', (message) => log.push(message.text()));
  const at = (time: string) => `2026-03-02T${time}:00.000Z`;
  // An entry open since 06:00 lets the cook start a break and clock out without a clock-in stamp
  // of their own in the queue.
  venue.addTimeEntry(cook, { clockIn: at('06:00') });
  // Only the clock-in of a PIN login fails at first. The cook can still be identified, and the
  // status has to be loaded before the venue stops altogether.
  const toggleOutage = venue.faults.drop('timeclock.toggle', { lasting: true });
  await page.clock.setFixedTime(at('08:00'));
  await terminal.open();
  await terminal.signIn(waiter);
  await openFromRail(page);
  await expect(page.getByText('1 Stempel wartet auf Netz.')).toBeVisible();
  await identify(page, cook);
  await expect(statusOf(page)).toBeVisible();

  venue.stop();
  await page.clock.setFixedTime(at('09:00'));
  await button(page, texts.actionBreakStart).click();
  await expect(page.getByText(texts.offlineSaved)).toBeVisible();
  await page.clock.setFixedTime(at('09:20'));
  await button(page, texts.actionBreakEnd).click();
  await expect(page.getByText('3 Stempel warten auf Netz.')).toBeVisible();
  await page.clock.setFixedTime(at('09:30'));
  await button(page, texts.actionOut).click();
  await expect(page.getByText('4 Stempel warten auf Netz.')).toBeVisible();
  await expectAccessible(page, 'stamps that wait');
  // The stamps wait in the page's storage, but the PIN that belongs to them must not be readable
  // there.
  expect(JSON.stringify(await storageOf(page))).not.toContain(cook.pin);

  await page.reload();
  await openFromLogin(page);
  await identify(page, cook);
  // The venue is still down, so the person's times cannot be loaded, yet the four stamps have
  // outlived the reload.
  await expect(page.getByRole('alert')).toHaveText(texts.loadError);
  await expect(page.getByText('4 Stempel warten auf Netz.')).toBeVisible();

  venue.restart();
  toggleOutage.release();
  // The waiter's clock-in arrives and leaves the queue. The cook's break start is booked too, but
  // its answer is lost, so it stays: three wait although two are booked.
  venue.faults.drop('timeclock.stamp', { when: 'after' });
  await page.evaluate(() => dispatchEvent(new Event('online')));
  await expect(page.getByText('3 Stempel warten auf Netz.')).toBeVisible();
  await expect.poll(() => venue.books.stamps).toHaveLength(2);
  // Each round asks for another sending until no stamp is shown as waiting, as one attempt need
  // not empty the queue.
  await expect(async () => {
    await page.evaluate(() => dispatchEvent(new Event('online')));
    expect(await page.locator('.clock-pending').count()).toBe(0);
  }).toPass();
  // The break start was sent again after its lost answer and still appears once, with each time as
  // it was stamped and not as it was delivered.
  expect(venue.books.stamps).toEqual([
    { staffId: waiter.id, action: 'in', at: at('08:00') },
    { staffId: cook.id, action: 'break-start', at: at('09:00') },
    { staffId: cook.id, action: 'break-end', at: at('09:20') },
    { staffId: cook.id, action: 'out', at: at('09:30') },
  ]);
  expect(log.join()).not.toContain(cook.pin);
});

test.describe('on a device set to another zone', () => {
  test.use({ timezoneId: 'America/Los_Angeles' });

  test('a forgotten clock-out is entered in Berlin time, across the change of the clocks', async ({
    page,
    terminal,
    venue,
  }) => {
    // 00:30 UTC is 01:30 in Berlin, still winter time. The clocks change that night, so 08:00
    // entered later is summer time and equals 06:00 UTC. In the device's own zone the clock-in
    // would fall on the evening before.
    const entry = venue.addTimeEntry(cook, { clockIn: '2025-03-30T00:30:00.000Z' });
    await terminal.open();
    await openFromLogin(page);
    await identify(page, cook);
    await expect(page.getByRole('listitem')).toContainText('01:30 – läuft');

    await button(page, texts.correctOpen).click();
    await expect(page.getByRole('dialog').getByLabel(texts.correctClockIn)).toBeFocused();
    await page.getByLabel(texts.correctBreak).fill('30');
    await page.getByLabel(texts.correctReason).fill('vergessen');
    // With only the hour typed, the time field has no complete value, and the form must refuse it
    // instead of guessing the minutes.
    await page.getByLabel(texts.correctClockOut).pressSequentially('08');
    await button(page, texts.correctSubmit).click();
    await expect(page.getByRole('alert'), 'half a time').toHaveText(texts.correctInvalidRange);

    await page.getByLabel(texts.correctClockOut).fill('08:00');
    await button(page, texts.correctSubmit).click();
    await expect(page.getByRole('status')).toHaveText(texts.correctSaved);
    // `entry` is the venue's own record, so the correction shows up in the object created above.
    expect(entry).toMatchObject({ clockIn: '2025-03-30T00:30:00.000Z', clockOut: '2025-03-30T06:00:00.000Z' });
  });
});

test.describe('in mid-service', () => {
  test.use({ venueOptions: { timeEntries: true } });

  test('from the rail: an approved entry needs a manager, who sees the team; leaving forgets the person', async ({
    page,
    terminal,
    venue,
  }) => {
    test.slow();
    await terminal.open();
    await terminal.signIn(cashier);
    await openFromRail(page);
    await expect(page.getByRole('heading', { name: texts.identifyTitle })).toBeVisible();
    await expectAccessible(page, 'the gate');
    // The cashier is signed in at the terminal, but the clock now belongs to the waiter.
    await identify(page, waiter);

    const approved = page.getByRole('listitem').first();
    const dialog = page.getByRole('dialog', { name: texts.correctTitle });
    const managerPin = dialog.getByLabel(texts.correctManagerPin);
    await approved.getByRole('button').click();
    await dialog.getByLabel(texts.correctBreak).fill('45');
    await dialog.getByLabel(texts.correctReason).fill('Pause vergessen');
    await button(page, texts.correctSubmit).click();
    // The first attempt is refused without a manager; the dialog stays open with its values and
    // moves the focus to the PIN it now needs.
    await expect(managerPin).toBeFocused();
    await expect(page.getByRole('alert')).toHaveText(texts.correctForbidden);
    await expectAccessible(page, 'the correction');
    // The field has to drop the letter and cut off the surplus digit: the request below carries
    // the manager's PIN alone.
    await managerPin.pressSequentially(`x${manager.pin}7`);
    await button(page, texts.correctSubmit).click();
    await expect(approved).toContainText(/3 h 15 min.*Pause 45 min.*korrigiert.*Ursprünglich.*: Pause vergessen/);
    await expect(approved.getByRole('button')).toBeFocused();
    // Takes the last request, as the refused attempt was sent before it. Only the changed break is
    // included, without clock times.
    expect(venue.requestsTo('timeclock.correction').at(-1)?.body).toEqual({
      venueId: VENUES.restaurant.id,
      pin: waiter.pin,
      entryId: expect.any(String),
      reason: 'Pause vergessen',
      breakMinutes: 45,
      managerPin: manager.pin,
    });
    await expectAccessible(page, 'my times');

    // Going to another module and back is enough to forget the waiter, so the PIN is asked for
    // again.
    await openFromRail(page, 'kasse');
    await openFromRail(page);
    await identify(page, manager);
    await button(page, texts.tabTeam).click();
    await expect(page.getByRole('heading', { name: 'Team heute · 7 anwesend' })).toBeVisible();
    await expect(page.getByRole('listitem').filter({ hasText: cook.name })).toContainText(texts.teamOnBreak);
    await expectAccessible(page, 'the team');

    await button(page, texts.signOff).click();
    await identify(page, cook);
    await expect(page.getByText(texts.sumWeek)).toBeVisible();
  });

  // Runs with the longer-worded Greek and with Arabic, which is written from right to left.
  for (const locale of ['el', 'ar'] as const) {
    test(`nothing is cut off on a phone (${locale})`, async ({ page, terminal }) => {
      const { correctOpen, tabTeam } = textsOf(locale).timeclock;
      await page.setViewportSize(PHONE);
      await terminal.open({ locale });
      await openFromLogin(page);
      await expect(page.locator('.clock-gate')).toBeVisible();
      await expectNothingCutOff(page);
      await identify(page, manager);
      await expect(statusOf(page)).toBeVisible();
      await expectNothingCutOff(page);
      await button(page, correctOpen).click();
      await expectNothingCutOff(page);
      // Closes the correction dialog, which would otherwise cover the tab clicked next.
      await page.keyboard.press('Escape');
      await button(page, tabTeam).click();
      await expect(page.getByText(cook.name)).toBeVisible();
      await expectNothingCutOff(page);
    });
  }
});
