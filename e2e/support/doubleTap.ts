import type { Locator, Page } from '@playwright/test';

/** The enrolment's choosers and a following daily note take no tap in their first half second. */
export const outwaitDoubleTap = (page: Page) => page.waitForTimeout(500);

/** The second half of a double tap, as it lands on what has come under the finger. */
export async function secondTapOn(target: Locator): Promise<void> {
  await target.hover();
  await target.page().mouse.down({ clickCount: 2 });
  await target.page().mouse.up({ clickCount: 2 });
}
