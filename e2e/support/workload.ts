/*
 * Measures what a page costs: which tiles, lines and tickets React rendered, and how much memory
 * stays in use. The first function runs inside the page and collects names in `window.rendered`, a
 * set that nothing here empties; the second asks the browser from outside, through a CDP session.
 */
import type { CDPSession } from '@playwright/test';

interface Fiber {
  type: unknown;
  flags: number;
  memoizedProps: { product?: { id: string }; line?: { productId: string }; order?: { orderNumber: string } } | null;
  child: Fiber | null;
  sibling: Fiber | null;
  alternate: Fiber | null;
}

/** Runs in the page. React tells its developer tools of each commit; the tiles, lines and tickets it drew are noted. */
export function watchRenders(): void {
  const PERFORMED_WORK = 1;
  const rendered = new Set<string>();

  function visit(fiber: Fiber | null): void {
    for (; fiber; fiber = fiber.sibling) {
      const { product, line, order } = fiber.memoizedProps ?? {};
      if (fiber.flags & PERFORMED_WORK && product) rendered.add(`tile ${product.id}`);
      if (fiber.flags & PERFORMED_WORK && line) rendered.add(`line ${line.productId}`);
      if (fiber.flags & PERFORMED_WORK && order) rendered.add(`ticket ${order.orderNumber}`);
      // React keeps the child pointer of a subtree it skipped, and the flags in there date from an
      // earlier commit, so going down would count old work again.
      if (fiber.child !== fiber.alternate?.child) visit(fiber.child);
    }
  }

  // Has to be in place before React loads, because React looks for the hook at that moment.
  Object.assign(window, {
    rendered,
    __REACT_DEVTOOLS_GLOBAL_HOOK__: {
      supportsFiber: true,
      inject: () => 1,
      onCommitFiberRoot: (_: number, root: { current: Fiber }) => visit(root.current),
    },
  });
}

export async function measureMemory(session: CDPSession) {
  // What the first collection finalises is freed by the second.
  await session.send('HeapProfiler.collectGarbage');
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  const { nodes, jsEventListeners } = await session.send('Memory.getDOMCounters');
  return { heapKb: Math.round(usedSize / 1024), nodes, listeners: jsEventListeners };
}
