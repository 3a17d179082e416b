import { useEffect, useState } from 'react';
import { setBackHandler } from '../../../core/navigation/backHandler';
import { leaveTable } from '../sale/steps/changePlace';
import { closeDialog, closePayment, getSale, isBusy } from '../sale/steps/saleStore';

const NARROW_WINDOW_PX = 640;

/** Whether the order panel is shown; and the back action, whose last steps depend on that. */
export function usePanel(isAskingForPin: boolean) {
  const [panelShown, setPanelShown] = useState(() => window.innerWidth > NARROW_WINDOW_PX);

  useEffect(
    () =>
      setBackHandler(() => {
        const sale = getSale();
        if (isBusy(sale) || sale.isDialogBusy || isAskingForPin) return true;
        if (sale.dialog) closeDialog();
        else if (sale.isPaymentOpen) closePayment();
        else if (!panelShown) setPanelShown(true);
        else if (sale.place.kind !== 'counter') leaveTable();
        else return false;
        return true;
      }),
    [panelShown, isAskingForPin],
  );

  return [panelShown, setPanelShown] as const;
}
