import type { Page } from '@playwright/test';

/** The whole local storage, with the session record unpacked. */
export async function storageOf(page: Page): Promise<Record<string, unknown>> {
  const { 'velmora-pos-state': session, ...others } = await page.evaluate(() =>
    Object.fromEntries(Object.entries(localStorage)),
  );
  return session ? { ...others, 'velmora-pos-state': JSON.parse(session) } : others;
}
