/*
 * Polls the day's reservations and keeps those that can still be seated, for as long as both token
 * and venue are known.
 */
import { useEffect, useState } from 'react';
import type { Reservation } from '../../../core/api/guests';
import { keepIfSame } from '../../../core/polling';
import { pollReservations } from './pollReservations';
import { isSeatable } from './reservations';

/**
 * One shared empty list: setting it again is no change for React, whereas a new [] would cause a
 * redraw.
 */
const NONE: readonly Reservation[] = [];

/** The guests who are still expected today. A new `revision` reads them at once. */
export function useTodayReservations(token?: string, venueId?: string, revision = 0): readonly Reservation[] {
  const [expected, setExpected] = useState(NONE);

  useEffect(() => {
    // Drops the guests of an earlier venue and starts no poll.
    if (!token || !venueId) return setExpected(NONE);
    return pollReservations(token, venueId, (list) =>
      setExpected((shown) => keepIfSame(shown, list.filter(isSeatable))),
    );
  }, [token, venueId, revision]);

  return expected;
}
