import AxeBuilder from '@axe-core/playwright';
import { expect, type Page } from '@playwright/test';

const THEMES = ['dark', 'light', 'dawn'];
const WCAG_21_AA = ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa'];
const ABOVE_THE_PAGE = '.dialog-backdrop, [data-osk-root]';

type Violations = Awaited<ReturnType<AxeBuilder['analyze']>>['violations'];

/** The first run leaves it in the page. */
declare const axe: { run(scope: string, options: object): Promise<{ violations: Violations }> };

/** Fails on whatever axe finds in the open dialogs, or else on the page: every rule once, the contrast in each theme. */
export async function expectAccessible(page: Page, what = 'the page'): Promise<void> {
  const ownTheme = (await page.locator('html').getAttribute('data-theme')) ?? '';
  const scope = (await page.locator('.dialog-backdrop').count()) > 0 ? ABOVE_THE_PAGE : 'html';
  const findings: string[] = [];
  function note(theme: string, violations: Violations) {
    for (const { id, nodes } of violations) {
      findings.push(...nodes.map(({ html, failureSummary }) => `${theme}, ${id}: ${html}\n${failureSummary}`));
    }
  }

  await page.evaluate(showTheme, ownTheme);
  const everyRule = new AxeBuilder({ page })
    .setLegacyMode()
    .include(scope)
    // That rule is experimental, and so not among those of the tags.
    .options({ rules: { 'label-content-name-mismatch': { enabled: true } }, resultTypes: ['violations'] })
    .withTags(WCAG_21_AA);
  note(ownTheme, (await everyRule.analyze()).violations);

  for (const theme of THEMES.filter((other) => other !== ownTheme)) {
    await page.evaluate(showTheme, theme);
    note(theme, await page.evaluate(findWeakContrast, scope));
  }
  await page.evaluate(showTheme, ownTheme);
  expect.soft(findings, `${what} is accessible`).toEqual([]);
}

const findWeakContrast = async (scope: string) =>
  (await axe.run(scope, { runOnly: ['color-contrast'], resultTypes: ['violations'] })).violations;

/** Colours on their way from one theme to the next belong to neither. */
function showTheme(theme: string): void {
  document.documentElement.dataset.theme = theme;
  for (const animation of document.getAnimations()) {
    if (animation.effect?.getTiming().iterations !== Number.POSITIVE_INFINITY) animation.finish();
  }
}
