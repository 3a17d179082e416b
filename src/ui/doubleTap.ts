// The second half of a double tap lands on whatever the first has put under the finger, and was not meant for it.

const isSecondTap = ({ detail }: { detail: number }) => detail > 1;

/** For a button that can appear there. */
export const onFirstTap = (action: () => void) => (event: { detail: number }) => {
  if (!isSecondTap(event)) action();
};

/** For a button that gives way to others which take every tap, as the products do. */
export function dropSecondTap(): void {
  function drop(event: MouseEvent) {
    if (!isSecondTap(event)) return;
    event.preventDefault();
    event.stopPropagation();
  }
  window.addEventListener('click', drop, { capture: true, once: true });
}
