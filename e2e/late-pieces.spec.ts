/*
 * Blocks the separately loaded scripts for languages and module screens, either before the
 * terminal opens or after its first screen has settled. The first case shows the German fallback
 * and the recovery, the second that the scripts were fetched ahead of need.
 */
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { STAFF } from '../demo/venue-server/seed/world';
import { Checkout } from './support/checkout';
import { expect, test } from './support/fixtures';
import { textsOf } from './support/texts';

/**
 * Matches names such as /assets/el-… and /assets/moduleScreens-…, but not /assets/index-….
 */
const isLatePiece = (url: URL) => /^\/assets\/(moduleScreens|\w\w)-/.test(url.pathname);

test('pieces that could not be fetched leave no blank page, and are fetched again', async ({ page, terminal }) => {
  const [german, greek] = [textsOf('de'), textsOf('el')];
  await page.route(isLatePiece, (route) => route.abort());
  await terminal.open({ locale: 'el' });
  await page.getByRole('button', { name: german.posPinPad.submitAriaLabel }).waitFor();
  await page.keyboard.type(STAFF.waiter.pin);
  await expect(page.getByRole('main')).toHaveText(german.errors.ConnectException);

  await page.unroute(isLatePiece);
  // There is no reload: the page already open has to fetch the pieces again and turn Greek.
  const checkout = new Checkout(page, greek);
  await checkout.tap(PRODUCTS.pils);
  await expect(checkout.lines).toHaveCount(1);
  await expect(page.getByTestId('kasse-checkout')).toHaveText(greek.suite.kasse.checkout);
});

test('once the first screen stands, languages and modules need no connection', async ({ page, context, terminal }) => {
  await terminal.open();
  // Blocking starts only after the early fetching has finished.
  await page.waitForLoadState('networkidle');
  await page.route(isLatePiece, (route) => route.abort());
  await terminal.signIn();
  await context.setOffline(true);

  const settings = await terminal.openSettings();
  await settings.getByRole('combobox').first().selectOption('pl');
  await expect(page.getByTestId('kasse-checkout')).toHaveText(textsOf('pl').suite.kasse.checkout);
});
