import { useEffect, useRef } from 'react';

/** For work that can outlast its dialog: asks whether the dialog is still there to show the outcome. */
export function useIsOpen(): () => boolean {
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);
  return () => isOpen.current;
}
