import { useEffect, useMemo } from 'react';
import { useTranslator } from '../../../core/i18n/translator';
import { useVenueRealtime } from '../../../core/realtime/useVenueRealtime';
import { useKitchenDisplaySettings } from '../settings/displaySettings';
import { selectionKeyOf } from '../tickets/stationFilter';
import type { VenueAccess } from './boardStore';
import { type Board, createBoard } from './createBoard';

const TICK_CONNECTED_MS = 30_000;
const TICK_DISCONNECTED_MS = 5000;

/** Keeps itself current while the screen is shown: at once by the realtime channel, else by its ticks. */
export function useBoard({ token, venueId }: VenueAccess): Board {
  const t = useTranslator();
  const board = useMemo(() => createBoard({ token, venueId }, t), [token, venueId, t]);
  const selectionKey = useKitchenDisplaySettings(({ stations }) => selectionKeyOf(stations));
  const soundEnabled = useKitchenDisplaySettings((settings) => settings.soundEnabled);
  const flashOnNew = useKitchenDisplaySettings((settings) => settings.flashOnNew);
  const { connected } = useVenueRealtime(token, venueId, {
    onOrderCreated: board.loadTickets,
    onItemStatusChanged: board.loadTickets,
    onItemFired: board.loadTickets,
    onOrderPaid: board.loadTickets,
  });

  useEffect(() => board.open(), [board]);
  useEffect(() => board.store.setState({ connected }), [board, connected]);

  // A change of the stations or of the alerts starts the loop anew, with a tick at once.
  useEffect(() => {
    board.tick();
    const timer = setInterval(board.tick, connected ? TICK_CONNECTED_MS : TICK_DISCONNECTED_MS);
    return () => clearInterval(timer);
  }, [board, connected, selectionKey, soundEnabled, flashOnNew]);

  return board;
}
