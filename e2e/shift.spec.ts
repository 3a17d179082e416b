/*
 * Drives one table through a shift on three devices of the same venue, then compares the outcome
 * with the venue's books. The waiter's page acts, the second device is the kitchen, and the third
 * is the manager's floor plan, asked for the table's state along the way. The steps build on each
 * other and keep their order: the bill that is split is the order fired earlier. A second test
 * opens a venue seeded in mid-service and looks for content in its modules.
 */
import { TABLES } from '../demo/venue-server/seed/floorPlans';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { MID_SERVICE } from '../demo/venue-server/seed/midService';
import { STAFF } from '../demo/venue-server/seed/world';
import { Checkout } from './support/checkout';
import { expect, test } from './support/fixtures';
import { Floor, openFloor } from './support/floor';
import { openKitchen } from './support/kitchenDisplay';
import { SplitBill } from './support/otherPayments';
import { chooseModule } from './support/rail';
import { tapButton } from './support/tableService';
import { textsOf } from './support/texts';

const { waiter, manager } = STAFF;
const { schnitzel, pils } = PRODUCTS;
const { timeclock, timeclockScreen } = textsOf('de');
const table = TABLES[2];

test('a whole shift: a waiter, the kitchen and the manager’s floor agree with the venue’s books', async ({
  page,
  terminal,
  secondTerminal,
  thirdTerminal,
  venue,
}) => {
  test.slow();
  // The clock must be replaced before the floor opens, so that the timers its page sets are the
  // ones fastForward moves later.
  await thirdTerminal.page.clock.install();
  const [kitchen, managersFloor] = await Promise.all([
    openKitchen(secondTerminal),
    openFloor(thirdTerminal, { staff: manager }),
    terminal.open(),
  ]);
  // Each try puts the manager's page 8 seconds ahead, which fires its due timers, and gives the
  // table's name one second to match; a miss starts another try. The state is the source of a
  // regular expression, so 'belegt.*30,10' asks for state and amount together.
  const expectTable = (state: string) =>
    expect(async () => {
      await thirdTerminal.page.clock.fastForward(8000);
      await expect(managersFloor.table(table)).toHaveAccessibleName(new RegExp(state), { timeout: 1000 });
    }).toPass();
  async function stamp(action: string, state: string) {
    // The PIN goes to the page's keyboard, not into a field, so the keypad must be ready first.
    // The line break at its end presses Enter.
    await expect(page.locator('.clock-gate .keypad button').first()).toBeEnabled();
    await page.keyboard.type(`${waiter.pin}\n`);
    await tapButton(page.locator('body'), action);
    await expect(page.locator('.clock-status')).toContainText(state);
  }

  await test.step('she clocks in', async () => {
    await page.locator('.pin-clock').click();
    await stamp(timeclock.actionIn, timeclock.stateIn);
    await tapButton(page.locator('body'), timeclockScreen.back);
    await terminal.signIn(waiter);
  });

  const floor = new Floor(page);
  const checkout = new Checkout(page);
  await test.step('opens a free table and sends its order', async () => {
    await expectTable('frei');
    await checkout.handOver(table);
    await checkout.tap(schnitzel, pils, pils);
    await checkout.action('fireToKitchen');
    await expectTable('belegt.*30,10');
  });

  await test.step('the kitchen cooks and serves it', async () => {
    const { laneWaiting, laneReady, bumpAll, statusServed, empty } = kitchen.texts;
    await expect(kitchen.lane(laneWaiting)).toContainText([`Tisch ${table.name}`]);
    await kitchen.press(bumpAll);
    await expect(kitchen.lane(laneReady)).toHaveCount(1);
    for (const dish of [schnitzel, pils]) await kitchen.setState(dish, statusServed);
    await expect(kitchen.page.getByText(empty)).toBeVisible();
    await expectTable('zu kassieren');
  });

  await test.step('the bill is split and paid', async () => {
    await floor.enter();
    await expect(floor.table(table)).toHaveAccessibleName(/zu kassieren/);
    await floor.action(table, 'openInKasse');
    await checkout.expectDue(30.1);
    const split = new SplitBill(page);
    await split.open('splitTabEven');
    await split.chargeButton(15.05).click();
    // 30.10 splits into 2 × 15.05, so both charges look alike. Seeing 15.05 still open proves that
    // the first one counted before the second click.
    await split.expectOpen(15.05);
    await split.chargeButton(15.05).click();
    await expect(split.dialog).toBeHidden();
    await expectTable('frei');
  });

  await test.step('she clocks out', async () => {
    await chooseModule(page, 'timeclock');
    await stamp(timeclock.actionOut, timeclock.stateOut);
  });

  const { orders, payments, timeEntries } = venue.books;
  const items = [
    { productId: schnitzel.id, quantity: 1, status: 'SERVED' },
    { productId: pils.id, quantity: 2, status: 'SERVED' },
  ];
  // An array pattern must match in length too: exactly one order here, and below exactly two
  // payments of 1505 cents, 3010 together.
  expect(orders).toMatchObject([{ tableId: table.id, status: 'PAID', servingStaffId: waiter.id, items }]);
  const share = { orderId: orders[0]?.id, amountCents: 1505, staffId: waiter.id };
  expect(payments).toMatchObject([share, share]);
  const shifts = timeEntries.filter(({ staffId }) => staffId === waiter.id);
  expect(shifts).toMatchObject([{ clockOut: expect.any(String), breaks: [] }]);
  // In the order they must have happened. toSorted returns a copy, so the list is compared with
  // its own sorted self. A missing clock-out would sort last unnoticed, but the check above has
  // ruled that out.
  const times = [shifts[0]?.clockIn, orders[0]?.createdAt, shifts[0]?.clockOut];
  expect(times).toEqual(times.toSorted());
});

test.describe('the demo', () => {
  test.use({ venueOptions: MID_SERVICE });

  test('opens in mid-service: every module has something to show', async ({ page, terminal }) => {
    const floor = await openFloor(terminal);
    // A space, then a digit from 1 to 9: an entry that counts 0 fails, and so does any number of
    // entries but four.
    await expect(floor.legend).toHaveText([/ [1-9]/, / [1-9]/, / [1-9]/, / [1-9]/]);
    await chooseModule(page, 'kasse');
    await new Checkout(page).goToTable(TABLES[1]);
    await chooseModule(page, 'kds');
    const { laneWaiting, lanePreparing, laneReady } = textsOf('de').kitchen;
    for (const name of [laneWaiting, lanePreparing, laneReady]) {
      await expect(page.getByRole('region', { name, exact: true }).getByRole('article').first()).toBeVisible();
    }
    await chooseModule(page, 'timeclock');
    await page.keyboard.type(`${manager.pin}\n`);
    await tapButton(page.getByRole('main'), timeclock.tabTeam);
    await expect(page.getByRole('main')).toContainText(STAFF.cook.name);
  });
});
