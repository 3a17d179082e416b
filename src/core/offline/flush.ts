/** A first-in-first-out queue of requests that wait for the server. */
interface ReplayQueue<Entry extends { id: string }, Args extends unknown[]> {
  /** The oldest entry, read afresh: entries may arrive while a request is under way. */
  first(): Entry | undefined | Promise<Entry | undefined>;
  /** Also gets the arguments of the call that started the flush. */
  send(entry: Entry, ...args: Args): Promise<unknown>;
  remove(entry: Entry): void;
  /** Whether this failure is final. After any other the entry stays first and the flush ends. */
  shouldDrop(failure: unknown, entry: Entry): boolean;
}

/**
 * The flush of a queue: sends its entries in order, answers how many the server took, and never fails. Calls made
 * while it runs share it. `inTurn` can put off its start.
 */
export function createFlush<Entry extends { id: string }, Args extends unknown[] = []>(
  queue: ReplayQueue<Entry, Args>,
  inTurn = (replay: () => Promise<void>) => replay(),
): (...args: Args) => Promise<number> {
  let running: Promise<number> | undefined;
  let deliveredCount = 0;

  async function replay(args: Args): Promise<void> {
    // Storage that refuses the removal would have the same entry sent without end.
    const sentIds = new Set<string>();
    for (let entry = await queue.first(); entry && !sentIds.has(entry.id); entry = await queue.first()) {
      sentIds.add(entry.id);
      try {
        await queue.send(entry, ...args);
        deliveredCount++;
      } catch (failure) {
        if (!queue.shouldDrop(failure, entry)) return;
      }
      queue.remove(entry);
    }
  }

  return (...args) => {
    running ??= inTurn(() => replay(args))
      .catch((fault) => console.error('[outbox] A flush broke off.', fault))
      .then(() => deliveredCount)
      .finally(() => {
        running = undefined;
        deliveredCount = 0;
      });
    return running;
  };
}
