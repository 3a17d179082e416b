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
