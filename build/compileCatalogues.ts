import compile from 'icu-minify/compile';
import type { Plugin } from 'vite';

const CATALOGUE_FILE = /\/src\/catalogues\/\w+\.json$/;

/** Parses every message at build time, so that the page ships no message parser and a broken text fails the build. */
export function compileCatalogues(): Plugin {
  return {
    name: 'compile-catalogues',
    enforce: 'pre',
    config: () => ({
      resolve: {
        alias: [{ find: /^use-intl\/format-message$/, replacement: 'use-intl/format-message/format-only' }],
      },
    }),
    transform(source, id) {
      if (!CATALOGUE_FILE.test(id)) return;
      const compiled = JSON.parse(source, (_key, value) => (typeof value === 'string' ? compile(value) : value));
      return { code: JSON.stringify(compiled), map: null };
    },
  };
}
