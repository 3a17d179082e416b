import { useEffect } from 'react';

/** Answers whether it consumed the back action. */
type BackHandler = () => boolean;

let current: BackHandler | undefined;

/** The last registration wins. The function returned removes only its own handler. */
export function setBackHandler(handler: BackHandler): () => void {
  current = handler;
  return () => {
    if (current === handler) current = undefined;
  };
}

export function runBackHandler(): boolean {
  try {
    return Boolean(current?.());
  } catch {
    return false;
  }
}

/** The back action does just this, while there is anything to do. */
export function useWayBack(goBack: (() => void) | undefined): void {
  useEffect(() => {
    if (!goBack) return;
    return setBackHandler(() => {
      goBack();
      return true;
    });
  }, [goBack]);
}
