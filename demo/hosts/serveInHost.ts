import { Hono } from 'hono';
import { proxy } from 'hono/proxy';
import { listen } from '../venue-server/http/listen';

const SCRIPT_PATH = '/demo-host.js';

/** Serves the terminal again on another port, and so as another device, with a host's script ahead of its own. */
export function serveInHost(terminalUrl: string, hostScript: string, port: number) {
  const app = new Hono();
  app.get(SCRIPT_PATH, (c) => c.body(hostScript, 200, { 'Content-Type': 'text/javascript; charset=utf-8' }));
  app.get('/', async (c) => {
    const page = await (await fetch(terminalUrl)).text();
    return c.html(page.replace('<script', `<script src="${SCRIPT_PATH}"></script><script`));
  });
  app.get('*', ({ req }) => {
    const { pathname, search } = new URL(req.url);
    return proxy(`${terminalUrl}${pathname}${search}`, { headers: { accept: req.header('accept') } });
  });
  return listen(app.fetch, port);
}
