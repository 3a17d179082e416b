import { useEffect, useState } from 'react';
import type { OskField } from './fieldEditing';
import { scrollToCentre } from './useOskTarget';

const HEIGHT_PROPERTY = '--osk-height';

/**
 * Tells the page how much room the keyboard takes, so that dialogs and forms keep above it. Answers the ref for the
 * keyboard's panel.
 */
export function useKeyboardRoom(target: OskField | undefined) {
  const [panel, setPanel] = useState<HTMLElement | null>(null);
  const isPressed = useIsPointerPressed();

  // The press on a button hides the keyboard. Were the room given back at once, the button would move away from under
  // the finger and miss its click: so nothing moves until the press and the click that follows it are over.
  useEffect(() => {
    if (isPressed) return;
    const timer = setTimeout(update);
    window.addEventListener('resize', update);
    return () => {
      clearTimeout(timer);
      window.removeEventListener('resize', update);
    };

    function update() {
      if (setHeight(panel ? `${panel.offsetHeight}px` : '') && target) scrollToCentre(target);
    }
  }, [panel, target, isPressed]);

  useEffect(() => () => void setHeight(''), []);

  return setPanel;
}

/** Answers whether the height has changed. */
function setHeight(height: string): boolean {
  const { style } = document.documentElement;
  if (style.getPropertyValue(HEIGHT_PROPERTY) === height) return false;
  style.setProperty(HEIGHT_PROPERTY, height);
  return true;
}

function useIsPointerPressed(): boolean {
  const [isPressed, setIsPressed] = useState(false);

  useEffect(() => {
    const types = ['pointerdown', 'pointerup', 'pointercancel'];
    const listener = ({ type }: Event) => setIsPressed(type === 'pointerdown');
    for (const type of types) window.addEventListener(type, listener, true);
    return () => {
      for (const type of types) window.removeEventListener(type, listener, true);
    };
  }, []);

  return isPressed;
}
