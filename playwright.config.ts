import { defineConfig } from '@playwright/test';

export default defineConfig({
  testDir: 'e2e',
  globalSetup: './e2e/support/globalSetup.ts',
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  retries: 0,
  reporter: 'list',
  use: {
    // The global setup sets both variables; the workers read this file after it.
    baseURL: process.env.TERMINAL_URL,
    launchOptions: {
      executablePath: process.env.CHROMIUM_PATH,
      // Pulling the page down reloads it, as on tablets and phones.
      args: ['--disable-gpu', '--disable-quic', '--pull-to-refresh=1'],
    },
    viewport: { width: 1366, height: 768 },
    locale: 'de-DE',
    timezoneId: 'Europe/Berlin',
    screenshot: 'only-on-failure',
  },
});
