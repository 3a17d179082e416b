/*
 * Plays a waiter in the browser: `step` draws one weighted action, carries it out by tapping and
 * answers with a line that tells what happened. Taps look at the bill first, and `#look` hands
 * each sight to `Meant` and `Leftovers`, whose findings become complaints. The last sight that had
 * a place is kept and decides which steps can be drawn next. Some steps change the venue's books
 * directly, to seat guests, add a voucher or let somebody else pay. At the end of a run
 * `comeToRest` waits for the last answers, and `settleEverything` pays what the tabs and the
 * terrace table still lead to.
 */
import type { Locator, Page } from '@playwright/test';
import { remainingCents } from '../../../demo/venue-server/rules/balance';
import { TABLES } from '../../../demo/venue-server/seed/floorPlans';
import { PRODUCTS } from '../../../demo/venue-server/seed/menu';
import { STAFF } from '../../../demo/venue-server/seed/world';
import type { RunningVenue } from '../../../demo/venue-server/startVenue';
import type { Order } from '../../../demo/venue-server/state';
import type { MenuProduct } from '../../../src/core/api/menu';
import { formatMoney, fromCents } from '../../../src/core/money/cents';
import type { SuiteModuleId } from '../../../src/core/navigation/moduleStore';
import type { ActionId } from '../../../src/service/action-menu/ActionMenu';
import type { Checkout } from '../checkout';
import { Floor } from '../floor';
import { buttonIn, SplitBill } from '../otherPayments';
import type { Terminal } from '../terminal';
import type { BadNetwork } from './badNetwork';
import { type BillSight, lookAtBill } from './billSight';
import type { Dice } from './dice';
import { BUTTONS, glance, type Sight } from './glance';
import { Leftovers } from './leftovers';
import { type Dish, type Meant, nameOf } from './meant';

/** Far enough apart to be meant as two. */
const BETWEEN_TAPS_MS = 300;
/**
 * The time between mouse down and mouse up in `#holdDown`; `#ringUp` expects the dialog with the
 * note to open from it.
 */
const LONG_PRESS_MS = 600;
/**
 * Limit of one `#waits`, read on the network's clock. At 500 ms between two checks that comes to
 * about 60 tries.
 */
const PATIENCE_MS = 30_000;

/** All products that a single tap rings up. */
const MENU = Object.values(PRODUCTS).filter(
  ({ isAvailable, modifierGroups }) => isAvailable && modifierGroups?.length === 0,
);

/** Only the tables module leads there. */
const TERRACE_TABLE = TABLES[12];
/**
 * The order counts: `seatGuests` gives the first two their orders, and the last is the one that
 * `#enterFloor` seeks under "Terrasse".
 */
const TABLES_SERVED = [TABLES[2], TABLES[4], TABLES[7], TERRACE_TABLE];

/**
 * What `#tap` answers when it did tap. The sum is read just before the click, because the dialog
 * may be gone or show another due once the payment is through.
 */
interface Tapped {
  /** What the button, or the dialog around it, asks for. */
  askedCents: number;
}

/**
 * Serves one evening. Each step taps what can be seen and tapped, answers in a line what was done, and leaves undone
 * what the screen does not offer or refuses.
 */
export class Waiter {
  readonly #checkout: Checkout;
  readonly #terminal: Terminal;
  readonly #venue: RunningVenue;
  readonly #network: BadNetwork;
  readonly #dice: Dice;
  readonly #meant: Meant;
  readonly #floor: Floor;
  readonly #split: SplitBill;
  readonly #page: Page;
  /**
   * Where in `MENU` the run begins; `#nextProduct` counts on from here.
   */
  readonly #firstProduct: number;
  readonly #leftovers = new Leftovers();
  /**
   * Sights without a place, as outside the checkout, do not replace it, so `step` still knows the
   * bill the waiter left behind.
   */
  #lastBill?: BillSight;

  constructor(checkout: Checkout, terminal: Terminal, network: BadNetwork, dice: Dice, meant: Meant) {
    this.#checkout = checkout;
    this.#terminal = terminal;
    this.#venue = terminal.venue;
    this.#network = network;
    this.#dice = dice;
    this.#meant = meant;
    this.#page = checkout.page;
    this.#floor = new Floor(this.#page);
    this.#split = new SplitBill(this.#page);
    // Takes one throw from the shared dice. Drawing it elsewhere would change the rest of the
    // evening for the same seed.
    this.#firstProduct = dice.between(0, MENU.length - 1);
  }

  /** One step, drawn from those that the bill last seen allows. */
  step(): Promise<string> {
    // Before the first look there is no bill. The empty place differs from the counter, so the
    // waiter then counts as standing at a table with nothing on it.
    const { place = '', lines = [], booked = [] } = this.#lastBill ?? {};
    const isAtTable = place !== this.#checkout.texts.counter;
    const hasOrder = booked.length > 0;
    const hasBill = hasOrder || lines.length > 0;
    const isOwing = this.#owingOrders.length > 0;
    // The less the terminal has done of what was asked, the more it can lose.
    const isHasty = this.#network.hasSlowAnswers;
    // Example: at a table with an empty bill, nothing owing and no slow answers, the weights are
    // 10 for ringing up, 3 for going elsewhere, 5 for the guests, 3 for leaving things behind, 2
    // for the consumption and 1 each for the module, the wait, the reload and the sign-out. That
    // makes 27, so ringing up comes in 10 of 27 draws.
    const steps: [weight: number, isPossible: boolean, take: () => Promise<string>][] = [
      [isAtTable ? 10 : 3, lines.length < 4, () => this.#ringUp()],
      [25, isAtTable && lines.length > 0, () => this.#sendToKitchen()],
      [isHasty || !isAtTable ? 15 : 3, true, () => this.#goElsewhere()],
      [isHasty ? 4 : 1, true, () => this.#visitModule()],
      [1, true, () => this.#waitAWhile()],
      [2, true, () => this.#chooseConsumption()],
      [3, true, () => this.#leaveThingsBehind()],
      [2, lines.length > 0, () => this.#grantDiscount()],
      [5, isAtTable && !hasOrder, () => this.#setGuests()],
      [1, hasOrder, () => this.#voidItem()],
      [8, hasOrder, () => this.#operateFromTill()],
      [2, isOwing, () => this.#operateFromFloor()],
      [6, hasBill, () => this.#openAndCloseSplit()],
      [1, hasBill, () => this.#openAndCloseVoucher()],
      [2, hasBill, () => this.#payByVoucher()],
      [2, hasBill, () => this.#paySplit()],
      [2, hasBill, () => this.#pay('part')],
      [1, hasBill, () => this.#pay('all')],
      [3, isOwing, () => this.#othersPay()],
      [1, true, () => this.#reload()],
      [1, true, () => this.#signOutAndIn()],
    ];
    // A weight of 10 puts the same step into the list ten times, an impossible one puts it in not
    // at all. The list is never empty, as some steps are possible at any time. What is possible
    // comes from an older sight, so the step itself must look again and may answer that it could
    // not be done.
    return this.#dice.pick(steps.flatMap(([weight, isPossible, take]) => Array(isPossible ? weight : 0).fill(take)))();
  }

  // Ringing up

  async #ringUp(): Promise<string> {
    const dishes: Dish[] = [];
    await this.#atTheTill();
    for (let count = this.#dice.between(1, 3); count > 0; count--) {
      // Read anew in each round: the getter counts the dishes, so it moves on once `Meant.ringUp`
      // has added one.
      const product = this.#nextProduct;
      if (!(await this.#holdDown(this.#checkout.tile(product)))) break;
      // `#holdDown` has just looked, so this is the place at which the tile was pressed.
      const place = this.#lastBill?.place ?? '';
      const note = this.#dialog.locator('textarea.line-note-text');
      if (!(await note.isVisible())) break;
      // Must be the note that `Meant.ringUp` gives out below, which counts the same way: after
      // four dishes both say D5. Nothing may add a dish in between.
      await note.fill(`D${this.#meant.dishes.length + 1}`);
      if (!(await this.#tap(buttonIn(this.#dialog, 'Speichern')))) break;
      // Noted after the tap on "Speichern", so that a portion whose dialog could not be saved is
      // not expected in the books.
      const dish = this.#meant.ringUp(product, place);
      dishes.push(dish);
      const { lines, booked } = await this.#look();
      // The dish may already have moved from the open lines to the booked ones by the time of this
      // look, so either place will do.
      if (![...lines.map(({ note }) => note), ...booked].includes(dish.note)) {
        this.#meant.complain(`${nameOf(dish)} was rung up, and is not on the bill.`);
      }
    }
    return dishes.length > 0 ? `rings up ${dishes.map(nameOf).join(', ')}` : 'cannot ring up';
  }

  async #chooseConsumption(): Promise<string> {
    const { place, isTakeaway } = await this.#atTheTill();
    // Asks for the choice that is not in force now.
    const name = isTakeaway ? 'Im Haus' : 'Außer Haus';
    const button = this.#page.getByRole('button', { name, exact: true }).filter({ visible: true });
    if (!(await this.#tap(button))) return 'cannot set the consumption';
    // `Leftovers` keeps this for the counter alone, where takeaway may still be set when the
    // waiter comes back.
    this.#leftovers.choose(place, !isTakeaway);
    return `sets "${name}"`;
  }

  /** Begins what these guests then do without. */
  async #leaveThingsBehind(): Promise<string> {
    const { place } = await this.#atTheTill();
    const halfHalf = this.#page.locator('.kasse-tools button').first();
    const payTile = (tile: 'QR' | 'CASH') => this.#page.getByTestId(`kasse-paytile-${tile}`);
    await this.#tap(halfHalf);
    await this.#tap(payTile('QR'));
    await this.#page.keyboard.press('5');
    // The looks taken on the way hand the new bill to `Leftovers`, which complains if the 5, the
    // half and half or the QR tile is still set there.
    const gone = await this.#goElsewhere();

    const { place: placeNow, isHalfHalf } = await this.#atTheTill();
    // The waiter may have stayed, by cancelling the switch or because the lines were refused. Then
    // nothing had to be cleared, and it is taken back by hand so that the next steps do not work
    // with it.
    if (placeNow === place) {
      await this.#page.keyboard.press('Escape');
      await this.#tap(payTile('CASH'));
      // The button is tapped again only while the choice still shows; otherwise the tap would
      // switch it on.
      if (isHalfHalf) await this.#tap(halfHalf);
    }
    return `types 5, wants half and half and the code, and ${gone}`;
  }

  async #grantDiscount(): Promise<string> {
    await this.#atTheTill();
    if (!(await this.#act('discount'))) return 'cannot grant a discount';
    const { termDiscount } = this.#split.texts;
    const percent = String(this.#dice.between(5, 30));
    await this.#tap(buttonIn(this.#dialog, termDiscount.typePercent));
    await this.#dialog.getByLabel(termDiscount.percentLabel).fill(percent);
    if (!(await this.#tap(buttonIn(this.#dialog, termDiscount.apply)))) return 'cannot grant a discount';
    await this.#page.keyboard.type(STAFF.manager.pin);
    // Unlike the refusals above, a dialog that stays open past the waiter's patience throws and so
    // ends the step.
    await this.#until('the discount', async () => !(await this.#look()).dialog);
    return `grants ${percent} %`;
  }

  async #setGuests(): Promise<string> {
    const { place, booked } = await this.#atTheTill();
    // The books are asked as well, because an order can exist there before the screen shows
    // anything booked.
    if (booked.length > 0 || this.#hasOrder(place)) return 'sets no guests: the order is made';
    if (!(await this.#act('guestCount'))) return 'cannot set guests';
    for (let more = this.#dice.between(1, 6); more > 0; more--) {
      await this.#tap(buttonIn(this.#dialog, this.#checkout.texts.guestsMore));
    }
    // Read back from the dialog and not worked out from the taps, so the number it starts from and
    // any limit it sets are taken into account.
    const count = Number(await this.#dialog.locator('output').textContent());
    if (!(await this.#tap(buttonIn(this.#dialog, 'Speichern')))) return 'cannot save the guests';
    // `Meant` holds this against the guest count of the next order made for the table, so it may
    // be set only once the count was saved.
    this.#meant.setGuests(place, count);
    return `sets ${count} guests`;
  }

  async #sendToKitchen(): Promise<string> {
    await this.#atTheTill();
    // The lines are read before the tap, since afterwards they may have left the bill and could
    // not be named any more.
    const { lines } = await this.#look();
    if (!(await this.#act('fireToKitchen'))) return 'has nothing to send';
    const dishes = this.#meant.noted(lines.map(({ note }) => note));
    // From now on `Meant.see` complains if such a dish is still on the bill once nothing is under
    // way and no message says why, and `checkKitchen` expects to find it booked and cooked.
    for (const dish of dishes) dish.isSent = true;
    return `sends ${notesOf(dishes)}`;
  }

  async #voidItem(): Promise<string> {
    const { booked } = await this.#atTheTill();
    // The empty note matches no dish. It keeps the pick from an empty list, and with a single
    // booked dish it makes half the draws void nothing.
    const [dish] = this.#meant.noted([this.#dice.pick(['', ...booked])]);
    if (!dish) return 'voids nothing';
    // Kept for the change given back, which `checkBooks` needs by order.
    const order = this.#venue.books.orders.find(({ items }) => items.some(({ note }) => note === dish.note));
    const row = this.#checkout.bookedItems.filter({ has: this.#page.getByText(dish.note, { exact: true }) });
    if (!(await this.#tap(buttonIn(row, this.#checkout.texts.cancelItem)))) return `cannot void ${dish.note}`;
    await this.#dialog.getByRole('textbox').fill('Falsch gebucht');
    if (!(await this.#tap(buttonIn(this.#dialog, this.#checkout.texts.cancelItem)))) return `cannot void ${dish.note}`;
    await this.#until('the void', async () => !(await this.#look()).dialog);
    const { message } = await this.#look();
    // "Rückgeld: 4,50" yields "4,50", which becomes 450 cents below once all but the digits is
    // dropped. This relies on two decimal places being shown.
    const [, givenBack] = /^Rückgeld: ([\d,.]+)/.exec(message) ?? [];
    // A message that names no change is a refusal, and the dish stays wanted. No message at all
    // means that it was voided and nothing had to be given back.
    if (message && !givenBack) return `is refused to void ${dish.note}: ${message}`;
    if (order && givenBack) this.#meant.givenBackCents.set(order.id, Number(givenBack.replace(/\D/g, '')));
    dish.fate = 'voided';
    return `voids ${dish.note}${givenBack ? `, and gives ${givenBack} € back` : ''}`;
  }

  // Going about

  /** Colleagues have served there before. */
  seatGuests(): string {
    // Goes straight to the venue without touching the screen. Two tables get two dishes each, so
    // in a fresh run the first has D1 and D2 and the second D3 and D4.
    return TABLES_SERVED.slice(0, 2)
      .map((table) => {
        const dishes = [1, 2].map(() => this.#meant.ringUp(this.#nextProduct, table.name));
        // `Meant.see` learns the tax rate from open lines on the screen, and these dishes are
        // booked from the start. Without this, `checkBooks` would hold the booked rate against
        // undefined.
        for (const dish of dishes) dish.taxRate = dish.product.taxRate;
        const items = dishes.map(({ note, product }) => ({ ...product, note }));
        this.#venue.openOrder({ table, items, status: 'SENT_TO_KDS' });
        return `${table.name} has ${notesOf(dishes)}`;
      })
      .join(', ');
  }

  /** By its tab or, as to every free table, by way of the tables module. */
  async #goElsewhere(): Promise<string> {
    const { place, tabs } = await this.#atTheTill();
    const otherTabs = tabs.filter(({ isPressed }) => !isPressed);
    const otherTables = TABLES_SERVED.filter(({ name }) => name !== place);
    // The coin is thrown only if there is another tab; without one the way leads over the floor.
    if (otherTabs.length > 0 && this.#dice.chance(0.5)) return this.#pickTab(this.#dice.pick(otherTabs));
    const table = this.#dice.pick(otherTables);
    await this.#enterFloor(table);
    // Must be read before the tap: `#arrive` needs to know whether guests sat there when the
    // waiter set out, as they may pay and go meanwhile.
    const isTaken = !(await this.#isFree(table));
    if (!(await this.#tap(this.#floor.table(table)))) return `cannot open ${table.name}`;
    return `opens ${table.name} on the floor${await this.#arrive(table.name, isTaken)}`;
  }

  async #visitModule(): Promise<string> {
    // "tische" stands twice and so comes in half the draws, the other two in a quarter each.
    const id = this.#dice.pick(['tische', 'tische', 'kds', 'timeclock']);
    return (await this.#openModule(id)) ? `opens the module ${id}` : `cannot open ${id}`;
  }

  async #waitAWhile(): Promise<string> {
    const seconds = this.#dice.between(2, 15);
    await this.#network.letPass(seconds * 1000);
    return `waits ${seconds} s`;
  }

  async #reload(): Promise<string> {
    // Has to come before the reload, as it reads from the bill which lines are about to be lost.
    const dropped = await this.#leaveTheTill();
    await this.#page.reload();
    await this.#signIn();
    return `reloads the page${dropped}`;
  }

  /** An unpaid order at the counter is not meant for the next operator. */
  async #signOutAndIn(): Promise<string> {
    await this.#atTheTill();
    // Looks into the books, since such an order has no table by which the next operator would find
    // it.
    if (this.#venue.books.orders.some(({ tableId, status }) => !tableId && status === 'OPEN')) return 'stays signed in';
    const dropped = await this.#leaveTheTill();
    await this.#terminal.signOut();
    await this.#signIn();
    return `signs out and in${dropped}`;
  }

  // Order operations

  async #operateFromTill(): Promise<string> {
    const { place } = await this.#atTheTill();
    const action = this.#dice.pick(['moveTable', 'mergeTables', 'splitTable']);
    return (await this.#act(action)) ? this.#operate(action, place) : `has no order for ${action}`;
  }

  async #operateFromFloor(): Promise<string> {
    // Nothing is awaited between the check in `step` and this pick, so the order that made the
    // step possible is still in the list.
    const { tableId } = this.#dice.pick(this.#owingOrders);
    const table = TABLES_SERVED.find(({ id }) => id === tableId) ?? TERRACE_TABLE;
    const action = this.#dice.pick(['moveTable', 'mergeTables', 'splitTable']);
    await this.#enterFloor(table);
    if (!(await this.#tap(this.#floor.tile(table).locator('.table-more')))) return 'finds no menu on the floor';
    if (!(await this.#tap(this.#page.getByTestId(`kasse-action-${action}`)))) return `${table.name} has no order`;
    return `on the floor, ${await this.#operate(action, table.name)}`;
  }

  async #operate(action: 'moveTable' | 'mergeTables' | 'splitTable', place: string): Promise<string> {
    const dialog = this.#page.locator('.order-ops');
    const { termOps } = this.#split.texts;
    // The dialog shows before its contents do. Rows read while it is loading would give an empty
    // or incomplete choice.
    const isReady = async () =>
      (await dialog.isVisible()) &&
      !(await dialog.getByText(termOps.loading).or(dialog.locator('select:disabled')).isVisible());
    if (!(await this.#waits(isReady))) return `${action}: no dialog comes`;

    const rowsIn = (hint: string) => dialog.getByRole('group', { name: hint }).locator('label');
    // Taps a run of neighbouring rows that may wrap around the end: with three rows, a start at
    // index 2 and a length of 2, the doubled list gives the third row and the first. Without rows
    // nothing is tapped. Each row is found again by its text, so the texts must differ.
    const choose = async (rows: Locator, most: number) => {
      const texts = await rows.allTextContents();
      const first = this.#dice.between(0, texts.length - 1);
      const chosen = [...texts, ...texts].slice(first, first + this.#dice.between(1, Math.min(most, texts.length)));
      for (const text of chosen) await this.#tap(rows.nth(texts.indexOf(text)));
      return chosen;
    };
    // What each action asks for: moving takes items and a target order, merging only orders,
    // splitting only items. An undefined hint skips that choice.
    const choices = {
      moveTable: { submit: termOps.moveSubmit, items: termOps.moveHintItems, orders: termOps.moveHintTarget },
      mergeTables: { submit: termOps.mergeSubmit, items: undefined, orders: termOps.mergeHint },
      splitTable: { submit: termOps.splitSubmit, items: termOps.splitHint, orders: undefined },
    }[action];
    const items = choices.items ? await choose(rowsIn(choices.items), 2) : [];
    const orders = choices.orders ? await choose(rowsIn(choices.orders), 1) : [];
    // Merging brings the chosen orders here, moving takes the dishes to the table named in the
    // chosen row. For splitting, the value is replaced below.
    let target = action === 'mergeTables' ? place : placeIn(orders[0] ?? '');
    if (action === 'splitTable') {
      const tables = dialog.getByRole('combobox');
      const free = (await tables.locator('option').allTextContents()).filter((option) =>
        TABLES_SERVED.some(({ name }) => option === `Tisch ${name}`),
      );
      // At most one free table is offered beside keeping the table. If none of the served ones is
      // free, keeping it is all that is left.
      const option = this.#dice.pick([termOps.splitKeepTable, ...free.slice(0, 1)]);
      await tables.selectOption(option);
      target = option === termOps.splitKeepTable ? place : placeIn(option);
    }
    // Worked out before the submit, while the books still hold the orders as they were. A merge
    // moves whole orders; the other actions go by product name, as the rows need not show the
    // notes, which works because dishes open together have different products.
    const dishes =
      action === 'mergeTables'
        ? this.#dishesOn(orders)
        : this.#meant.dishes.filter(({ product }) => items.some((item) => item.includes(product.name)));

    const what = `${action}: ${notesOf(dishes)}${action === 'mergeTables' ? '' : ` from ${place}`} to ${target}`;
    if (!(await this.#tap(buttonIn(dialog, choices.submit)))) return `${action}: nothing to choose at ${place}`;
    const pinPad = this.#page.locator('.manager-pin');
    const error = dialog.locator('.order-ops-error');
    // The manager's PIN may or may not be asked for, so the wait itself types it when the pad is
    // there. It ends with an error in the dialog or with the dialog gone.
    await this.#until('the operation', async () => {
      if (await pinPad.isVisible()) await this.#page.keyboard.type(STAFF.manager.pin);
      return (await error.isVisible()) || !(await dialog.isVisible());
    });
    // An open dialog at this point holds an error. The dishes then keep their place, which is
    // changed only below.
    if (await dialog.isVisible()) return `is refused ${what}: ${await error.textContent()}`;
    for (const dish of dishes) dish.place = target;
    return what;
  }

  #dishesOn(orderLabels: readonly string[]): Dish[] {
    // The space after the number keeps order 1 from matching the label of order 12.
    const orders = this.#venue.books.orders.filter(({ orderNumber }) =>
      orderLabels.some((label) => label.includes(`Bestellung ${orderNumber} `)),
    );
    return this.#meant.noted(orders.flatMap(({ items }) => items.flatMap(({ note }) => note ?? [])));
  }

  // Payments

  async #openAndCloseSplit(): Promise<string> {
    await this.#atTheTill();
    if (!(await this.#tap(this.#button('split')))) return 'cannot split the bill';
    // One who does not wait finds the dialog open later.
    if (this.#dice.chance(0.3)) return 'taps "Teilen", and looks away';
    // The answer is not used, and the closing is left to `#closeDialogs`, which runs when a later
    // step goes back to the checkout.
    await this.#waits(async () => (await glance(this.#page)).dialog === 'split');
    return 'opens and closes "Teilen"';
  }

  async #openAndCloseVoucher(): Promise<string> {
    await this.#atTheTill();
    if (!(await this.#tap(this.#button('checkout')))) return 'cannot pay by voucher';
    await this.#tap(buttonIn(this.#checkout.payment, this.#checkout.texts.method.voucher).first());
    if (!(await this.#tap(this.#button('voucher')))) return 'cannot pay by voucher: no order';
    await this.#waits(async () => (await glance(this.#page)).dialog === 'voucher');
    // The dialog is in fact still open here. `#payByVoucher` builds on that and goes on in it.
    return 'opens and closes the voucher dialog';
  }

  async #payByVoucher(): Promise<string> {
    const { vouchers } = this.#venue.books;
    // The number of vouchers so far makes the code unique: the third one in the books becomes
    // RUN-2.
    const voucher = { code: `RUN-${vouchers.length}`, isValid: true, balanceCents: this.#dice.between(100, 3000) };
    const { balanceCents } = voucher;
    vouchers.push(voucher);
    // The voucher has to be in the books by now, as the dialog asks the venue for its balance.
    const opened = await this.#openAndCloseVoucher();
    const { dialog, askedCents } = await glance(this.#page);
    if (dialog !== 'voucher') return opened;
    await this.#page.locator('.voucher-code').fill(voucher.code);
    // The check acts as well: as long as no balance shows, each round taps the button once more,
    // so a request that got lost is repeated.
    await this.#until('the balance', async () => {
      if ((await glance(this.#page)).hasBalance) return true;
      await this.#tap(this.#button('voucherAction'));
      return false;
    });
    // With the balance on the screen, the same button now redeems.
    if (!(await this.#tap(this.#button('voucherAction')))) return 'cannot redeem the voucher';
    // The guests may have paid by phone meanwhile.
    const isRedeemed = await this.#waits(async () => (await glance(this.#page)).dialog !== 'voucher');
    if (!isRedeemed) return 'is refused the voucher';
    // A voucher covers no more than the due: of 2000 cents against 1450 asked it gives 1450, of
    // 500 it gives 500.
    const takenCents = Math.min(balanceCents, askedCents);
    this.#meant.takenCents += takenCents;
    return `takes ${euros(takenCents)} of a voucher`;
  }

  async #pay(share: 'all' | 'part'): Promise<string> {
    const { payment, texts, confirmButton } = this.#checkout;
    await this.#atTheTill();
    if (!(await this.#tap(this.#button('checkout')))) return 'cannot pay';
    const tile = this.#dice.pick(['cash', 'card']);
    await this.#tap(buttonIn(payment, texts.method.cash));
    // Until the due is known the dialog shows "…", from which no amount could be read.
    const isKnown = async () => (await payment.locator('.pay-amount').textContent()) !== '…';
    if (!(await this.#waits(isKnown))) return 'cannot pay: the due does not show';
    const { askedCents } = await glance(this.#page);
    // A part needs at least two cents, so that it can lie between 1 and one less than the due. For
    // 1450 asked, a throw of 725 is typed as "7.25".
    if (share === 'part' && askedCents > 1) {
      await payment.getByLabel(texts.partialInput).fill((this.#dice.between(1, askedCents - 1) / 100).toFixed(2));
    }
    await this.#tap(buttonIn(payment, tile === 'cash' ? texts.exact : texts.method.card));
    const confirmed = await this.#tap(confirmButton);
    if (!confirmed) return 'cannot confirm the payment';
    // The sum counted is the one `#tap` read at the confirm button, so a part is counted as a part
    // and not as the whole due.
    return this.#takes(confirmed, ({ dialog }) => dialog === 'receipt');
  }

  async #paySplit(): Promise<string> {
    await this.#atTheTill();
    if (!(await this.#tap(this.#button('split')))) return 'cannot split the bill';
    // An open dialog is not enough: while its amounts are loading there is nothing to choose or to
    // charge.
    const isOpen = async () => {
      const { dialog, isSplitLoading } = await glance(this.#page);
      return dialog === 'split' && !isSplitLoading;
    };
    if (!(await this.#waits(isOpen))) return 'cannot split the bill: no dialog comes';
    const tab = this.#dice.pick(['splitTabEven', 'splitTabItems']);
    await this.#tap(buttonIn(this.#split.dialog, this.#split.texts.termPayment[tab]));
    const paid: string[] = [];
    for (let shares = this.#dice.between(1, 2); shares > 0; shares--) {
      // By items, one that is still free is marked for each share; once none is left the round
      // ends. Even shares need no choice.
      if (tab === 'splitTabItems') {
        const items = this.#split.dialog.locator('.split-items button:enabled');
        if ((await items.count()) === 0) break;
        await this.#tap(items.nth(this.#dice.between(0, (await items.count()) - 1)));
      }
      const charged = await this.#tap(this.#button(tab === 'splitTabEven' ? 'share' : 'charge'));
      if (!charged) break;
      // It closes with the last payment.
      paid.push(await this.#takes(charged, ({ hasFailure }) => !hasFailure));
      // Only an open dialog can take a second share.
      if (!(await this.#split.dialog.isVisible())) break;
    }
    return `${tab}: ${paid.join(', ') || 'nothing'}`;
  }

  /** Somebody else pays what is left of an order at a table. */
  async #othersPay(): Promise<string> {
    const order = this.#dice.pick(this.#owingOrders);
    const method = this.#dice.pick(['ONLINE', 'ONLINE', 'EXTERNAL_TERMINAL']);
    const { amountCents } = this.#venue.payOrder(order, { method });
    // `checkBooks` adds up the payments of the whole venue, so one that did not go through this
    // screen has to be counted here too.
    this.#meant.takenCents += amountCents;
    const who = method === 'ONLINE' ? 'the guests pay by phone' : 'a colleague takes';
    return `${who} ${euros(amountCents)}: ${order.items.map(({ note }) => note).join(' ')}`;
  }

  /** Until all that was asked for is done, or the screen says why not. */
  async comeToRest(): Promise<void> {
    await this.#network.letPass(20_000);
    await this.#atTheTill();
    await this.#until('the last answer', async () => !this.#network.hasSlowAnswers);
    // With no slow answers left, this look counts as quiet, and `Meant` can complain about a dish
    // that was sent, is still on the bill and has no message to explain it.
    await this.#look();
  }

  /** Pays whatever the screen leads to. */
  async settleEverything(): Promise<void> {
    // One bill or one change of place a round. The limit ends a run that gets nowhere without an
    // error here; what is still unpaid then shows in `checkBooks`.
    for (let round = 0; round < 25; round++) {
      await this.#network.letPass(9000);
      const { lines, booked, tabs } = await this.#atTheTill();
      if (await this.#tap(this.#button('resend'))) this.#meant.tell('taps the resend button');
      // The waiter moves on only when the bill is empty, and a refused payment is tried again in
      // the next round.
      if (lines.length + booked.length > 0) this.#meant.tell(await this.#pay('all'));
      else if (!(await this.#goOn(tabs))) return;
    }
  }

  async #goOn(tabs: BillSight['tabs']): Promise<boolean> {
    // A tab that owes comes first, and failing that the first tab if the waiter is not there yet.
    // From the first tab on, with nothing owing, the search goes to the floor.
    const next =
      tabs.find(({ isPressed, owes }) => owes && !isPressed) ??
      tabs.find(({ isPressed }, index) => index === 0 && !isPressed);
    if (next) {
      this.#meant.tell(await this.#pickTab(next));
      return true;
    }
    await this.#enterFloor(TERRACE_TABLE);
    const isFree = await this.#isFree(TERRACE_TABLE);
    if (!isFree) await this.#tap(this.#floor.table(TERRACE_TABLE));
    // False ends `settleEverything`: no tab leads further and the terrace table is free.
    return !isFree;
  }

  // What the steps are made of

  /** Of the tables. */
  get #owingOrders(): Order[] {
    // Read from the books at each use, so an order drops out as soon as somebody else has paid the
    // rest.
    return this.#venue.books.orders.filter(
      (order) => order.tableId && order.status === 'OPEN' && remainingCents(this.#venue.state, order) > 0,
    );
  }

  /** Dishes that are open at the same time differ in their names too: not every list shows the notes. */
  get #nextProduct(): MenuProduct {
    // Walks through the menu and starts over at its end: with 20 products, a start at 18 and 3
    // dishes so far, the index is 21 % 20 = 1. The same product returns only after a full round.
    return MENU[(this.#firstProduct + this.#meant.dishes.length) % MENU.length] as MenuProduct;
  }

  get #dialog(): Locator {
    // With several dialogs open, the last in the document is meant. The locator is resolved at
    // each use, so it follows when that one closes.
    return this.#page.getByRole('dialog').last();
  }

  #button = (button: keyof typeof BUTTONS): Locator => this.#page.locator(BUTTONS[button]).first();

  async #look(): Promise<BillSight> {
    const sight = await lookAtBill(this.#page);
    // While answers are outstanding, a sent dish that is still on the bill is no fault yet, so the
    // look is then not called quiet.
    this.#meant.see(sight, !this.#network.hasSlowAnswers);
    for (const leftover of this.#leftovers.see(sight, this.#network.now)) this.#meant.complain(leftover);
    if (sight.place) this.#lastBill = sight;
    return sight;
  }

  /** Looks, and taps what can be tapped at that moment. */
  async #tap(button: Locator): Promise<Tapped | undefined> {
    await this.#network.letPass(BETWEEN_TAPS_MS);
    await this.#network.settle();
    await this.#look();
    // Unlike a click, this does not wait for a missing button but answers at once with undefined,
    // which the steps take as "not offered".
    const tapped = await button.evaluateAll(lookUnderFinger);
    if (!tapped) return undefined;
    // Playwright refuses to click when several elements match, so callers must pass a locator that
    // matches one at most.
    await button.click();
    await this.#network.settle();
    return tapped;
  }

  async #holdDown(button: Locator): Promise<boolean> {
    await this.#network.letPass(BETWEEN_TAPS_MS);
    await this.#network.settle();
    await this.#look();
    if (!(await button.evaluateAll(lookUnderFinger))) return false;
    await button.hover();
    await this.#page.mouse.down();
    // The time has to pass while the button is down, or the press would be an ordinary tap and
    // open no note.
    await this.#network.letPass(LONG_PRESS_MS);
    await this.#page.mouse.up();
    return true;
  }

  /** Answers whether it came to pass before the waiter lost patience. */
  async #waits(check: () => Promise<boolean>): Promise<boolean> {
    // The check comes first, so what is already true costs no time, and after the deadline there
    // is still one last check. It may run many times, so one that taps must bear repeating.
    for (const giveUpAt = this.#network.now + PATIENCE_MS; !(await check()); ) {
      if (this.#network.now > giveUpAt) return false;
      await this.#network.letPass(500);
      await this.#network.settle();
    }
    return true;
  }

  async #until(what: string, check: () => Promise<boolean>): Promise<void> {
    // For what the run cannot do without. Where the waiter may shrug and go on, the steps use
    // `#waits` instead.
    if (!(await this.#waits(check))) throw new Error(`Waited in vain for ${what}.`);
  }

  /** Out of the checkout's actions menu. */
  async #act(id: ActionId): Promise<boolean> {
    if (!(await this.#tap(this.#page.getByTestId('kasse-table-actions')))) return false;
    return Boolean(await this.#tap(this.#page.getByTestId(`kasse-action-${id}`)));
  }

  /** Back in the checkout, with every dialog closed that is left over or has come up late. */
  async #atTheTill(): Promise<BillSight> {
    // Dialogs go first, since one lying over the rail would keep the module from being opened.
    await this.#closeDialogs();
    if (!(await this.#look()).place) await this.#openModule('kasse');
    await this.#until('the checkout', async () => Boolean((await this.#look()).place));
    return this.#look();
  }

  async #closeDialogs(): Promise<void> {
    // Each round taps one button, so dialogs that lie over each other close one after the other.
    // An empty `dialog` in the sight means that none is open.
    await this.#until('the end of a dialog', async () => {
      if ((await this.#look()).dialog === '') return true;
      await this.#tap(this.#dialog.getByRole('button', { name: /^(Abbrechen|Schließen|Fertig)$/ }).last());
      return (await this.#look()).dialog === '';
    });
  }

  async #openModule(id: SuiteModuleId): Promise<boolean> {
    await this.#closeDialogs();
    return Boolean(await this.#tap(this.#page.locator(`#suite-rail [data-module="${id}"]`)));
  }

  async #enterFloor(table: (typeof TABLES_SERVED)[number]): Promise<void> {
    // The whole way is repeated until the tile shows: the module, the filter and the area are set
    // again in each round, as any of the taps may have failed.
    await this.#until('the floor', async () => {
      // A dialog that was waited for can still come in between.
      if (!(await this.#floor.screen.isVisible())) await this.#openModule('tische');
      await this.#tap(this.#floor.tool(this.#floor.texts.filterAll));
      await this.#tap(this.#floor.area(table === TERRACE_TABLE ? 'Terrasse' : 'Gastraum'));
      return this.#floor.tile(table).isVisible();
    });
  }

  #isFree = async (table: { id: string }): Promise<boolean> =>
    Boolean((await this.#floor.tile(table).getAttribute('class'))?.includes('tstate-free'));

  async #pickTab({ testId, name }: BillSight['tabs'][number]): Promise<string> {
    if (!(await this.#tap(this.#page.getByTestId(testId)))) return `cannot go to ${name}`;
    // A tab other than the counter's is taken to have guests, which lets `#arrive` accept that
    // they have paid and gone in the meantime.
    return `goes to ${name}${await this.#arrive(name, name !== this.#checkout.texts.counter)}`;
  }

  /** Lines that are being booked are waited for, and only they; others go along or are discarded. */
  async #arrive(place: string, isTaken: boolean): Promise<string> {
    // A message alone is not a refusal: as long as a line is being booked, the checkout may still
    // move on.
    const isRefused = ({ lines, message }: BillSight) =>
      message !== '' && lines.length > 0 && !lines.some(({ isBeingBooked }) => isBeingBooked);
    // The way can end in three manners: at the new place, at the question what to do with the open
    // lines, or with a refusal that keeps the waiter where he was.
    const hasArrived = async () => {
      const sight = await this.#look();
      return sight.place === place || sight.dialog === this.#checkout.texts.switchTitle || isRefused(sight);
    };
    if (!(await hasArrived())) {
      // The checkout leaves a table whose order turns out to be paid.
      if (isTaken && !this.#hasOrder(place)) return ', whose guests have gone';
      const sight = await this.#look();
      // A line being booked or a head without a place explains the delay. With neither, the tap
      // should have led there, so the delay itself is a fault, and the wait goes on below.
      if (sight.place && !sight.lines.some(({ isBeingBooked }) => isBeingBooked)) {
        this.#meant.complain(`${place} was opened, and the head still reads ${sight.place}.`);
      }
      await this.#until(`the way to ${place}`, hasArrived);
    }
    const { dialog, lines, ...sight } = await this.#look();
    // No question was asked, so the waiter has either arrived or was refused, and the message of
    // the refusal goes into the answer.
    if (dialog !== this.#checkout.texts.switchTitle) {
      return sight.place === place ? '' : `, but stays with what was refused: ${sight.message}`;
    }

    const dishes = this.#meant.noted(lines.map(({ note }) => note));
    const choice = this.#dice.pick(['switchKeep', 'switchKeep', 'switchDiscard', 'cancel']);
    // Noted before the tap, because the looks that follow already show the lines at the new place
    // and `Meant.see` would complain about each dish that still names the old one.
    if (choice === 'switchKeep') this.#meant.takeAlong(dishes, place);
    if (choice === 'switchDiscard') for (const dish of dishes) dish.fate = 'discarded';
    // One that comes up late hears nothing for a moment.
    await this.#until('the answer', async () => {
      await this.#network.letPass(BETWEEN_TAPS_MS);
      await this.#tap(buttonIn(this.#dialog, this.#checkout.texts[choice]));
      return (await this.#look()).dialog !== this.#checkout.texts.switchTitle;
    });
    if (choice === 'cancel') return ', and stays';
    return ` and ${choice === 'switchKeep' ? 'takes along' : 'discards'} ${notesOf(dishes)}`;
  }

  /** A waiter does not cut off what is under way. What is not yet booked is lost, and nobody is surprised. */
  async #leaveTheTill(): Promise<string> {
    // Reading the bill too early would count a dish as lost that is just being booked. The wait is
    // repeated below, since closing dialogs and finishing bookings may have set off new requests.
    await this.#until('the last answer', async () => !this.#network.hasSlowAnswers);
    await this.#atTheTill();
    // What is being booked is neither on the bill nor dropped from it.
    const locked = this.#checkout.lines.and(this.#page.locator('[aria-disabled]'));
    await this.#until('the last booking', async () => (await locked.count()) === 0);
    await this.#until('the last answer', async () => !this.#network.hasSlowAnswers);
    const { lines } = await this.#look();
    const dishes = this.#meant.noted(lines.map(({ note }) => note));
    // A discarded dish must not turn up in the books, so this is limited to the lines still open
    // once the bookings are done.
    for (const dish of dishes) dish.fate = 'discarded';
    this.#meant.forgetGuests();
    return dishes.length > 0 ? `, which drops ${notesOf(dishes)}` : '';
  }

  async #signIn(): Promise<void> {
    // The page begins with an empty checkout, so the next sight must not be compared with the bill
    // before it.
    this.#leftovers.startAnew();
    await this.#network.sparingTheWay(() => this.#terminal.enterPin(STAFF.waiter.pin), /^(auth|venues)\./);
    await this.#until('the suite', () => this.#terminal.suite.isVisible());
  }

  /** Once a payment has been asked for: whether the screen calls it done. */
  async #takes({ askedCents }: Tapped, isDone: (sight: Sight) => boolean): Promise<string> {
    // Declared outside the wait, so that the last sight taken there is the one `isDone` judges.
    let sight = await glance(this.#page);
    await this.#until('the payment', async () => {
      sight = await glance(this.#page);
      return !sight.isBusy;
    });
    // Nothing is counted as taken on a refusal. If the books hold the payment all the same,
    // `checkBooks` finds the difference.
    if (!isDone(sight)) {
      const reasons = await this.#page.getByRole('alert').allTextContents();
      return `is refused ${euros(askedCents)}: ${reasons.join(' · ') || 'nothing says why'}`;
    }
    this.#meant.takenCents += askedCents;
    return `takes ${euros(askedCents)}`;
  }

  #hasOrder = (place: string): boolean =>
    this.#venue.books.orders.some(
      ({ tableId, status }) =>
        status === 'OPEN' && TABLES_SERVED.some(({ id, name }) => id === tableId && name === place),
    );
}

const notesOf = (dishes: readonly Dish[]): string => dishes.map(({ note }) => note).join(' ') || 'nothing';

const euros = (cents: number): string => formatMoney(fromCents(cents));

/** "Tisch T4", alone or among other words; else the counter. */
const placeIn = (label: string): string => /Tisch (T\d+)/.exec(label)?.[1] ?? 'Theke';

/** Nothing while the button cannot be tapped, or something else lies over it. */
function lookUnderFinger([button]: (SVGElement | HTMLElement)[]): Tapped | undefined {
  // Runs inside the page, so it can use only its argument and what the browser offers, not the
  // constants or helpers of this module.
  if (!button || button.matches(':disabled')) return undefined;
  // Must come before measuring: `elementFromPoint` finds nothing outside the visible part of the
  // page.
  button.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  const { x, y, width, height } = button.getBoundingClientRect();
  const hit = document.elementFromPoint(x + width / 2, y + height / 2);
  // The hit may be the button or something inside it, such as its label. Anything else at its
  // centre covers it.
  if (!hit || !button.contains(hit)) return undefined;
  // A button that names its own amount is believed first; one without takes the amount in the head
  // of its dialog.
  const money =
    button.querySelector('.money') ?? button.closest('[role="dialog"]')?.querySelector('.pay-amount .money');
  // "14,50 €" becomes 1450. Without any amount this is NaN, but the object still says that the
  // button can be tapped, so only payments may use the number.
  return { askedCents: Number(money?.textContent.replace(/\D/g, '')) };
}
