import type { MouseEvent } from 'react';

/** For a button that can come under the finger between the two halves of a double tap, which was not meant for it. */
export const onFirstTap = (action: () => void) => (event: MouseEvent) => {
  if (event.detail < 2) action();
};
