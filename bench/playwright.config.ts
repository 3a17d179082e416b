import { defineConfig } from '@playwright/test';
import browserTests from '../playwright.config';

// One at a time: figures taken beside each other would measure each other.
export default defineConfig(browserTests, {
  testDir: '.',
  testMatch: '*.bench.ts',
  globalSetup: '../e2e/support/globalSetup.ts',
  workers: 1,
  timeout: 300_000,
  reporter: [['dot']],
  outputDir: '../test-results',
});
