import { expect, type Locator, type Page } from '@playwright/test';
import { STAFF } from '../../demo/venue-server/seed/world';
import { chooseModule } from './rail';
import type { OpenOptions, Terminal } from './terminal';
import { type Texts, textsOf } from './texts';

/** Opens the terminal, signs the cook in and goes to the board. */
export async function openKitchen(
  terminal: Terminal,
  { staff = STAFF.cook, ...options }: OpenOptions & { staff?: { pin: string } } = {},
): Promise<KitchenDisplay> {
  await terminal.open(options);
  await terminal.signIn(staff);
  const kitchen = new KitchenDisplay(terminal.page, textsOf(options.locale ?? 'de'));
  await kitchen.enter();
  await kitchen.expectLive();
  return kitchen;
}

/** The kitchen display in the words of its cooks. */
export class KitchenDisplay {
  readonly page: Page;
  readonly texts: Texts['kitchen'];
  readonly tickets: Locator;
  /** The offline hint and the count of waiting actions. */
  readonly notices: Locator;

  constructor(page: Page, texts: Texts = textsOf('de')) {
    this.page = page;
    this.texts = texts.kitchen;
    this.tickets = page.getByRole('article');
    this.notices = page.locator('.kds-notices');
  }

  ticket = ({ orderNumber }: { orderNumber: number }) => this.tickets.filter({ hasText: `#${orderNumber} ` });

  lane = (title: string) => this.page.getByRole('region', { name: title, exact: true }).getByRole('article');

  /** By its whole name, anywhere on the page or within a ticket, a group or a dialog. */
  press = (name: string, within: Locator | Page = this.page) =>
    within.getByRole('button', { name, exact: true }).click();

  setState = (dish: { name: string }, label: string) =>
    this.press(label, this.page.getByRole('group', { name: this.texts.itemStates.replace('{name}', dish.name) }));

  async enter(): Promise<void> {
    await chooseModule(this.page, 'kds');
    await expect(this.page.locator('.kds')).toBeVisible();
  }

  /** The channel is up, nothing waits, and the first answer is there. */
  async expectLive(): Promise<void> {
    await expect(this.notices).toHaveText('', { timeout: 20_000 });
    await expect(this.page.getByText(this.texts.loading)).toBeHidden();
  }
}
