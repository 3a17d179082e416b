import type { Page } from '@playwright/test';

/** Enrolment's choosers, daily notes and a changed list of queued sales take no tap in their first half second. */
export const outwaitDoubleTap = (page: Page) => page.waitForTimeout(500);
