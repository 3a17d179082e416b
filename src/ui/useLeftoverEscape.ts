import { useEffect, useEffectEvent } from 'react';

/** For what is no dialog but closes like one: takes Escape wherever it is pressed, unless somebody else has. */
export function useLeftoverEscape(onEscape: () => void): void {
  const handleEscape = useEffectEvent(onEscape);

  useEffect(() => {
    function take(event: KeyboardEvent) {
      if (event.key !== 'Escape' || event.defaultPrevented) return;
      event.preventDefault();
      handleEscape();
    }
    // Listeners hear in the order of their arrival, and a dialog opened later must still come first.
    function queueLast() {
      window.removeEventListener('keydown', take);
      window.addEventListener('keydown', take);
    }
    window.addEventListener('keydown', queueLast, true);
    return () => {
      window.removeEventListener('keydown', queueLast, true);
      window.removeEventListener('keydown', take);
    };
  }, []);
}
