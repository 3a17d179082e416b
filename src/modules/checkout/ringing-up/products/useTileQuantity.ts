import { useCallback, useSyncExternalStore } from 'react';
import { useLineStore } from '../../sale/lines/lineStore';
import { plainQuantityOf } from '../../sale/lines/lineTotals';

/** By product id. With a selector for each tile, every tap would have hundreds of them count the cart again. */
const tileListeners = new Map<string, () => void>();

useLineStore.subscribe(({ lines }, previous) => {
  for (const { productId } of [...lines, ...previous.lines]) tileListeners.get(productId)?.();
});

/** The count on the one tile that a product has. */
export function useTileQuantity(productId: string): number {
  const subscribe = useCallback(
    (listener: () => void) => {
      tileListeners.set(productId, listener);
      return () => tileListeners.delete(productId);
    },
    [productId],
  );
  return useSyncExternalStore(subscribe, () => plainQuantityOf(useLineStore.getState(), productId));
}
