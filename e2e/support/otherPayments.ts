import { expect, type Locator, type Page } from '@playwright/test';
import { formatMoney } from '../../src/core/money/cents';
import type { Checkout } from './checkout';
import { type Texts, textsOf } from './texts';

export const buttonIn = (place: Locator, name: string) => place.getByRole('button', { name, exact: true });

/** The split screen, in the words of the waiter. */
export class SplitBill {
  readonly page: Page;
  readonly texts: Texts;
  readonly dialog: Locator;

  constructor(page: Page, texts = textsOf('de')) {
    this.page = page;
    this.texts = texts;
    this.dialog = page.getByRole('dialog', { name: texts.termPayment.splitScreenTitle });
  }

  async open(tab: 'splitTabItems' | 'splitTabEven' | 'splitTabFree'): Promise<void> {
    if (await this.dialog.isHidden()) await buttonIn(this.page.locator('body'), this.texts.suite.kasse.split).click();
    await buttonIn(this.dialog, this.texts.termPayment[tab]).click();
  }

  async select(...products: { name: string }[]): Promise<void> {
    for (const { name } of products) await this.dialog.getByRole('button', { name }).click();
  }

  /** Among equal shares, that of the first unpaid one. */
  chargeButton = (euros: number) =>
    buttonIn(this.dialog, this.texts.termPayment.splitItemsPaySelected.replace('{amount}', formatMoney(euros))).first();

  expectOpen = (euros: number) =>
    expect(this.dialog).toContainText(`${this.texts.termPayment.splitLabelOpen}: ${formatMoney(euros)}`);

  close = () => buttonIn(this.dialog.locator('footer'), this.texts.termPayment.cancel).click();
}

/** From the payment dialog, on "Gutschein", to the voucher dialog with the answer for a code. */
export async function enterVoucher(checkout: Checkout, code: string, texts = textsOf('de')) {
  const words = texts.posOrderPayVoucherPayDialog;
  const dialog = checkout.page.getByRole('dialog', { name: words.dialogAriaLabel });
  const codeField = dialog.getByLabel(words.codeLabel);
  // The tile before it may bear the same word.
  await buttonIn(checkout.payment, texts.staylumeReservations.paymentMethods.VOUCHER).last().click();
  await expect(codeField).toBeFocused();
  await codeField.fill(code);
  await buttonIn(dialog, words.validate).click();
  return { dialog, codeField, redeemButton: buttonIn(dialog, words.redeem) };
}

/** From the checkout to the voucher dialog with a checked code. */
export async function checkVoucher(checkout: Checkout, code: string, texts = textsOf('de')) {
  await checkout.preparePayment('voucher');
  const voucher = await enterVoucher(checkout, code, texts);
  await expect(voucher.dialog).toContainText(texts.posOrderPayVoucherPayDialog.balanceLabel);
  return voucher;
}
