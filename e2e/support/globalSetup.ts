/*
 * Builds once for the whole run and tells the tests the server's address through the environment.
 * The returned function is Playwright's teardown: it stops the server before deleting the folder
 * it serves from.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { build, type InlineConfig, preview } from 'vite';
import { LOCAL_HOST } from '../../demo/venue-server/http/listen';
import { ensureChromium } from './chromium';

/** Builds the sources as they are into a folder of this run's own, and serves it. */
export default async function globalSetup() {
  process.env.CHROMIUM_PATH = ensureChromium();

  const outDir = await mkdtemp(join(tmpdir(), 'pos-terminal-'));
  const removeBuild = () => rm(outDir, { recursive: true, force: true });
  const config: InlineConfig = {
    root: fileURLToPath(new URL('../..', import.meta.url)),
    logLevel: 'warn',
    build: { outDir, emptyOutDir: true, reportCompressedSize: false },
    preview: { host: LOCAL_HOST, port: 0 },
  };
  // When the setup throws, there is no teardown to call, so a failed build deletes its folder
  // here.
  await build(config).catch(async (failure) => {
    await removeBuild();
    throw failure;
  });
  const server = await preview(config);
  process.env.TERMINAL_URL = server.resolvedUrls?.local[0];

  return async () => {
    await server.close();
    await removeBuild();
  };
}
