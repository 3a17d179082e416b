/*
 * Plays a cashier who picks amounts, tips and ways to pay by dice and carries on through failures.
 * Buttons are mostly pressed through `glance`, and between presses the network's `until` moves the
 * page's clock until the terminal is no longer busy. A failed payment is repeated on the spot or
 * taken to the payment dialog, with the same takings throughout, so that the answer can be
 * compared with what was really asked for.
 */
import { expect } from '@playwright/test';
import type { Books } from '../../../demo/venue-server/state';
import type { PaymentMethod } from '../../../src/core/api/payment';
import type { Checkout } from '../checkout';
import { buttonIn, SplitBill } from '../otherPayments';
import type { BadNetwork } from './badNetwork';
import type { Dice } from './dice';
import { type BUTTONS, glance, type Sight } from './glance';

/**
 * The tip is not part of the amount: 1000 and 150 mean that the guest hands over 1150.
 */
export interface Takings {
  method: PaymentMethod;
  amountCents: number;
  tipCents: number;
}

// Long enough for the terminal to free a payment by its own reading.
const A_GOOD_WHILE_MS = 18_000;

/**
 * In the form the input fields take: 1250 becomes "12.50", and 5 becomes "0.05".
 */
const typed = (cents: number) => (cents / 100).toFixed(2);

/**
 * Knows nothing but the screen. Each way to pay answers what it took from the guest: that is what the terminal asked
 * for and then called done, and nothing when the terminal called it failed and let go of it.
 */
export class Cashier {
  readonly checkout: Checkout;
  private readonly split: SplitBill;
  readonly network: BadNetwork;
  private readonly dice: Dice;

  constructor(checkout: Checkout, network: BadNetwork, dice: Dice) {
    this.checkout = checkout;
    // Gets no texts, so it finds the split screen by its German words.
    this.split = new SplitBill(checkout.page);
    this.network = network;
    this.dice = dice;
  }

  /**
   * Sends again after each settled attempt until no lines are left, since an attempt may fail. It
   * needs a table: at the counter the expectation fails.
   */
  async sendToKitchen(): Promise<void> {
    while ((await this.waitFor('the end of a step')).hasLines) {
      await expect(this.checkout.title).not.toHaveText(this.checkout.texts.counter);
      await this.checkout.page.getByTestId('kasse-table-actions').click();
      // A reading may find meanwhile that the lines have arrived.
      await this.checkout.page.getByTestId('kasse-action-fireToKitchen').dispatchEvent('click');
      await this.checkout.page.keyboard.press('Escape');
    }
  }

  /** Until the checkout is ready for the next guest, with nothing owed to the kitchen. */
  async finishSale(): Promise<void> {
    await this.waitFor('the end of the sale', (sight) => sight.isBillEmpty && !sight.dialog);
    // One resend may not be enough, so it goes on until there is nothing left to press.
    while ((await this.press('resend')).wasPressed) await this.waitFor('the resend');
  }

  /**
   * With 2400 open, a part of 1000 and a tip of 150 are typed as "10.00" and "1.50", and the
   * dialog must then ask for 1150. An amount that covers everything is not typed at all.
   */
  async payInDialog(openCents: number): Promise<Takings[]> {
    const { dice } = this;
    const tile = dice.pick(['cash', 'card']);
    const amountCents = dice.chance(0.3) ? dice.between(1, openCents) : openCents;
    const tipCents = dice.chance(0.4) ? dice.between(1, 300) : 0;
    const { payment, texts } = this.checkout;
    await this.pressWhenPossible('checkout');
    await buttonIn(payment, texts.method.cash).click();
    if (amountCents < openCents) await payment.getByLabel(texts.partialInput).fill(typed(amountCents));
    if (tipCents > 0) await payment.getByLabel(texts.tipInput).fill(typed(tipCents));
    await buttonIn(payment, tile === 'cash' ? texts.exact : texts.method.card).click();

    const takings: Takings = { method: tile === 'cash' ? 'CASH' : 'EXTERNAL_TERMINAL', amountCents, tipCents };
    return this.confirm(takings, { ifLocked: false });
  }

  async payByVoucher(openCents: number, books: Books): Promise<Takings[]> {
    // The number of vouchers so far makes the code: with two in the books it is RUN-2.
    const voucher = { code: `RUN-${books.vouchers.length}`, isValid: true, balanceCents: this.dice.between(100, 3000) };
    // A voucher pays no more than is open and no more than it holds: 3000 against a bill of 1850
    // takes 1850, while 500 takes 500.
    const takings: Takings = { method: 'VOUCHER', amountCents: Math.min(voucher.balanceCents, openCents), tipCents: 0 };
    books.vouchers.push(voucher);
    await this.pressWhenPossible('checkout');
    await buttonIn(this.checkout.payment, this.checkout.texts.method.voucher).first().click();
    await this.press('voucher');
    if ((await this.waitFor('the voucher dialog')).dialog !== 'voucher') return this.giveUp();

    await this.checkout.page.locator('.voucher-code').fill(voucher.code);
    // Checking the code may fail too, so it is pressed again until a balance shows.
    while (!(await this.waitFor('the balance')).hasBalance) await this.press('voucherAction');
    await this.press('voucherAction');
    // As long as the voucher dialog is still there, the redemption has not gone through.
    while ((await this.waitFor('the redemption')).dialog === 'voucher') {
      if (await this.repeatsOnTheSpot('voucherAction')) continue;
      await this.checkout.page.keyboard.press('Escape');
      return this.repeatInPaymentDialog(takings);
    }
    await this.closePayment();
    return [takings];
  }

  /** One to three shares, one free amount, or one item. */
  async paySplit(openCents: number): Promise<Takings[]> {
    const { split, dice } = this;
    await this.pressWhenPossible('split');
    const opened = await this.waitFor('the split screen', (sight) => !sight.isSplitLoading);
    if (opened.dialog !== 'split') return [];

    const taken: Takings[] = [];
    // If the screen opened with a failure, no tab is touched and only one charge is tried.
    const tab = opened.hasFailure ? undefined : dice.pick(['splitTabEven', 'splitTabFree', 'splitTabItems']);
    if (tab) await split.open(tab);
    if (tab === 'splitTabEven') await buttonIn(split.dialog, '+').click();
    if (tab === 'splitTabFree') await split.dialog.getByRole('textbox').fill(typed(dice.between(1, openCents)));
    if (tab === 'splitTabItems') await this.press('item');

    const button = tab === 'splitTabEven' ? 'share' : 'charge';
    for (let left = tab === 'splitTabEven' ? dice.between(1, 3) : 1; left > 0; left--) {
      const { wasPressed, pressedCents } = await this.press(button);
      if (!wasPressed) break;
      // The amount is what the pressed button said, not a sum worked out here.
      const takings: Takings = { method: 'CASH', amountCents: pressedCents, tipCents: 0 };
      while ((await this.waitFor('a part')).hasFailure) {
        if (await this.repeatsOnTheSpot(button)) continue;
        const { isLocked } = await this.press('closeSplit');
        // Parts already paid count in either case. Only a payment that is still locked is carried
        // on in the payment dialog; otherwise the failed part is dropped.
        return isLocked ? [...taken, ...(await this.repeatInPaymentDialog(takings))] : taken;
      }
      taken.push(takings);
    }
    await this.press('closeSplit');
    return taken;
  }

  /**
   * Calls itself, directly or by way of a reopened dialog, until the payment is done or the button
   * can no longer be pressed, which counts as nothing taken.
   */
  private async confirm(takings: Takings, { ifLocked }: { ifLocked: boolean }): Promise<Takings[]> {
    const { wasPressed, askedCents } = await this.press('confirm', ifLocked);
    if (!wasPressed) return this.giveUp();
    // Checked at each attempt, so a repeat must ask for the same sum as the first.
    expect(askedCents, 'what the cashier is told to collect').toBe(takings.amountCents + takings.tipCents);

    const outcome = await this.waitFor('the payment');
    // A payment that is only queued counts as taken, just like one with a receipt.
    if (outcome.dialog === 'receipt' || outcome.message?.startsWith(this.checkout.texts.queuedPaid)) {
      await this.closePayment();
      return [takings];
    }
    if (this.dice.chance(0.3)) await this.network.letPass(A_GOOD_WHILE_MS);
    if (this.dice.chance(0.7)) return this.confirm(takings, { ifLocked: true });
    await this.closePayment();
    return this.repeatInPaymentDialog(takings);
  }

  /**
   * True only if the button was really pressed again; the caller then has to wait for the new
   * outcome. The dice come first, so a "no" leaves the button alone.
   */
  private async repeatsOnTheSpot(button: keyof typeof BUTTONS): Promise<boolean> {
    if (this.dice.chance(0.3)) await this.network.letPass(A_GOOD_WHILE_MS);
    return this.dice.chance(0.7) && (await this.press(button, true)).wasPressed;
  }

  private async repeatInPaymentDialog(takings: Takings): Promise<Takings[]> {
    await this.pressWhenPossible('checkout');
    return this.confirm(takings, { ifLocked: true });
  }

  private async giveUp(): Promise<Takings[]> {
    await this.closePayment();
    return [];
  }

  /**
   * Does nothing when the dialog has already gone.
   */
  private async closePayment(): Promise<void> {
    const { dialog } = await this.waitFor('the payment dialog');
    // Done stands where Confirm stood.
    if (dialog) await this.press(dialog === 'receipt' ? 'confirm' : 'cancel');
  }

  private press = (button: keyof typeof BUTTONS, ifLocked = false) => glance(this.checkout.page, { button, ifLocked });

  /**
   * `press` tries once and does not wait; this one tries again as the page's clock moves on, and
   * throws when the network's patience ends.
   */
  private pressWhenPossible = (button: keyof typeof BUTTONS) =>
    this.network.until(`the button "${button}"`, async () => (await this.press(button)).wasPressed);

  /** Until the terminal has done what it is doing, and the check holds. */
  private waitFor(what: string, check = (_sight: Sight) => true): Promise<Sight> {
    return this.network.until(what, async () => {
      const sight = await glance(this.checkout.page);
      // While the terminal is busy the answer is undefined, which makes `until` move the clock on
      // and look again.
      return !sight.isBusy && check(sight) ? sight : undefined;
    });
  }
}
