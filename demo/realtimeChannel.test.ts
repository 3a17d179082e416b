// The terminal's side of the realtime channel, against real servers.

import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { renderHook, waitFor } from '@testing-library/react';
import { Server } from 'socket.io';
import { expect, it, onTestFinished, vi } from 'vitest';
import { apiClient } from '../src/core/api/client';
import { setApiUrl } from '../src/core/device/endpoints';
import { wait } from '../src/core/polling';
import { useVenueRealtime, type VenueRealtimeCallbacks } from '../src/core/realtime/useVenueRealtime';
import { PRODUCTS } from './venue-server/seed/menu';
import { STAFF, VENUES } from './venue-server/seed/world';
import { startVenue } from './venue-server/startVenue';

interface Inputs {
  token?: string;
  venueId?: string;
  callbacks?: VenueRealtimeCallbacks;
}

/**
 * Each rerender replaces all the inputs: one that the new props leave out reaches the hook as
 * undefined, and missing callbacks become a new empty object.
 */
const listen = (initialProps: Inputs) =>
  renderHook(({ token, venueId, callbacks = {} }) => useVenueRealtime(token, venueId, callbacks), { initialProps });

/**
 * Repeats the check until it passes, for up to four seconds instead of waitFor's default of one,
 * which leaves time for a reconnect.
 */
const eventually = (check: () => void) => waitFor(check, { timeout: 4000 });

/** Offers long polling only, like a server behind a proxy that lets no websocket through, and notes what it hears. */
async function startPollingServer() {
  const http = createServer();
  const io = new Server(http, { transports: ['polling'], cors: { origin: '*' } });
  // The tests hold this same array, so entries that arrive later show up in it without asking
  // again.
  const heard: string[] = [];
  io.of('/realtime').on('connection', (socket) => {
    // Notes the token twice, from the handshake's auth data and from the Authorization header.
    // "connect anna, Bearer anna" thus shows that the client sent both.
    heard.push(`connect ${socket.handshake.auth.token}, ${socket.handshake.headers.authorization}`);
    socket.onAny((message, { room }) => heard.push(`${message} ${room}`));
  });
  // Port 0 lets the system pick a free port. It is known only once the server listens, so the
  // address below must not be read earlier.
  await new Promise<void>((resolve) => http.listen(0, '127.0.0.1', resolve));
  onTestFinished(() => io.close());
  setApiUrl(`http://127.0.0.1:${(http.address() as AddressInfo).port}`);
  return { heard, channel: io.of('/realtime') };
}

it('joins the room of its venue again after a restart of the server', async () => {
  const venue = await startVenue();
  onTestFinished(venue.close);
  setApiUrl(venue.url);
  const venueId = VENUES.restaurant.id;
  const { accessToken } = await apiClient.auth.loginPin(venueId, STAFF.cook.pin);
  const onOrderCreated = vi.fn();
  const { result, unmount } = listen({ token: accessToken, venueId, callbacks: { onOrderCreated } });
  // Both ends of the connection, what the hook reports and what the server counts, so that neither
  // can be ahead unnoticed.
  const state = () => [result.current.connected, venue.realtimeListeners()];
  await eventually(() => expect(state()).toEqual([true, 1]));

  venue.stop();
  // The loss must be seen at both ends before the restart. Otherwise the next check for [true, 1]
  // could pass on the old connection.
  await eventually(() => expect(state()).toEqual([false, 0]));
  venue.restart();
  await eventually(() => expect(state()).toEqual([true, 1]));

  // Opened only after the rejoin, so the event can come through the new connection alone. A
  // handler left over from the first one would show as a second call.
  const order = venue.openOrder({ items: [PRODUCTS.pils] });
  await eventually(() => expect(onOrderCreated).toHaveBeenCalledExactlyOnceWith({ venueId, orderId: order.id }));
  unmount();
  await eventually(() => expect(venue.realtimeListeners()).toBe(0));
}, 15_000);

it('connects only with token and venue, anew for each pair, and leaves the room before', async () => {
  const { heard } = await startPollingServer();
  const { rerender, result } = listen({ token: 'anna' });
  // An empty token counts as none. That neither this render nor the one before connected is proved
  // further down, where anna's entry is the first in the list.
  rerender({ token: '', venueId: 'v1' });
  expect(result.current.connected).toBe(false);

  rerender({ token: 'anna', venueId: 'v1' });
  await eventually(() => expect(heard).toEqual(['connect anna, Bearer anna', 'join venue:v1']));
  rerender({ token: 'ben', venueId: 'v2' });
  // The first two entries belong to anna. The rest is sorted, because leaving on the old
  // connection and arriving on the new one can reach the server in either order.
  await eventually(() =>
    expect(heard.slice(2).sort()).toEqual(['connect ben, Bearer ben', 'join venue:v2', 'leave venue:v1']),
  );
});

it('comes back after the server has refused or ended its connection, unless the screen was left', async () => {
  const { heard, channel } = await startPollingServer();
  // Refuses twice, then accepts. Ben's attempt uses up the first refusal and his screen is left;
  // anna's first attempt meets the second, so she arrives only if the hook tries again.
  const isAccepted = vi
    .fn(() => true)
    .mockReturnValueOnce(false)
    .mockReturnValueOnce(false);
  // Runs before the connection event, so a refused attempt leaves no entry in `heard`.
  channel.use((_socket, next) => next(isAccepted() ? undefined : new Error('Nicht angemeldet.')));
  const { unmount } = listen({ token: 'ben', venueId: 'v1' });
  await eventually(() => expect(isAccepted).toHaveBeenCalled());
  // For the refusal to arrive.
  await wait(200);
  unmount();

  const { result } = listen({ token: 'anna', venueId: 'v1' });
  const arrival = ['connect anna, Bearer anna', 'join venue:v1'];
  await eventually(() => expect(heard).toEqual(arrival));
  // The Socket.IO client does not reconnect by itself after the server has ended the connection,
  // so the second arrival has to come from the hook.
  channel.disconnectSockets();
  await eventually(() => expect(result.current.connected).toBe(false));
  await eventually(() => expect(heard).toEqual([...arrival, ...arrival]));
  expect(result.current.connected).toBe(true);
}, 15_000);

it('hands each event to the callback given last, without connecting again', async () => {
  const { heard, channel } = await startPollingServer();
  const outdated = vi.fn();
  const { rerender } = listen({ token: 'anna', venueId: 'v1', callbacks: { onOrderCreated: outdated } });
  await eventually(() => expect(heard).toHaveLength(2));

  const callbacks = { onOrderPaid: vi.fn(), onItemStatusChanged: vi.fn(), onItemFired: vi.fn() };
  rerender({ token: 'anna', venueId: 'v1', callbacks });
  // The callbacks now lack one for order:created, the event that the outdated one listened for.
  // order:item.fired goes out last: once it has arrived, the others have too, and the checks after
  // the wait need no waiting of their own.
  for (const event of ['order:created', 'order:paid', 'order:item.status_changed', 'order:item.fired'])
    channel.emit(event, { event });

  await eventually(() => expect(callbacks.onItemFired).toHaveBeenCalledExactlyOnceWith({ event: 'order:item.fired' }));
  expect(callbacks.onOrderPaid).toHaveBeenCalledExactlyOnceWith({ event: 'order:paid' });
  expect(callbacks.onItemStatusChanged).toHaveBeenCalledExactlyOnceWith({ event: 'order:item.status_changed' });
  expect(outdated).not.toHaveBeenCalled();
  // Still one connect and one join: the new callbacks caused no new connection.
  expect(heard).toHaveLength(2);
});
