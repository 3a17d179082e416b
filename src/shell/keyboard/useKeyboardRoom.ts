import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { OskField } from './fieldEditing';
import { scrollToCentre } from './useOskTarget';

const HEIGHT_PROPERTY = '--osk-height';

/**
 * Tells the page how much room the keyboard takes, so that dialogs and forms keep above it. Answers the ref for the
 * keyboard's panel.
 */
export function useKeyboardRoom(target: OskField | undefined) {
  const [panel, setPanel] = useState<HTMLElement | null>(null);
  // Not state: every tap anywhere would draw the keyboard twice.
  const isPressed = useRef(false);

  // The press on a button hides the keyboard. Were the room given back at once, the button would move away from under
  // the finger and miss its click: so nothing moves until the press and the click that follows it are over.
  const update = useEffectEvent((shownPanel: HTMLElement | null = panel, field: OskField | undefined = target) => {
    if (isPressed.current) return;
    if (setHeight(shownPanel ? `${shownPanel.offsetHeight}px` : '') && field) scrollToCentre(field);
  });

  useEffect(() => {
    const timer = setTimeout(() => update(panel, target));
    return () => clearTimeout(timer);
  }, [panel, target]);

  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    const types = ['pointerdown', 'pointerup', 'pointercancel', 'resize'];
    const listener = ({ type }: Event) => {
      if (type !== 'resize') isPressed.current = type === 'pointerdown';
      clearTimeout(timer);
      timer = setTimeout(() => update());
    };
    for (const type of types) window.addEventListener(type, listener, true);
    return () => {
      for (const type of types) window.removeEventListener(type, listener, true);
      clearTimeout(timer);
      setHeight('');
    };
  }, []);

  return setPanel;
}

/** Answers whether the height has changed. */
function setHeight(height: string): boolean {
  const { style } = document.documentElement;
  if (style.getPropertyValue(HEIGHT_PROPERTY) === height) return false;
  style.setProperty(HEIGHT_PROPERTY, height);
  return true;
}
