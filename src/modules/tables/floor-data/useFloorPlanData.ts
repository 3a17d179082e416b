/*
 * Gives the floor screen its live data for one venue and one picked area. Areas and staff are each
 * asked for until they have loaded once, while the plan and the reservations are polled for as
 * long as the screen is open. The picked area ties them together: once the list of areas sets it,
 * polling starts afresh for that area, and readings are folded into a single floor state.
 */
import { useEffect, useEffectEvent, useReducer, useState } from 'react';
import type { StaffMember } from '../../../core/api/auth';
import { apiClient } from '../../../core/api/client';
import type { FloorPlanArea } from '../../../core/api/tables';
import { describeFailure } from '../../../core/i18n/describeFailure';
import { useTranslator } from '../../../core/i18n/translator';
import { load, untilLoaded } from '../../../core/polling';
import { loadStaffList } from '../../../service/staff/staffList';
import { checked, isAreaList } from '../answers';
import { afterReading, afterRestart, EMPTY_FLOOR, type FloorState } from './floorState';
import { FLOOR_PLAN_POLL_MS, pollFloor } from './pollFloor';

export interface FloorPlanData extends FloorState {
  areas: readonly FloorPlanArea[];
  activeAreaId: string | null;
  setActiveAreaId(id: string): void;
  staff: readonly StaffMember[];
  /** Empties the floor and reads it at once. */
  refresh(): void;
}

export function useFloorPlanData(token?: string, venueId?: string, operatorStaffId?: string): FloorPlanData {
  const t = useTranslator();
  const [floor, setFloor] = useState(EMPTY_FLOOR);
  const [areas, setAreas] = useState<readonly FloorPlanArea[]>([]);
  const [activeAreaId, setActiveAreaId] = useState<string | null>(null);
  const [staff, setStaff] = useState<readonly StaffMember[]>([]);
  // The count itself is not shown; as a dependency of the polling effect it forces a restart.
  const [refreshCount, refresh] = useReducer((count: number) => count + 1, 0);
  const isDefaultArea = areas.some(({ id, isDefault }) => isDefault && id === activeAreaId);

  useEffect(() => {
    if (!token || !venueId) return;
    return untilLoaded(FLOOR_PLAN_POLL_MS, (onError) =>
      load({
        read: () => checked(apiClient.tables.floorPlans(token, venueId), isAreaList),
        onValue(list) {
          setAreas(list);
          // A choice already made survives a list that arrives late. Otherwise the default area is
          // taken, then the first, and null for an empty list.
          setActiveAreaId((picked) => picked ?? (list.find(({ isDefault }) => isDefault) ?? list[0])?.id ?? null);
        },
        onError,
      }),
    );
  }, [token, venueId]);

  useEffect(() => {
    if (!venueId) return;
    return untilLoaded(FLOOR_PLAN_POLL_MS, (onError) =>
      loadStaffList(venueId, (list) => setStaff(list.staff), onError),
    );
  }, [venueId]);

  // As an effect event it uses the current translator without being a dependency, so a change of
  // language does not restart the polling.
  const describe = useEffectEvent((failure: unknown) => describeFailure(failure, t));
  useEffect(() => {
    // Runs before the check below, so a floor without token or venue is emptied too.
    setFloor(afterRestart);
    if (!token || !venueId) return;
    return pollFloor({ token, venueId, areaId: activeAreaId, isDefaultArea, operatorStaffId, describe }, (reading) =>
      setFloor((shown) => afterReading(shown, reading)),
    );
  }, [token, venueId, activeAreaId, isDefaultArea, operatorStaffId, refreshCount]);

  return { ...floor, areas, activeAreaId, setActiveAreaId, staff, refresh };
}
