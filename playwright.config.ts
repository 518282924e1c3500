import { availableParallelism } from 'node:os';

import { defineConfig } from '@playwright/test';

import { findChromium } from './scripts/chromium.ts';

process.env.CHROMIUM_PATH = findChromium(); // Its workers need not look again.
// Without a character set the browser calls every file "download" and opens none in a folder with accents.
const { LC_ALL, LC_CTYPE, LANG } = process.env;
if (!/utf-?8/i.test(LC_ALL || LC_CTYPE || LANG || '')) process.env.LC_ALL = 'C.UTF-8';

export default defineConfig({
  testDir: 'e2e',
  globalSetup: './e2e/build.ts',
  // A busy machine takes many times as long: what must come in time is each step, not the end of a journey.
  timeout: 900_000,
  expect: { timeout: 60_000 },
  fullyParallel: true,
  // Each one runs a browser and a backend with its own Postgres, and waits for half of its time.
  workers: Math.min(4, 1 + Math.ceil(availableParallelism() / 2)),
  forbidOnly: true,
  // What passes only at the second try is named as flaky at the end.
  retries: process.env.CI ? 1 : 0,
  reporter: [['list', { printSteps: false }]],
  use: {
    actionTimeout: 60_000,
    navigationTimeout: 60_000,
    viewport: { width: 390, height: 844 },
    locale: 'en-GB',
    timezoneId: 'Asia/Ho_Chi_Minh',
    // Recording takes a third of the time. Run a failed journey by itself to get its trace.
    trace: process.env.CI ? 'off' : 'retain-on-failure',
    launchOptions: {
      executablePath: process.env.CHROMIUM_PATH,
      args: ['--disable-background-networking', '--disable-component-update', '--disable-quic'],
    },
  },
});
