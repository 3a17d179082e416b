/*
 * Loads the stations and categories of a venue and carries out changes to them. Each change goes
 * through `change`, which sends it, reads the lists again and then tells the parent through
 * `onChanged`. The lists on screen therefore come from the server and are not patched locally.
 */
import { useCallback, useEffect, useState } from 'react';
import { apiClient } from '../../../core/api/client';
import { isRefusal } from '../../../core/api/errors';
import type { KdsStation, NewStation, StationCategory, StationChanges } from '../../../core/api/kitchen';
import { describeFailure } from '../../../core/i18n/describeFailure';
import { useTranslator } from '../../../core/i18n/translator';
import { useOneAtATime } from '../../../ui/useOneAtATime';
import { requireList } from '../requireList';

export function useStationAdmin(token: string, venueId: string, onChanged: () => void) {
  const t = useTranslator();
  const { kdsStations } = apiClient;
  const [stations, setStations] = useState<KdsStation[]>([]);
  const [categories, setCategories] = useState<StationCategory[]>([]);
  const [isLoading, setIsLoading] = useState(true);
  const [errorText, setErrorText] = useState<string>();
  const { busy, run } = useOneAtATime();

  // Both lists are awaited before either is set, so a failure of one leaves the old pair in place.
  // Errors go to the caller.
  const readLists = useCallback(async () => {
    const [stations, categories] = await Promise.all([
      kdsStations.list(token, venueId, true).then(requireList),
      kdsStations.categories(token, venueId).then(requireList),
    ]);
    setStations(stations);
    setCategories(categories);
  }, [token, venueId]);

  const loadLists = useCallback(async () => {
    try {
      await readLists();
      setErrorText(undefined);
    } catch (failure) {
      setErrorText(describeFailure(failure, t));
    }
    // Never set back to true: a re-read after a change keeps the lists and the half-filled form on
    // screen.
    setIsLoading(false);
  }, [readLists, t]);

  useEffect(() => void loadLists(), [loadLists]);

  // Failures end here as `errorText`, so callers need no catch of their own.
  const change = (send: () => Promise<unknown>) =>
    run(async () => {
      try {
        await send();
      } catch (failure) {
        setErrorText(describeFailure(failure, t));
        // A refusal means that nothing was changed, so there is nothing to read again or to
        // report.
        if (isRefusal(failure)) return;
        // Without an answer, the change may have been made all the same.
        await readLists().catch(() => {});
        // The lists were read with `readLists`, because `loadLists` would clear the error on
        // success.
        return onChanged();
      }
      setErrorText(undefined);
      await loadLists();
      onChanged();
    });

  return {
    stations,
    categories,
    isLoading,
    errorText,
    busy,
    // `onCreated` runs as soon as the server accepts, before the lists are read again; after a
    // failure it does not run.
    create: (station: Omit<NewStation, 'venueId'>, onCreated: () => void) =>
      change(() => kdsStations.create(token, { venueId, ...station }).then(onCreated)),
    update: (station: KdsStation, changes: StationChanges) =>
      change(() => kdsStations.update(token, station.id, changes)),
    route: (category: StationCategory, stationId: string | null) =>
      change(() => kdsStations.assignCategory(token, category.id, stationId)),
  };
}

export type StationAdmin = ReturnType<typeof useStationAdmin>;
