import react from '@vitejs/plugin-react';
import { defineConfig } from 'vitest/config';
import { compileCatalogues } from './build/compileCatalogues.ts';

export default defineConfig({
  // The host shells load the page from a folder of their own choosing.
  base: './',
  plugins: [react(), compileCatalogues()],
  // All eleven catalogues are in the first load: switching the language needs no connection.
  build: { chunkSizeWarningLimit: 900 },
  test: {
    include: ['src/**/*.test.{ts,tsx}', 'demo/**/*.test.ts'],
    environment: 'jsdom',
    setupFiles: ['src/testing/setup.ts'],
    restoreMocks: true,
    unstubGlobals: true,
    server: { deps: { inline: ['use-intl'] } },
  },
});
