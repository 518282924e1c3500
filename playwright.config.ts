import { defineConfig } from '@playwright/test';

import { findChromium } from './scripts/chromium.ts';

process.env.CHROMIUM_PATH = findChromium(); // Its workers need not look again.

export default defineConfig({
  testDir: 'e2e',
  globalSetup: './e2e/build.ts',
  timeout: 60_000,
  expect: { timeout: 15_000 },
  fullyParallel: true,
  workers: 4,
  forbidOnly: true,
  reporter: [['list', { printSteps: false }]],
  use: {
    viewport: { width: 390, height: 844 },
    locale: 'en-GB',
    timezoneId: 'Asia/Ho_Chi_Minh',
    trace: 'retain-on-failure',
    launchOptions: {
      executablePath: process.env.CHROMIUM_PATH,
      args: ['--disable-background-networking', '--disable-component-update', '--disable-quic'],
    },
  },
});
