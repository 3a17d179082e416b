import type { Page } from '@playwright/test';
import type { SuiteModuleId } from '../../src/core/navigation/moduleStore';

/** In the rail, which on a narrow window is a drawer. */
export async function chooseModule(page: Page, id: SuiteModuleId): Promise<void> {
  const modulesMenu = page.getByTestId('suite-modules-menu');
  if (await modulesMenu.isVisible()) await modulesMenu.click();
  await page.locator(`#suite-rail [data-module="${id}"]`).click();
}
