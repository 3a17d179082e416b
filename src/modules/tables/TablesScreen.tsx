import { useCallback, useLayoutEffect, useRef, useState } from 'react';
import { useTranslator } from '../../core/i18n/translator';
import { useSessionStore } from '../../core/session/sessionStore';
import { useManagerPinGate } from '../../service/manager-pin/useManagerPinGate';
import { Segment } from '../../ui/Segment';
import { isFloorKnown } from './floor-data/floorState';
import { useFloorPlanData } from './floor-data/useFloorPlanData';
import { AreaBar } from './floor-view/AreaBar';
import { ListView, PlanView } from './floor-view/FloorViews';
import { Legend } from './floor-view/Legend';
import type { TableViewEntry } from './floor-view/shownTables';
import { PlaceKeeper } from './PlaceKeeper';
import { ReservationCard } from './reservations/ReservationCard';
import { ReservationsPanel } from './reservations/ReservationsPanel';
import { useTodayReservations } from './reservations/useTodayReservations';
import { FloorHints } from './screen/FloorHints';
import { TableDialogs } from './screen/TableDialogs';
import { openTableInCheckout } from './screen/tableActions';
import { useShownTables } from './screen/useShownTables';
import { useTableDialogs } from './screen/useTableDialogs';
import './TablesScreen.css';

/** The module `tische`: the floor at a glance, and the way to each table's order. */
export function TablesScreen() {
  const t = useTranslator();
  const token = useSessionStore((session) => session.accessToken);
  const venueId = useSessionStore((session) => session.venueId);
  const staffId = useSessionStore((session) => session.user?.id ?? session.lastOperator?.id);
  const role = useSessionStore((session) => session.role ?? session.lastOperator?.role);

  const [view, setView] = useState<'plan' | 'list'>('list');
  const [reservationChanges, setReservationChanges] = useState(0);
  const floor = useFloorPlanData(token, venueId, staffId);
  const reservations = useTodayReservations(token, venueId, reservationChanges);
  const { entries, filter, setFilter } = useShownTables(floor, staffId, role);
  const gate = useManagerPinGate();
  const dialogs = useTableDialogs(token, Boolean(gate.element));

  const { areas, activeAreaId } = floor;
  const { isPanelOpen, setIsPanelOpen } = dialogs;
  const areaName = areas.length > 1 ? areas.find(({ id }) => id === activeAreaId)?.name : undefined;
  const tiles = { entries, onOpen: useOpenTable(entries), onActions: dialogs.setSheetTableId };
  const openPanel = useCallback(() => setIsPanelOpen(true), [setIsPanelOpen]);

  return (
    <div className="tables">
      <AreaBar areas={areas} activeAreaId={activeAreaId} onPick={floor.setActiveAreaId} />
      <div className="tables-tools">
        <Legend states={isFloorKnown(floor) ? entries.map(({ state }) => state.ampel) : null} />
        <Segment
          label={t('suite.tische.filterLabel')}
          choices={['mine', 'all']}
          labelOf={(choice) => t(choice === 'mine' ? 'suite.tische.filterMine' : 'suite.tische.filterAll')}
          chosen={filter}
          onChoose={setFilter}
        />
        <Segment
          label={t('suite.tische.viewLabel')}
          choices={['plan', 'list']}
          labelOf={(choice) => t(choice === 'plan' ? 'suite.tische.viewPlan' : 'suite.tische.viewList')}
          chosen={view}
          onChoose={setView}
        />
        <button type="button" className="btn" aria-pressed={isPanelOpen} onClick={() => setIsPanelOpen(!isPanelOpen)}>
          {t('suite.tische.reservations.title')}
        </button>
      </div>

      <div className="tables-body">
        <div className="tables-floor">
          <FloorHints floor={floor} isBare={entries.length === 0} orderError={dialogs.orderError} />
          <PlaceKeeper key={`${view} ${activeAreaId}`} className={`tables-${view}`} loading={floor.loading}>
            {view === 'plan' && entries.length > 0 && <PlanView {...tiles} planSize={floor.planSize} />}
            {view === 'list' && entries.length + reservations.length > 0 && (
              <ListView {...tiles} areaName={areaName}>
                {reservations.map((reservation) => (
                  <ReservationCard key={reservation.id} reservation={reservation} onOpen={openPanel} />
                ))}
              </ListView>
            )}
          </PlaceKeeper>
        </div>
        {isPanelOpen && token && venueId && (
          <ReservationsPanel
            token={token}
            venueId={venueId}
            tables={floor.tables}
            onClose={() => setIsPanelOpen(false)}
            onAssigned={() => {
              floor.refresh();
              setReservationChanges((count) => count + 1);
            }}
            onFailureAfterClose={dialogs.setOrderError}
          />
        )}
      </div>

      {token && venueId && <TableDialogs {...{ token, venueId, floor, entries, dialogs, gate }} />}
      {gate.element}
    </div>
  );
}

/** Keeps its identity, and still opens each table with the order that the last poll has named. */
function useOpenTable(entries: readonly TableViewEntry[]): (tableId: string) => void {
  const shown = useRef(entries);
  useLayoutEffect(() => {
    shown.current = entries;
  });
  return useCallback((tableId) => {
    const entry = shown.current.find(({ table }) => table.id === tableId);
    if (entry) openTableInCheckout(entry.table);
  }, []);
}
