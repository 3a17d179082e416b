/*
 * Reuses the browser tests' settings, but runs just pictures.ts from this directory.
 */
import { defineConfig } from '@playwright/test';
import browserTests from '../playwright.config';

export default defineConfig(browserTests, {
  testDir: '.',
  testMatch: 'pictures.ts',
  globalSetup: '../e2e/support/globalSetup.ts',
  outputDir: '../test-results',
});
