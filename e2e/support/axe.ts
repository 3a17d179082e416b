import AxeBuilder from '@axe-core/playwright';
import { expect, type Page } from '@playwright/test';

const THEMES = ['dark', 'light', 'dawn'];
const WCAG_21_AA = ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa'];

/** Fails on whatever axe finds on the page as it stands: every rule once, and the contrast in each theme. */
export async function expectAccessible(page: Page, what = 'the page'): Promise<void> {
  const axe = () => new AxeBuilder({ page }).setLegacyMode();
  const everyRule = () =>
    axe()
      // Experimental, and so not among the tags' rules.
      .options({ rules: { 'label-content-name-mismatch': { enabled: true } } })
      .withTags(WCAG_21_AA);

  const ownTheme = (await page.locator('html').getAttribute('data-theme')) ?? '';
  const findings: string[] = [];
  // The page's own theme comes last, so that it is left as it was.
  for (const theme of [...THEMES.filter((other) => other !== ownTheme), ownTheme]) {
    await page.evaluate(showTheme, theme);
    const { violations } = await (theme === ownTheme ? everyRule() : axe().withRules('color-contrast')).analyze();
    for (const { id, nodes } of violations) {
      findings.push(...nodes.map(({ html, failureSummary }) => `${theme}, ${id}: ${html}\n${failureSummary}`));
    }
  }
  expect.soft(findings, `${what} is accessible`).toEqual([]);
}

/** Colours on their way from one theme to the next belong to neither. */
function showTheme(theme: string): void {
  document.documentElement.dataset.theme = theme;
  for (const animation of document.getAnimations()) {
    if (animation.effect?.getTiming().iterations !== Number.POSITIVE_INFINITY) animation.finish();
  }
}
