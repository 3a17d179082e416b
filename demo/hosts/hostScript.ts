import { fileURLToPath } from 'node:url';
import { build } from 'vite';
import type { DesktopOptions } from './desktop/desktopHost';
import type { PhoneOptions } from './phone/phoneHost';

const bundles = new Map<string, Promise<string>>();

async function bundle(entry: string): Promise<string> {
  const results = await build({
    configFile: false,
    logLevel: 'error',
    // This build of sql.js carries its WebAssembly inside, so that a host is a single script.
    resolve: { alias: [{ find: /^sql\.js$/, replacement: 'sql.js/dist/sql-wasm-inline.js' }] },
    build: {
      write: false,
      minify: false,
      lib: { entry: fileURLToPath(new URL(entry, import.meta.url)), formats: ['iife'], name: 'host' },
    },
  });
  const [result] = [results].flat();
  if (!result || !('output' in result)) throw new Error(`${entry} could not be bundled`);
  return result.output[0].code;
}

async function hostScript(entry: string, options: object): Promise<string> {
  const code = bundles.get(entry) ?? bundle(entry);
  bundles.set(entry, code);
  return `(() => {\n${await code}\nhost.start(${JSON.stringify(options)});\n})();`;
}

/** Run before the page's own scripts, it makes the page a terminal inside the desktop shell. */
export const desktopHostScript = (options: DesktopOptions) => hostScript('./desktop/desktopHost.ts', options);

/** Run before the page's own scripts, it makes the page a terminal inside the mobile shell. */
export const phoneHostScript = (options: PhoneOptions) => hostScript('./phone/phoneHost.ts', options);
