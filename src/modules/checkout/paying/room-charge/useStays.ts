import { useEffect, useState } from 'react';
import { apiClient } from '../../../../core/api/client';
import type { CheckedInReservation } from '../../../../core/api/guests';
import { load } from '../../../../core/polling';
import { describeFailure } from '../describeFailure';
import { listStays } from './stays';

export interface StayList {
  /** Absent while loading. */
  stays?: CheckedInReservation[];
  error?: string;
}

export function useStays(token: string, venueId: string): StayList {
  const [list, setList] = useState<StayList>({});
  useEffect(() => {
    setList({});
    return load({
      read: () => apiClient.hotel.listCheckedIn(token, venueId),
      onValue: (reservations) => setList({ stays: listStays(reservations) }),
      onError: (failure) => setList({ stays: [], error: describeFailure(failure) }),
    });
  }, [token, venueId]);
  return list;
}
