import { type CDPSession, expect, type Locator, type Page } from '@playwright/test';
import { wait } from '../../src/core/polling';

const MOVE_STEPS = 6;

/** Its middle. */
export async function spotOf(target: Locator) {
  const box = await target.boundingBox();
  if (!box) throw new Error('There is nothing to press');
  return { x: box.x + box.width / 2, y: box.y + box.height / 2 };
}

/** A finger on the glass. The browser itself makes taps, scrolling and clicks of it, as on a device. */
export class Finger {
  readonly #session: CDPSession;
  #point = { x: 0, y: 0 };
  /** The page's clock for this finger; without it, the time of the touch itself. */
  #seconds: number | undefined;

  private constructor(session: CDPSession) {
    this.#session = session;
  }

  static on = async (page: Page) => new Finger(await page.context().newCDPSession(page));

  async tap(target: Locator): Promise<void> {
    await target.tap({ trial: true });
    await this.tapAbove(target);
  }

  /** On whatever covers it. */
  async tapAbove(target: Locator): Promise<void> {
    this.#seconds = Date.now() / 1000;
    await this.#aimAt(target);
    await this.#send('touchStart');
    await this.lift();
  }

  /** On the same spot, where `target` lies by now. For the page so much later, however long the test has waited. */
  async tapAgain(target: Locator, afterMs: number, spot = this.#point): Promise<void> {
    this.#point = spot;
    const isUnderFinger = () =>
      target.evaluate((element, { x, y }) => element.contains(document.elementFromPoint(x, y)), this.#point);
    await expect.poll(isUnderFinger).toBe(true);
    this.#seconds = (this.#seconds ?? 0) + afterMs / 1000;
    await this.#send('touchStart');
    await this.lift();
  }

  /** On a page so busy that it meets both taps at once. */
  async tapTwiceOnBusyPage(target: Locator, gapMs: number): Promise<void> {
    await target.tap({ trial: true });
    await this.#aimAt(target);
    this.#seconds = undefined;
    await target.page().evaluate((busyMs) => {
      const keepBusy = () => {
        const end = performance.now() + busyMs;
        while (performance.now() < end);
      };
      setTimeout(keepBusy);
    }, 4 * gapMs);
    const touches = [this.#send('touchStart'), this.lift()];
    await wait(gapMs);
    await Promise.all([...touches, this.#send('touchStart'), this.lift()]);
  }

  async press(target: Locator): Promise<void> {
    await target.tap({ trial: true });
    await this.#aimAt(target);
    await this.#send('touchStart');
  }

  async #aimAt(target: Locator): Promise<void> {
    this.#point = await spotOf(target);
  }

  async move({ dx = 0, dy = 0 }): Promise<void> {
    const { x, y } = this.#point;
    for (let step = 1; step <= MOVE_STEPS; step++) {
      this.#point = { x: x + (dx * step) / MOVE_STEPS, y: y + (dy * step) / MOVE_STEPS };
      await this.#send('touchMove');
    }
  }

  lift = () => this.#send('touchEnd');

  async drag(target: Locator, by: { dx?: number; dy?: number }): Promise<void> {
    await this.press(target);
    await this.move(by);
    await this.lift();
  }

  async #send(type: 'touchStart' | 'touchMove' | 'touchEnd'): Promise<void> {
    await this.#session.send('Input.dispatchTouchEvent', {
      type,
      timestamp: this.#seconds,
      touchPoints: type === 'touchEnd' ? [] : [this.#point],
    });
  }
}
