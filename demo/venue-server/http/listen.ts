import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo, Socket } from 'node:net';
import { getRequestListener } from '@hono/node-server';

/** The demo's PINs are known to everyone: it is reachable from this machine only. */
export const LOCAL_HOST = '127.0.0.1';

export async function listen(fetch: Parameters<typeof getRequestListener>[0], port: number) {
  const server = createServer(getRequestListener(fetch, { overrideGlobalObjects: false }));
  const sockets = new Set<Socket>();
  let isDown = false;

  server.on('connection', (socket) => {
    if (isDown) return void socket.resetAndDestroy();
    sockets.add(socket);
    socket.once('close', () => sockets.delete(socket));
  });
  await once(server.listen(port, LOCAL_HOST), 'listening');

  /** While it is down the server keeps its port, which another test could otherwise take, and admits nobody. */
  function setDown(down: boolean): void {
    isDown = down;
    if (down) for (const socket of sockets) socket.destroy();
  }

  return {
    server,
    url: `http://localhost:${(server.address() as AddressInfo).port}`,
    setDown,
    async close() {
      setDown(true);
      await once(server.close(), 'close');
    },
  };
}
