import { useEffect, useEffectEvent, useState } from 'react';
import { io } from 'socket.io-client';
import { resolveApiUrl } from '../device/endpoints';

const FIRST_RECONNECT_WAIT_MS = 1000;
const LONGEST_RECONNECT_WAIT_MS = 10_000;

const CALLBACK_OF_EVENT = {
  'order:created': 'onOrderCreated',
  'order:paid': 'onOrderPaid',
  'order:item.status_changed': 'onItemStatusChanged',
  'order:item.fired': 'onItemFired',
} as const;

type CallbackName = (typeof CALLBACK_OF_EVENT)[keyof typeof CALLBACK_OF_EVENT];

export type VenueRealtimeCallbacks = Partial<Record<CallbackName, (payload: unknown) => void>>;

/** Listens to the venue's order events while the screen is shown. They only inform: the changes come over REST. */
export function useVenueRealtime(
  token: string | null | undefined,
  venueId: string | null | undefined,
  callbacks: VenueRealtimeCallbacks,
): { connected: boolean } {
  const [connected, setConnected] = useState(false);
  const handOver = useEffectEvent((name: CallbackName, payload: unknown) => callbacks[name]?.(payload));

  useEffect(() => {
    if (!token || !venueId) return;
    const room = `venue:${venueId}`;
    const socket = io(`${resolveApiUrl()}/realtime`, {
      // A shared connection would keep the header of the operator before.
      forceNew: true,
      transports: ['websocket', 'polling'],
      tryAllTransports: true,
      auth: { token },
      extraHeaders: { Authorization: `Bearer ${token}` },
      reconnectionDelay: FIRST_RECONNECT_WAIT_MS,
      reconnectionDelayMax: LONGEST_RECONNECT_WAIT_MS,
      // Jitter would cut the first wait to as little as half.
      randomizationFactor: 0,
    });

    let ownWaitMs = FIRST_RECONNECT_WAIT_MS;
    let ownAttempt: ReturnType<typeof setTimeout> | undefined;

    function onLost() {
      setConnected(false);
      // The client comes back by itself, but not when the server has ended or refused the connection.
      if (socket.active) return;
      ownAttempt = setTimeout(() => socket.connect(), ownWaitMs);
      // Never back to the first: a server may accept each connection only to end it at once.
      ownWaitMs = Math.min(2 * ownWaitMs, LONGEST_RECONNECT_WAIT_MS);
    }

    socket.on('connect', () => {
      setConnected(true);
      socket.emit('join', { room });
    });
    socket.on('disconnect', onLost);
    socket.on('connect_error', onLost);
    for (const [event, name] of Object.entries(CALLBACK_OF_EVENT)) {
      socket.on(event, (payload) => handOver(name, payload));
    }

    return () => {
      clearTimeout(ownAttempt);
      socket.emit('leave', { room });
      socket.off();
      socket.disconnect();
    };
  }, [token, venueId]);

  return { connected };
}
