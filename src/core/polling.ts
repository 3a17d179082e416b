// Reading from the server on behalf of a screen. Each function returns its own stop, so that an effect can
// return it: the reading then restarts when an input changes, and answers to the old input are dropped.

interface Reading<T> {
  read: () => Promise<T>;
  onValue: (value: T) => void;
  /** Without it a failure is silent and the screen keeps what it has. */
  onError?: (error: unknown) => void;
}

/** Reads once. */
export function load<T>({ read, onValue, onError }: Reading<T>): () => void {
  let stopped = false;
  read()
    .then(
      (value) => stopped || onValue(value),
      (error) => stopped || onError?.(error),
    )
    // Not a failed read but a fault of ours, which no screen may pass off as the server's.
    .catch((fault) => console.error('[polling] An answer could not be handled.', fault));
  return () => {
    stopped = true;
  };
}

/** Reads, waits `everyMs` from the end of that read, and reads again: reads never overlap. */
export function poll<T>({
  read,
  everyMs,
  retryMs = everyMs,
  firstAfterMs,
  ...handlers
}: Reading<T> & Timing): () => void {
  let stopped = false;
  let stopRead: (() => void) | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function tick() {
    let waitMs = retryMs;
    const noteSuccess = (value: T) => {
      waitMs = everyMs;
      return value;
    };
    const scheduleNext = () => {
      if (!stopped) timer = setTimeout(tick, waitMs);
    };
    stopRead = load({ ...handlers, read: () => read().then(noteSuccess).finally(scheduleNext) });
  }

  if (firstAfterMs) timer = setTimeout(tick, firstAfterMs);
  else tick();

  return () => {
    stopped = true;
    stopRead?.();
    clearTimeout(timer);
  };
}

/** Starts a load anew `afterMs` after each of its failures, until one has succeeded. */
export function untilLoaded(afterMs: number, start: (onError: () => void) => () => void): () => void {
  let stop: () => void;
  function attempt() {
    stop = start(() => {
      const timer = setTimeout(attempt, afterMs);
      stop = () => clearTimeout(timer);
    });
  }
  attempt();
  return () => stop();
}

interface Timing {
  everyMs: number;
  /** After a failure. */
  retryMs?: number;
  firstAfterMs?: number;
}

/** Keeps the identity of plain data that did not change, so that nothing is redrawn for it. */
export const keepIfSame = <T>(current: T, next: T): T =>
  JSON.stringify(current) === JSON.stringify(next) ? current : next;

export const wait = (ms: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, ms));
