import { expect, type Page } from '@playwright/test';
import { SUPPORTED_LOCALES } from '../../src/core/i18n/locales';

export const LANGUAGES = SUPPORTED_LOCALES;

export const PHONE = { width: 390, height: 844 };

export const SMALL_PHONE = { width: 360, height: 640 };

/**
 * Fails, naming the texts, when a text or a control reaches past the side of the window, is clipped by a box around it
 * or spills out of its button. It looks at the topmost dialog when one is open, else at the page. Lists may scroll
 * down and strips (`overflow-y: hidden` or no scrollbar) sideways; `ignore` selects what is shortened on purpose.
 */
export async function expectNothingCutOff(page: Page, { ignore }: { ignore?: string } = {}): Promise<void> {
  await page.evaluate(() => document.fonts.ready);
  // Polled, because a drawer or a sheet may still be sliding in.
  await expect.poll(() => page.evaluate(findCutOff, ignore), { message: 'Nothing is cut off' }).toEqual([]);
}

/** Runs in the page, and so cannot use anything from outside itself. */
export function findCutOff(ignore?: string): string[] {
  const TOLERANCE_PX = 1.5;
  const CONTROLS = 'button, input, select, textarea';

  const spillsSideways = (inner: DOMRect, outer: { left: number; right: number }) =>
    inner.left < outer.left - TOLERANCE_PX || inner.right > outer.right + TOLERANCE_PX;

  // A font's box is higher than its line: only a text whose middle is outside has lost a line.
  const spillsDown = ({ top, height }: DOMRect, outer: { top: number; bottom: number }) =>
    top + height / 2 < outer.top || top + height / 2 > outer.bottom;

  function faultOf(box: DOMRect, around: Element | null): string | undefined {
    let scrollsDown = false;
    for (let element = around; element && element !== document.body; element = element.parentElement) {
      const { overflowX, overflowY, scrollbarWidth, position } = getComputedStyle(element);
      const outer = element.getBoundingClientRect();
      const isButton = element.matches('button');
      const isStrip = /auto|scroll/.test(overflowX) && (overflowY === 'hidden' || scrollbarWidth === 'none');
      if (isStrip) return undefined;

      if ((isButton || overflowX !== 'visible') && spillsSideways(box, outer)) return 'is too wide for its box';
      scrollsDown ||= /auto|scroll/.test(overflowY);
      if ((isButton || overflowY !== 'visible') && !scrollsDown && spillsDown(box, outer)) return 'is out of its box';
      if (position === 'fixed') {
        if (!scrollsDown && spillsDown(box, { top: 0, bottom: innerHeight })) return 'is out of the window';
        break;
      }
    }
    return spillsSideways(box, { left: 0, right: innerWidth }) ? 'is out of the window' : undefined;
  }

  const isChecked = (element: Element) =>
    element.checkVisibility({ visibilityProperty: true, opacityProperty: true }) &&
    !element.closest(['.visually-hidden', 'svg', ...(ignore ? [ignore] : [])].join());

  const layer = (element: Element) => Number(getComputedStyle(element).zIndex) || 0;
  const dialogs = [...document.querySelectorAll('.dialog-backdrop')].sort((a, b) => layer(a) - layer(b));
  const faults = new Set<string>();

  for (const element of [...(dialogs.at(-1) ?? document.body).querySelectorAll('*')].filter(isChecked)) {
    if (element.matches(CONTROLS)) {
      const fault = faultOf(element.getBoundingClientRect(), element.parentElement);
      if (fault) faults.add(`<${element.localName}> "${element.ariaLabel ?? element.textContent}" ${fault}`);
    }
    for (const node of element.childNodes) {
      if (node.nodeType !== Node.TEXT_NODE || !node.textContent?.trim()) continue;
      const range = document.createRange();
      range.selectNode(node);
      const fault = [...range.getClientRects()].map((line) => faultOf(line, element)).find(Boolean);
      if (fault) faults.add(`"${node.textContent}" ${fault}`);
    }
  }
  return [...faults];
}
