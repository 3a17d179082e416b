/*
 * Builds the Hono app that serves the route table and the receipt pages. Each request is reported
 * to onRequest, turned into a Call and passed through withFaults, which decides whether and when
 * the handler runs. answer then makes JSON, a 204 or an error body out of the outcome.
 */
import { setTimeout as sleep } from 'node:timers/promises';
import type { HttpBindings } from '@hono/node-server';
import { Hono } from 'hono';
import { cors } from 'hono/cors';
import { receiptPage } from '../pages/receiptPage';
import { Refusal } from '../rules/refusal';
import type { Suite } from '../state';
import type { WithFaults } from './faults';
import { Fields } from './fields';
import type { Call, Route } from './route';
import { type RouteName, routes } from './routes';

export interface ReceivedRequest {
  route: RouteName;
  method: string;
  /** With the query. */
  path: string;
  /** Empty when none was sent. */
  body: Record<string, unknown>;
}

export function createApi(suite: Suite, withFaults: WithFaults, onRequest?: (request: ReceivedRequest) => void) {
  const app = new Hono<{ Bindings: HttpBindings }>();
  app.use(cors({ allowHeaders: ['Content-Type', 'Authorization'], maxAge: 600 }));
  app.notFound(() => errorAnswer(new Refusal(404, 'ROUTE_NOT_FOUND', 'Diese Adresse kennt der Server nicht.')));
  app.route('/receipts', receiptPage(suite));

  for (const [name, route] of Object.entries(routes) as [RouteName, Route][]) {
    app.on(route.method, route.path, async ({ req, env }) => {
      const { origin, pathname, search } = new URL(req.url);
      // A body that is missing or no JSON has no fields: a route that needs one says which.
      const body = await req.json().catch(() => ({}));
      // Reported before faults and handler, so requests that are later dropped or refused are
      // heard of too.
      onRequest?.({ route: name, method: route.method, path: pathname + search, body });
      const call: Call = {
        suite,
        origin,
        token: req.header('Authorization')?.match(/^Bearer (.+)$/)?.[1],
        // A route without this parameter gives an empty text, which operatorRoute filters out when
        // it compares venue ids.
        param: (key) => req.param(key) ?? '',
        query: req.query(),
        body: new Fields(body),
      };
      // Passed as a function, not as a result: a fault that strikes before the request takes
      // effect must be able to keep the handler from running.
      return withFaults(name, env.incoming.socket, () => answer(route, call));
    });
  }
  return app;
}

async function answer(route: Route, call: Call): Promise<Response> {
  try {
    // The handler has to be synchronous. A promise would not be awaited, and a Refusal inside it
    // would escape this catch.
    const result = route.handle(call);
    return result === undefined ? new Response(null, { status: 204 }) : Response.json(result);
  } catch (failure) {
    // Anything but a Refusal is an unexpected error and goes on to Hono, which answers 500.
    if (!(failure instanceof Refusal)) throw failure;
    // Holds back this one answer; other requests are served meanwhile.
    if (failure.pauseMs > 0) await sleep(failure.pauseMs);
    return errorAnswer(failure);
  }
}

const errorAnswer = ({ status, code, message }: Refusal) => Response.json({ error: { code, message } }, { status });
