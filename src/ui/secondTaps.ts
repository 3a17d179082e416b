// Many people tap twice, out of habit. By then the first tap has often put something else under the finger.

/** Nobody means two taps so close together, but where they count or type; a cook in a hurry needs 300. */
const SECOND_TAP_MS = 250;
/** Two taps of a finger on one spot lie this far apart at most. The smallest buttons are wider. */
const SPOT_PX = 30;

interface Tap {
  at: number;
  x: number;
  y: number;
  /** The tile, stepper or keypad, each marked `data-rapid-taps`, on which every tap is meant. */
  rapidArea: Element | null;
}

let press: Tap | undefined;
let lastTap: Tap | undefined;

const tapOf = ({ timeStamp, clientX, clientY, target }: PointerEvent): Tap => ({
  at: timeStamp,
  x: clientX,
  y: clientY,
  rapidArea: target instanceof Element ? target.closest('[data-rapid-taps]') : null,
});

function isSecondTap({ at, x, y, rapidArea }: Tap): boolean {
  if (!lastTap || at - lastTap.at >= SECOND_TAP_MS) return false;
  const isOnSameSpot = Math.hypot(x - lastTap.x, y - lastTap.y) <= SPOT_PX;
  return isOnSameSpot && (!rapidArea || rapidArea !== lastTap.rapidArea);
}

/** For what acts as the finger lands: all else hears of no second tap. */
export const isSecondPress = (event: PointerEvent): boolean => isSecondTap(tapOf(event));

function dropSecondClick(event: PointerEvent): void {
  // Clicks without a press come from keys, and from labels, which pass theirs on to the field.
  if (!press) return;
  const tap = { ...press, at: event.timeStamp };
  press = undefined;
  // Touch screens do not number every tap of a series.
  const isRepeat = event.detail > 1 || event.pointerType === 'touch';
  if (isRepeat && isSecondTap(tap)) {
    event.preventDefault();
    event.stopImmediatePropagation();
  } else {
    lastTap = tap;
  }
}

/** Once for the whole page, and at its window: before anything can act on the click. */
export function ignoreSecondTaps(): void {
  window.addEventListener('pointerdown', (event) => (press = tapOf(event)), true);
  window.addEventListener('click', dropSecondClick, true);
}
