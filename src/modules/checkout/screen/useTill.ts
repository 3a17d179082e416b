import { useEffect, useMemo } from 'react';
import { useTranslator } from '../../../core/i18n/translator';
import { isConsumptionType } from '../../../core/money/tax';
import { load } from '../../../core/polling';
import { useSessionStore } from '../../../core/session/sessionStore';
import { useLineStore } from '../sale/lines/lineStore';
import { loadVenueSettings, type VenueSettings } from '../sale/receipt/venueSettings';
import { getSale, setSale } from '../sale/steps/saleStore';
import type { Till } from '../sale/steps/step';

function applyVenueSettings(venueSettings: VenueSettings | null): VenueSettings | null {
  if (!venueSettings) return null;
  setSale({ venueSettings });
  const type = venueSettings.settings.defaultConsumptionType;
  if (isConsumptionType(type)) useLineStore.getState().setConsumptionType(type);
  return venueSettings;
}

export function useTill(screen: Pick<Till, 'token' | 'venueId' | 'withApproval' | 'refreshTables'>): Till {
  const { token, venueId, withApproval, refreshTables } = screen;
  const t = useTranslator();
  const staffId = useSessionStore((session) => session.user?.id);

  useEffect(
    () => load({ read: () => loadVenueSettings(token, venueId), onValue: applyVenueSettings }),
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
      venueSettings: async () => getSale().venueSettings ?? applyVenueSettings(await loadVenueSettings(token, venueId)),
    }),
    [token, venueId, staffId, t, withApproval, refreshTables],
  );
}
