import { isDialogOpen } from '../../../ui/dialogStack';
import { isDigitKey, useWindowKeys } from '../../../ui/useWindowKeys';
import { useLineStore } from '../sale/lines/lineStore';

/** Digits are the quantity of the next product; Enter gives it to the selected line instead. */
export function useQuantityKeys(): void {
  useWindowKeys((event) => {
    if (isDialogOpen()) return;
    const store = useLineStore.getState();
    if (isDigitKey(event)) store.pushDigit(event.key);
    else if (event.key === 'Escape') store.clearBuffer();
    else if (event.key === 'Enter' && store.qtyBuffer) {
      event.preventDefault();
      store.setActiveQty(Number(store.qtyBuffer));
    }
  });
}
