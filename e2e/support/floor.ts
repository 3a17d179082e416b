import { expect, type Locator, type Page } from '@playwright/test';
import { seedFloorPlans } from '../../demo/venue-server/seed/floorPlans';
import type { TableActionId } from '../../src/modules/tables/screen/tableActions';
import { chooseModule } from './rail';
import type { OpenOptions, Terminal } from './terminal';
import { type Texts, textsOf } from './texts';

/** Opens the terminal, signs in and goes to the tables. */
export async function openFloor(
  terminal: Terminal,
  { staff, ...options }: OpenOptions & { staff?: { pin: string } } = {},
): Promise<Floor> {
  await terminal.open(options);
  await terminal.signIn(staff);
  const floor = new Floor(terminal.page, textsOf(options.locale ?? 'de'));
  await floor.enter();
  return floor;
}

/** The tables module in the words of its staff. */
export class Floor {
  readonly page: Page;
  /** `suite.tische` of the terminal's language. */
  readonly texts: Texts['suite']['tische'];
  readonly screen: Locator;
  /** Of the tables that are shown, in their order. */
  readonly names: Locator;
  readonly legend: Locator;
  readonly hints: Locator;
  readonly panel: Locator;
  readonly details: Locator;

  constructor(page: Page, texts: Texts = textsOf('de')) {
    this.page = page;
    this.texts = texts.suite.tische;
    this.screen = page.locator('.tables');
    this.names = page.locator(':is(.table-card, .plan-node) .table-name bdi');
    this.legend = page.locator('.legend-chip');
    this.hints = page.locator('.tables-hints > p');
    this.panel = page.getByRole('complementary', { name: this.texts.reservations.title });
    this.details = page.getByRole('dialog', { name: this.texts.details.title });
  }

  /** Through the rail, from whichever module. */
  async enter(): Promise<void> {
    await chooseModule(this.page, 'tische');
    await expect(this.screen).toBeVisible();
  }

  /** A button of the toolbar. */
  tool = (name: string) => this.page.locator('.tables-tools').getByRole('button', { name, exact: true });

  area = (name: string) => this.page.locator('.area-bar').getByRole('button', { name });

  /** The card or the node, whichever view is shown. */
  tile = (table: { id: string }) => this.page.getByTestId(new RegExp(`^(table-card|plan-node)-${table.id}$`));

  /** The button that opens it. */
  table = (table: { id: string }) => this.tile(table).getByRole('button').first();

  /** On whichever plan it stands, and whoever serves it. */
  async show(table: { id: string }): Promise<void> {
    const plan = seedFloorPlans().find(({ tables }) => tables.some(({ id }) => id === table.id));
    await this.tool(this.texts.filterAll).click();
    if (plan) await this.area(plan.name).click();
    await expect(this.tile(table)).toBeVisible();
  }

  openMenu = (table: { id: string }) => this.tile(table).locator('.table-more').click();

  async action(table: { id: string }, id: TableActionId): Promise<void> {
    await this.openMenu(table);
    await this.page.getByTestId(`kasse-action-${id}`).click();
  }
}
