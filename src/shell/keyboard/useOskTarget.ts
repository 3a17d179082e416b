import { useEffect, useEffectEvent, useState } from 'react';
import { isOskTarget, type OskField } from './fieldEditing';

const SCROLL_DELAY_MS = 60;

export const scrollToCentre = (field: OskField): void => field.scrollIntoView({ block: 'center', behavior: 'smooth' });

/** The field that gets the keys. It stays the target until another element takes the focus or it is released. */
export function useOskTarget(isEnabled: boolean, onFieldFocus: () => void) {
  const [target, setTarget] = useState<OskField>();

  const followFocus = useEffectEvent(({ target: focused }: FocusEvent) => {
    if (focused instanceof Element && focused.closest('[data-osk-root]')) return;
    if (!isOskTarget(focused)) return setTarget(undefined);
    setTarget(focused);
    onFieldFocus();
    // By then the keyboard is up and the screen has made room for it.
    setTimeout(() => scrollToCentre(focused), SCROLL_DELAY_MS);
  });

  useEffect(() => {
    if (!isEnabled) return setTarget(undefined);
    const listener = (event: FocusEvent) => followFocus(event);
    document.addEventListener('focusin', listener);
    return () => document.removeEventListener('focusin', listener);
  }, [isEnabled]);

  function release() {
    target?.blur();
    setTarget(undefined);
  }

  return { target, release };
}
