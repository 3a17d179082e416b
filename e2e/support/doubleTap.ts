import type { Page } from '@playwright/test';

/** The enrolment's choosers and the daily notes take no tap in their first half second. */
export const outwaitDoubleTap = (page: Page) => page.waitForTimeout(500);
