// What can go wrong between terminal and server. Switched on inside the process only: no route leads here.

import type { Socket } from 'node:net';
import { setTimeout as sleep } from 'node:timers/promises';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import type { RouteName } from './routes';

interface FaultOptions {
  /** Whether the request has taken effect when the fault strikes. Default: 'before'. */
  when?: 'before' | 'after';
  /** Strikes every request until it is released. Default: the next request only. */
  lasting?: boolean;
}

export interface Fault {
  /** Settles when the fault has met its first request. */
  reached: Promise<void>;
  /** Ends the fault and lets held requests go on. */
  release(): void;
}

/** Gives the answer to send in place of the real one, or nothing to let the request go on. */
type Strike = (socket: Socket, released: Promise<void>) => Promise<Response | undefined> | Response;

interface Armed extends FaultOptions {
  route: RouteName;
  strike(socket: Socket): ReturnType<Strike>;
}

function signal(): [Promise<void>, () => void] {
  let raise = () => {};
  const raised = new Promise<void>((resolve) => {
    raise = resolve;
  });
  return [raised, raise];
}

const dropConnection: Strike = (socket) => {
  // Chromium silently repeats a request whose reused connection ends without a byte; after noise it gives up.
  socket.end('connection dropped\r\n\r\n');
  return RESPONSE_ALREADY_SENT;
};

export function createFaults() {
  const armed = new Set<Armed>();
  let onRequest: ((route: RouteName) => void) | undefined;

  function arm(route: RouteName, options: FaultOptions | undefined, strike: Strike): Fault {
    const [reached, reach] = signal();
    const [released, release] = signal();
    const fault: Armed = {
      ...options,
      route,
      strike(socket) {
        reach();
        return strike(socket, released);
      },
    };
    armed.add(fault);
    return {
      reached,
      release() {
        armed.delete(fault);
        release();
      },
    };
  }

  /** Several faults on one route strike one request after another, in the order in which they were set. */
  const faults = {
    delay: (route: RouteName, ms: number, options?: FaultOptions) =>
      arm(route, options, () => sleep(ms, undefined, { ref: false })),
    /** Until `release()`. */
    hold: (route: RouteName, options?: FaultOptions) =>
      arm(route, options, (_socket, released) => released.then(() => undefined)),
    noAnswer: (route: RouteName, options?: FaultOptions) => arm(route, options, () => new Promise(() => {})),
    /** The page sees exactly one failed fetch. */
    drop: (route: RouteName, options?: FaultOptions) => arm(route, options, dropConnection),
    /** An error with this status; or, with `body`, any JSON; 204 has no body. */
    status: (
      route: RouteName,
      status: number,
      options: FaultOptions & { code?: string; message?: string; body?: unknown } = {},
    ) => {
      const { code = 'FORCED', message = `Störung ${status}`, body = { error: { code, message } } } = options;
      return arm(route, options, () =>
        status === 204 ? new Response(null, { status }) : Response.json(body, { status }),
      );
    },
    /** 200 with a body that is no JSON. */
    unreadable: (route: RouteName, options?: FaultOptions) =>
      arm(route, options, () => new Response('<html>Gateway</html>')),
    /** Hears of every request before it meets a fault, and so can set one for it. */
    beforeEach(listener?: (route: RouteName) => void) {
      onRequest = listener;
    },
  };

  async function withFaults(route: RouteName, socket: Socket, answer: () => Promise<Response>): Promise<Response> {
    onRequest?.(route);
    const fault = [...armed].find((candidate) => candidate.route === route);
    if (!fault) return answer();
    if (!fault.lasting) armed.delete(fault);
    const answered = fault.when === 'after' ? await answer() : undefined;
    return (await fault.strike(socket)) ?? answered ?? answer();
  }

  return { faults, withFaults };
}

export type WithFaults = ReturnType<typeof createFaults>['withFaults'];
