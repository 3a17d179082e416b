import react from '@vitejs/plugin-react';
import { defineConfig } from 'vitest/config';
import { compileCatalogues } from './build/compileCatalogues.ts';

export default defineConfig({
  // The host shells load the page from a folder of their own choosing.
  base: './',
  plugins: [react(), compileCatalogues()],
  // One stylesheet: a late piece is then one file, which can be fetched again, and never shows without its styles.
  build: { cssCodeSplit: false },
  test: {
    include: ['src/**/*.test.{ts,tsx}', 'demo/**/*.test.ts'],
    environment: 'jsdom',
    setupFiles: ['src/testing/setup.ts'],
    restoreMocks: true,
    unstubGlobals: true,
    server: { deps: { inline: ['use-intl'] } },
  },
});
