import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { build, type InlineConfig, type Plugin, preview } from 'vite';
import { LOCAL_HOST } from '../../demo/venue-server/http/listen';
import { ensureChromium } from './chromium';

/** Lets tests play a module that hands a table to the checkout, without a back door in the terminal itself. */
const exposeModuleStore: Plugin = {
  name: 'expose-module-store',
  buildStart() {
    const id = fileURLToPath(new URL('../../src/core/navigation/moduleStore.ts', import.meta.url));
    this.emitFile({ type: 'chunk', id, fileName: 'moduleStore.js', preserveSignature: 'strict' });
  },
};

/** Builds the sources as they are into a folder of this run's own, and serves it. */
export default async function globalSetup() {
  process.env.CHROMIUM_PATH = ensureChromium();

  const outDir = await mkdtemp(join(tmpdir(), 'pos-terminal-'));
  const removeBuild = () => rm(outDir, { recursive: true, force: true });
  const config: InlineConfig = {
    root: fileURLToPath(new URL('../..', import.meta.url)),
    logLevel: 'warn',
    plugins: [exposeModuleStore],
    build: { outDir, emptyOutDir: true, reportCompressedSize: false },
    preview: { host: LOCAL_HOST, port: 0 },
  };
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
