import { useEffect, useMemo } from 'react';
import { useTranslator } from '../../../core/i18n/translator';
import { isConsumptionType } from '../../../core/money/tax';
import { useModuleStore } from '../../../core/navigation/moduleStore';
import { load, untilLoaded } from '../../../core/polling';
import { useSessionStore } from '../../../core/session/sessionStore';
import { useLineStore } from '../sale/lines/lineStore';
import { readVenueSettings, type VenueSettings } from '../sale/receipt/venueSettings';
import { currentOrderId, forgetCounterType, getSale, setSale } from '../sale/steps/saleStore';
import type { Till } from '../sale/steps/step';
import { MENU_RETRY_MS } from './useMenu';

function applyVenueSettings(venueSettings: VenueSettings): VenueSettings {
  setSale({ venueSettings });
  const type = venueSettings.settings.defaultConsumptionType;
  if (isConsumptionType(type)) useLineStore.getState().setVenueType(type);
  return venueSettings;
}

export function useTill(screen: Pick<Till, 'token' | 'venueId' | 'withApproval' | 'refreshTables'>): Till {
  const { token, venueId, withApproval, refreshTables } = screen;
  const t = useTranslator();
  const staffId = useSessionStore((session) => session.user?.id);

  useEffect(() => {
    const { lines } = useLineStore.getState();
    // The bill of a table that is about to be opened is not that of the counter.
    const hasOrder = useModuleStore.getState().handoff === null && currentOrderId() !== null;
    const isBillEmpty = lines.length === 0 && !hasOrder;
    if (isBillEmpty) forgetCounterType();
  }, []);

  useEffect(
    () =>
      untilLoaded(MENU_RETRY_MS, (onError) =>
        load({ read: () => readVenueSettings(token, venueId), onValue: applyVenueSettings, onError }),
      ),
    [token, venueId],
  );

  return useMemo(
    () => ({
      token,
      venueId,
      staffId,
      t,
      withApproval,
      refreshTables,
      // A receipt is printed without the settings too.
      venueSettings: async () =>
        getSale().venueSettings ?? readVenueSettings(token, venueId).then(applyVenueSettings, () => null),
    }),
    [token, venueId, staffId, t, withApproval, refreshTables],
  );
}
