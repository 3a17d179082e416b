/*
 * Loads the checked-in stays of a venue and reports them as loading, loaded or failed. A change of
 * token or venue empties the list and starts over.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { apiClient } from '../../../../core/api/client';
import type { CheckedInReservation } from '../../../../core/api/guests';
import { describeFailureWithCode } from '../../../../core/i18n/describeFailure';
import { useTranslator } from '../../../../core/i18n/translator';
import { load } from '../../../../core/polling';
import { listStays } from './stays';

export interface StayList {
  /** Absent while loading. */
  stays?: CheckedInReservation[];
  error?: string;
}

export function useStays(token: string, venueId: string): StayList {
  const t = useTranslator();
  const [list, setList] = useState<StayList>({});
  // An effect event sees the current translator without making it a dependency, so a new
  // translator does not reload the list.
  const showFailure = useEffectEvent((failure: unknown) =>
    setList({ stays: [], error: describeFailureWithCode(failure, t) }),
  );
  useEffect(() => {
    setList({});
    return load({
      // Sorting inside the read lets a malformed answer end in onError as well.
      read: async () => listStays(await apiClient.hotel.listCheckedIn(token, venueId)),
      onValue: (stays) => setList({ stays }),
      onError: showFailure,
    });
  }, [token, venueId]);
  return list;
}
