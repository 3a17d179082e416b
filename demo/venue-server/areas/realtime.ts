/*
 * Pushes venue events to signed-in terminals over Socket.IO. The middleware puts the token's venue
 * id on the socket, and the connection handler lets that socket into the room of that venue alone.
 * Each venue's announce is then set to emit into its room, so code that holds a venue needs to
 * know nothing of sockets.
 */
import type { Server as HttpServer } from 'node:http';
import { Server } from 'socket.io';
import { asText, isRecord } from '../../../src/core/values';
import { verifyToken } from '../rules/tokens';
import type { Suite } from '../state';

const roomOf = (venueId: string) => `venue:${venueId}`;

export function attachRealtime(server: HttpServer, suite: Suite) {
  const io = new Server(server, { cors: { origin: '*' }, serveClient: false });
  const channel = io.of('/realtime');

  // Checked here and not at the transport's handshake, which the terminal probes without a token.
  channel.use((socket, next) => {
    // Without valid claims the id stays undefined and next gets an error, so the connection
    // handler can rely on an id being there.
    socket.data.venueId = verifyToken(asText(socket.handshake.auth.token))?.venueId;
    next(socket.data.venueId ? undefined : new Error('Nicht angemeldet.'));
  });

  channel.on('connection', (socket) => {
    const ownRoom = roomOf(socket.data.venueId);
    // A message that is no record, or names another room, is ignored without a reply.
    const namesOwnRoom = (message: unknown) => isRecord(message) && message.room === ownRoom;
    socket.on('join', (message) => namesOwnRoom(message) && socket.join(ownRoom));
    socket.on('leave', (message) => namesOwnRoom(message) && socket.leave(ownRoom));
  });

  for (const venue of suite.venues) {
    venue.announce = (event, details) => channel.to(roomOf(venue.id)).emit(event, { venueId: venue.id, ...details });
  }

  return {
    // A room exists only while a socket is in it, hence the 0.
    listenersIn: (venueId: string) => channel.adapter.rooms.get(roomOf(venueId))?.size ?? 0,
    hangUp: () => void io.engine.close(),
  };
}
