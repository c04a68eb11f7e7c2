import { defineConfig } from 'playwright/test';
import { launchOptions } from './scripts/chromium.mjs';

export default defineConfig({
  testDir: 'tests',
  testMatch: '{journeys,server}/**/*.spec.ts',
  fullyParallel: true,
  forbidOnly: !!process.env.CI,
  // A journey is long, and the machine may be busy with the others.
  timeout: 300_000,
  expect: { timeout: process.env.ALL_TESTS ? 60_000 : 10_000 },
  use: {
    viewport: { width: 375, height: 667 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    launchOptions,
  },
});
