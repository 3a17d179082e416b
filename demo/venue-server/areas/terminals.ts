/*
 * Registers terminals with a venue and serves the update manifest. Neither route uses
 * operatorRoute, so registration finds its venue through ownedVenues instead of a staff sign-in.
 */
import type { TerminalRegistration } from '../../../src/core/api/terminals';
import { route } from '../http/route';
import { byId } from '../rules/refusal';
import { ownedVenues } from './auth';

export const terminalRoutes = {
  'terminals.create': route('POST', '/pos/terminals', (call) => {
    const { body } = call;
    // The search covers only the caller's own venues, so any other id is refused like an unknown
    // one.
    const { id, books } = byId(ownedVenues(call), body.text('venueId'), 'Betrieb');
    const terminal = {
      venueId: id,
      name: body.text('name'),
      type: body.oneOf('type', ['HANDHELD_ANDROID', 'POS_WINDOWS']),
      deviceId: body.text('deviceId'),
    } satisfies TerminalRegistration;
    // A device id occurs once per venue: registering the same device again drops its old entry and
    // appends the new one.
    books.terminals = [...books.terminals.filter(({ deviceId }) => deviceId !== terminal.deviceId), terminal];
    return terminal;
  }),

  /** Stands in for the download host. */
  'updates.manifest': route('GET', '/pos-version.json', ({ suite }) => suite.manifest),
};
