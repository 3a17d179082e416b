import { expect, type Locator, type Page } from '@playwright/test';
import { STAFF } from '../../demo/venue-server/seed/world';
import type { Order } from '../../demo/venue-server/state';

/** A waiter's own PIN: well-formed, but no manager's. */
export const WRONG_PIN = STAFF.waiter.pin;

export const pinPad = (page: Page): Locator => page.getByRole('dialog').filter({ has: page.getByLabel('PIN-Eingabe') });

/** Taps the PIN into the manager's pad, which closes with the last digit. */
export async function approve(page: Page, pin: string = STAFF.manager.pin): Promise<void> {
  for (const digit of pin) await pinPad(page).getByRole('button', { name: digit }).click();
  await expect(pinPad(page)).toBeHidden();
}

export const tapButton = (within: Locator, name: string): Promise<void> =>
  within.getByRole('button', { name, exact: true }).click();

/** Ticks the items and orders whose labels hold these texts. */
export async function tick(dialog: Locator, ...texts: string[]): Promise<void> {
  for (const text of texts) await dialog.getByLabel(text).check();
}

export const tapBeside = (page: Page): Promise<void> => page.mouse.click(4, 4);

export const productsOn = (order: Order): string[] =>
  order.items.filter(({ status }) => status !== 'CANCELLED').map(({ productId }) => productId);

export const statuses = (order?: Order) => order?.items.map(({ status }) => status);

/** Lets the terminal's time pass, a poll at a time, until the check holds. */
export const afterSomePolls = (page: Page, check: () => Promise<void> | void) =>
  expect(async () => {
    await page.clock.fastForward(6000);
    await check();
  }).toPass({ intervals: [200] });
