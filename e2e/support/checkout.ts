import { expect, type Locator, type Page } from '@playwright/test';
import { STAFF } from '../../demo/venue-server/seed/world';
import { formatMoney } from '../../src/core/money/cents';
import type { ActionId } from '../../src/service/action-menu/ActionMenu';
import { Floor } from './floor';
import type { OpenOptions, Terminal } from './terminal';
import { type Texts, textsOf } from './texts';

type Method = keyof Texts['suite']['kasse']['method'];

/** Opens the terminal and signs in: the suite starts in the checkout. */
export async function openCheckout(
  terminal: Terminal,
  { staff, ...options }: OpenOptions & { staff?: { pin: string } } = {},
): Promise<Checkout> {
  await terminal.open(options);
  await terminal.signIn(staff);
  const checkout = new Checkout(terminal.page, textsOf(options.locale ?? 'de'));
  await expect(checkout.grid.getByRole('button').first()).toBeVisible();
  return checkout;
}

/** The checkout in the words of its staff. */
export class Checkout {
  readonly page: Page;
  /** `suite.kasse` of the terminal's language. */
  readonly texts: Texts['suite']['kasse'];
  readonly grid: Locator;
  readonly panel: Locator;
  /** The table's name, or the counter's. */
  readonly title: Locator;
  readonly lines: Locator;
  readonly bookedItems: Locator;
  readonly payment: Locator;
  readonly receipt: Locator;
  readonly confirmButton: Locator;
  readonly resendButton: Locator;
  /** Under the grid or in the dialog. */
  readonly message: Locator;
  readonly #floor: Floor;

  constructor(page: Page, texts: Texts = textsOf('de')) {
    this.page = page;
    this.texts = texts.suite.kasse;
    this.grid = page.getByTestId('kasse-grid');
    this.panel = page.getByTestId('kasse-order-panel');
    this.title = page.locator('.kasse-title h1');
    this.lines = page.getByTestId(/^kasse-line-/);
    this.bookedItems = page.getByTestId(/^kasse-booked-/);
    this.payment = page.getByRole('dialog', { name: this.texts.payTitle, exact: true });
    this.receipt = page.getByRole('dialog', { name: this.texts.receiptTitle, exact: true });
    this.confirmButton = this.payment.getByRole('button', { name: this.texts.confirm, exact: true });
    this.resendButton = page.getByRole('button', { name: this.texts.fireRetry });
    this.message = page.getByRole('alert');
    this.#floor = new Floor(page, texts);
  }

  tile = (product: { id: string }) => this.page.getByTestId(`kasse-product-${product.id}`);

  /** Without a table, the counter's. */
  tab = (table?: { id: string }) => this.page.getByTestId(`kasse-tab-${table?.id ?? 'counter'}`);

  async tap(...products: { id: string }[]): Promise<void> {
    for (const product of products) await this.tile(product).click();
  }

  /** The venue eats in, unless one says otherwise. */
  takeAway = () => this.page.getByTestId('kasse-consumption-takeaway').filter({ visible: true }).click();

  /** To a table with an open order, once its items are there. */
  async goToTable(table: { id: string }): Promise<void> {
    await this.tab(table).click();
    await expect(this.bookedItems.first()).toBeVisible();
  }

  /** By way of the tables module, which is the only one to a free table. */
  async handOver(table: { id: string }): Promise<void> {
    await this.#floor.enter();
    await this.#floor.show(table);
    await this.#floor.table(table).click();
    await expect(this.grid.getByRole('button').first()).toBeVisible();
  }

  async action(id: ActionId): Promise<void> {
    await this.page.getByTestId('kasse-table-actions').click();
    await this.page.getByTestId(`kasse-action-${id}`).click();
  }

  async expectDue(euros: number): Promise<void> {
    await expect(this.panel.locator('.order-due .money').last()).toHaveText(formatMoney(euros));
  }

  /** Fills in the payment dialog, short of confirming. Cash is given exactly. */
  async preparePayment(method: Method = 'cash', { part, tip }: { part?: string; tip?: string } = {}): Promise<void> {
    const { payment, texts } = this;
    const choose = (tile: Method) => payment.getByRole('button', { name: texts.method[tile], exact: true }).click();
    await this.page.getByTestId(/^kasse-(bon-)?checkout$/).click();
    if (part || tip) await choose('cash');
    if (part) await payment.getByLabel(texts.partialInput).fill(part);
    if (tip) await payment.getByLabel(texts.tipInput).fill(tip);
    await choose(method);
    if (method === 'cash') await payment.getByRole('button', { name: texts.exact, exact: true }).click();
  }

  /** Up to Confirm; what follows is the test's to see. */
  async startPayment(...choices: Parameters<Checkout['preparePayment']>): Promise<void> {
    await this.preparePayment(...choices);
    await this.confirmButton.click();
  }

  /** Through the receipt view and back to the checkout. */
  async pay(...choices: Parameters<Checkout['preparePayment']>): Promise<void> {
    await this.startPayment(...choices);
    await this.closeReceipt();
  }

  /** Opens the payment dialog on a payment in doubt and confirms it. */
  async repeatPayment(): Promise<void> {
    await this.page.getByTestId(/^kasse-(bon-)?checkout$/).click();
    await this.confirmButton.click();
  }

  /** In German, with the manager's PIN. */
  async grantPercent(percent: string): Promise<void> {
    const { termDiscount } = textsOf('de');
    const dialog = this.page.getByRole('dialog', { name: termDiscount.title }).first();
    await this.action('discount');
    await dialog.getByRole('button', { name: termDiscount.typePercent, exact: true }).click();
    await dialog.getByLabel(termDiscount.percentLabel).fill(percent);
    await dialog.getByRole('button', { name: termDiscount.apply, exact: true }).click();
    await this.page.keyboard.type(STAFF.manager.pin);
  }

  closeReceipt = () => this.receipt.getByRole('button', { name: this.texts.done, exact: true }).click();

  cancelPayment = () => this.payment.getByRole('button', { name: this.texts.cancel, exact: true }).click();
}
