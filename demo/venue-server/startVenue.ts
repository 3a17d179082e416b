import { actionsAt } from './actions';
import { attachRealtime } from './areas/realtime';
import { createApi, type ReceivedRequest } from './http/api';
import { createFaults } from './http/faults';
import { listen } from './http/listen';
import { findVenue } from './http/route';
import type { RouteName } from './http/routes';
import { kitchenActionsAt } from './kitchenActions';
import { payPage } from './pages/payPage';
import { findTable } from './rules/tables';
import { type SeedOptions, seedSuite } from './seed/seedSuite';
import { VENUES } from './seed/world';
import type { VersionManifest } from './state';

interface VenueOptions extends SeedOptions {
  /** Default: any free port. */
  port?: number;
  payPort?: number;
  /** For tests only: the bodies carry PINs and passwords. */
  recordRequests?: boolean;
}

export type RunningVenue = Awaited<ReturnType<typeof startVenue>>;

/** Starts the API with its realtime channel and the guests' pay page, on a fresh seed. */
export async function startVenue(options: VenueOptions = {}) {
  const suite = seedSuite(options);
  const requests: ReceivedRequest[] = [];
  const record = options.recordRequests ? (request: ReceivedRequest) => requests.push(request) : undefined;
  const { faults, withFaults } = createFaults();
  const api = await listen(createApi(suite, withFaults, record).fetch, options.port ?? 0);
  const realtime = attachRealtime(api.server, suite);
  const pay = await listen(payPage(suite).fetch, options.payPort ?? 0);

  function at({ id }: { id: string }) {
    const venue = findVenue(suite, id);
    return {
      /** Menu, settings, staff, cashing mode …: what is changed here counts from the next request. */
      state: venue,
      books: venue.books,
      payLink: (table: { id: string }) => `${pay.url}/t/${findTable(venue, table.id).qrCodeToken}`,
      /** How many terminals have joined the venue's realtime room. */
      realtimeListeners: () => realtime.listenersIn(id),
      ...actionsAt(venue),
      ...kitchenActionsAt(venue),
    };
  }

  function stop(): void {
    api.setDown(true);
    realtime.hangUp();
  }

  return {
    url: api.url,
    payUrl: pay.url,
    /** Books and actions of the restaurant; `at(VENUES.mixed)` has those of another venue. */
    ...at(VENUES.restaurant),
    at,
    faults,
    /** All that arrived, whatever fault met it; no preflights. */
    requests,
    requestsTo: (route: RouteName) => requests.filter((request) => request.route === route),
    setManifest(manifest: VersionManifest) {
      suite.manifest = manifest;
    },
    /** The API is gone, open connections included. State and tokens last. */
    stop,
    restart() {
      stop();
      api.setDown(false);
    },
    async close() {
      stop();
      await Promise.all([api.close(), pay.close()]);
    },
  };
}
