/*
 * Walks through the terminal on a phone-sized screen once per language and looks for cut-off text
 * at each stop. The path runs from enrolment through venue choice, PIN entry and the hotel area to
 * checkout and settings, and the stops build on one another, so their order matters. A last test
 * feeds the layout check a page with known faults, to show that it reports them and accepts boxes
 * that scroll.
 */
import { ACCOUNTS, HOTEL_STAFF, VENUES } from '../demo/venue-server/seed/world';
import { outwaitDoubleTap } from './support/doubleTap';
import { expect, test } from './support/hosts';
import { expectNothingCutOff, findCutOff, LANGUAGES, PHONE } from './support/layout';
import { textsOf } from './support/texts';

// Reduced motion asks the page to do without animations, which could move a box while it is being
// measured.
test.use({ viewport: PHONE, reducedMotion: 'reduce' });

const PRINTERS = {
  'pos-terminal-printer': JSON.stringify({ provider: 'USB_ESCPOS' }),
  'pos-terminal-printers': JSON.stringify([{ name: 'Küche', provider: 'NETWORK_ESCPOS' }]),
};

for (const locale of LANGUAGES) {
  test(`"${locale}" fits a phone from the enrolment to the settings`, async ({ page, terminal, desktop }) => {
    const { termLogin, termPinLogin, termHotelArea, suite, autoClock, printer } = textsOf(locale);
    const button = (name: string) => page.getByRole('button', { name, exact: true });

    async function check(text: string) {
      // Waits for the screen to arrive; otherwise the layout check could pass on the one before
      // it.
      await expect(page.getByText(text).first()).toBeVisible();
      await expectNothingCutOff(page);
    }

    await desktop.install({ platform: 'win32' });
    await terminal.open({ enrolled: false, locale, storage: PRINTERS });
    await check(termLogin.enrollSubtitle);
    await page.getByLabel(termLogin.email).fill(ACCOUNTS.twoVenues.email);
    await page.getByLabel(termLogin.password, { exact: true }).fill(ACCOUNTS.twoVenues.password);
    await page.keyboard.press('Enter');
    await check(VENUES.mixed.name);
    await outwaitDoubleTap(page);
    await page.getByText(VENUES.mixed.name).click();

    await button(termPinLogin.deviceLogout).click();
    await check(termPinLogin.chooseArea);
    await button(termPinLogin.deviceLogoutCancel).click();
    await terminal.enterPin('0000', 'areaHotel');
    await check(termPinLogin.wrongPin);
    await terminal.enterPin(HOTEL_STAFF.reception.pin);
    await check(termHotelArea.notAvailable);
    await button(termHotelArea.backToLogin).click();

    await terminal.signIn();
    await expectNothingCutOff(page, { ignore: 'main' });
    // On a phone the first step back brings up the bill, the second leaves the checkout.
    await button(suite.back).click();
    await button(suite.back).click();
    await expect(button(autoClock.dismiss)).toBeVisible();
    await button(suite.modulesMenu).click();
    await check(suite.settings);
    await button(suite.settings).click();
    // The hint depends on the Windows platform and the USB printer set up at the start.
    await check(printer.usbHintWin);

    // Comes last, because without the stored venue the terminal asks to be bound again.
    await page.evaluate(() => localStorage.removeItem('pos.venueId'));
    await page.reload();
    await check(termPinLogin.bindVenueHint);
  });
}

test('the check finds what is cut off, and lets lists and strips scroll', async ({ page }) => {
  await page.setContent(`
    <div style="width: 30px; overflow: hidden">clipped</div>
    <button style="width: 20px">spilling</button>
    <div style="margin-left: 370px">outside</div>
    <div style="width: 60px; height: 20px; overflow: hidden">seen lowered</div>
    <div style="width: 60px; height: 20px; overflow-y: auto">fine fine fine</div>
    <div style="width: 10px; overflow: auto hidden">fine</div>
  `);
  // The findings come in page order. Both boxes marked "fine" overflow too, but in a direction in
  // which they scroll.
  expect(await page.evaluate(findCutOff, undefined)).toEqual([
    '"clipped" is too wide for its box',
    '"spilling" is too wide for its box',
    '"outside" is out of the window',
    '"seen lowered" is out of its box',
  ]);
});
