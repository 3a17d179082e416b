import { expect, type Locator, type Page } from '@playwright/test';
import { STAFF, VENUES } from '../../demo/venue-server/seed/world';
import type { RunningVenue } from '../../demo/venue-server/startVenue';
import type { Locale } from '../../src/core/i18n/locales';
import type { Theme } from '../../src/core/preferences/appearance';
import { type Texts, textsOf } from './texts';

const MANIFEST_URL = 'https://download.suite.example/pos-version.json';

export interface OpenOptions {
  /** Default: true, the page opens on the PIN login. */
  enrolled?: boolean;
  /** Default: the restaurant. */
  venueId?: string;
  locale?: Locale;
  theme?: Theme;
  /** Set before the page's scripts run, at every load. They win over `__API_URL` and `__PAY_URL`. */
  globals?: Record<string, unknown>;
  /** Further entries of the local storage. Like all of it written once, so that a reload finds what the page left. */
  storage?: Record<string, string>;
  path?: string;
}

export function storageFor({ enrolled = true, venueId = VENUES.restaurant.id, locale, theme, storage }: OpenOptions) {
  const { organization, modules } = Object.values(VENUES).find(({ id }) => id === venueId) ?? VENUES.restaurant;
  return {
    ...(enrolled && {
      'velmora-pos-state': JSON.stringify({ state: { organization, venueId, modules, pendingOrders: [] }, version: 1 }),
      'pos.venueId': venueId,
      'pos.orgName': organization.name,
    }),
    ...(locale && { 'pos-terminal-locale': locale }),
    ...(theme && { 'pos-terminal-theme': theme }),
    ...storage,
  };
}

/** One device in the venue. */
export class Terminal {
  readonly page: Page;
  readonly venue: RunningVenue;

  constructor(page: Page, venue: RunningVenue) {
    this.page = page;
    this.venue = venue;
  }

  get suite() {
    return this.page.locator('.suite-app');
  }

  async open(options: OpenOptions = {}): Promise<void> {
    const { page, venue } = this;
    await page.route(MANIFEST_URL, async (route) => {
      const response = await route.fetch({ url: `${venue.url}/pos-version.json` }).catch(() => undefined);
      await (response ? route.fulfill({ response }) : route.abort());
    });
    await page.addInitScript((globals) => Object.assign(window, globals), {
      __API_URL: venue.url,
      __PAY_URL: venue.payUrl,
      ...options.globals,
    });
    const seeding = await page.addInitScript((entries) => {
      if (location.protocol === 'about:') return;
      for (const [key, value] of Object.entries(entries)) localStorage.setItem(key, value);
    }, storageFor(options));
    await page.goto(options.path ?? '/');
    await seeding.dispose();
  }

  /** The catalogue of the language that the page shows. */
  async texts(): Promise<Texts> {
    return textsOf((await this.page.locator('html').getAttribute('lang')) as Locale);
  }

  /** Types a PIN into the login, in a mixed venue after choosing the area, without waiting for the outcome. */
  async enterPin(pin: string, area: 'areaRestaurant' | 'areaHotel' = 'areaRestaurant'): Promise<void> {
    const { termPinLogin, posPinPad } = await this.texts();
    const areaButton = this.page.getByRole('group', { name: termPinLogin.chooseArea }).getByText(termPinLogin[area]);
    const sendButton = this.page.getByRole('button', { name: posPinPad.submitAriaLabel });
    await expect(areaButton.or(sendButton)).toBeVisible();
    if (await areaButton.isVisible()) await areaButton.click();
    await expect(sendButton).toBeVisible();
    await this.page.keyboard.type(pin);
  }

  /** From the PIN login into the suite. */
  async signIn(staff: { pin: string } = STAFF.waiter): Promise<void> {
    await this.enterPin(staff.pin);
    await expect(this.suite).toBeVisible();
  }

  async openSettings(): Promise<Locator> {
    const { suite, settings } = await this.texts();
    const modulesMenu = this.page.getByTestId('suite-modules-menu');
    if (await modulesMenu.isVisible()) await modulesMenu.click();
    await this.page.locator('#suite-rail').getByRole('button', { name: suite.settings }).click();
    return this.page.getByRole('dialog', { name: settings.title });
  }

  /** Through the settings, back to the PIN login. */
  async signOut(): Promise<void> {
    const { settings } = await this.texts();
    const dialog = await this.openSettings();
    await dialog.getByRole('button', { name: settings.logout, exact: true }).click();
    await expect(this.suite).toBeHidden();
  }
}
