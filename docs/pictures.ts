// `npm run pictures`: the README's pictures, taken from the demo.

import { fileURLToPath } from 'node:url';
import { TABLES } from '../demo/venue-server/seed/floorPlans';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { MID_SERVICE } from '../demo/venue-server/seed/midService';
import { STAFF } from '../demo/venue-server/seed/world';
import { openCheckout } from '../e2e/support/checkout';
import { expect, test } from '../e2e/support/fixtures';
import { Floor } from '../e2e/support/floor';
import { KitchenDisplay } from '../e2e/support/kitchenDisplay';
import { chooseModule } from '../e2e/support/rail';
import { textsOf } from '../e2e/support/texts';

// Reduced motion keeps a picture from catching a transition half way.
test.use({ venueOptions: MID_SERVICE, reducedMotion: 'reduce' });

// One session runs through all four modules, so each picture starts from the state the one before
// left behind.
test('one picture of each module', async ({ page, terminal }) => {
  // The path is resolved against this module and not the working directory, so `checkout` becomes
  // docs/checkout.png wherever the command is started.
  const take = (name: string) => page.screenshot({ path: fileURLToPath(new URL(`${name}.png`, import.meta.url)) });
  const texts = textsOf('en');

  const checkout = await openCheckout(terminal, { locale: 'en', staff: STAFF.manager });
  await checkout.goToTable(TABLES[1]);
  await checkout.tap(PRODUCTS.obatzda, PRODUCTS.feldsalat, PRODUCTS.feldsalat);
  await take('checkout');

  const floor = new Floor(page, texts);
  await floor.enter();
  await floor.show(TABLES[10]);
  await floor.tool(floor.texts.viewPlan).click();
  await take('tables');

  const kitchen = new KitchenDisplay(page, texts);
  await kitchen.enter();
  // Wait for the live state first, or the picture could show the display still connecting.
  await kitchen.expectLive();
  await take('kitchen');

  await chooseModule(page, 'timeclock');
  // The newline is typed as Enter, which sends off the PIN.
  await page.keyboard.type(`${STAFF.waiter.pin}\n`);
  await expect(page.locator('.clock-status')).toBeVisible();
  await take('time-clock');
});
