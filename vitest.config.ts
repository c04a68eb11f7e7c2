import react from '@vitejs/plugin-react';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { launchOptions } from './scripts/chromium.mjs';
import { sources } from './vite.config.ts';

// All of them together keep the machine busy; who runs a few wants to know soon what fails, and goes on
// working meanwhile.
const { ALL_TESTS } = process.env;
const patience = ALL_TESTS ? 60_000 : 5_000;

export default defineConfig({
  ...sources,
  plugins: [react()],
  optimizeDeps: {
    entries: ['src/**/*.{ts,tsx}', 'map/main.tsx', 'tests/**/*.test.{ts,tsx}'],
    exclude: ['@sqlite.org/sqlite-wasm'],
  },
  test: {
    include: ['tests/**/*.test.{ts,tsx}'],
    silent: 'passed-only',
    setupFiles: ['tests/setup.ts'],
    // Who runs a few sees in time when one relies on what another leaves; all of them run as they stand, so
    // that a release fails for the same reason each time.
    sequence: { shuffle: { tests: !ALL_TESTS } },
    mockReset: true,
    restoreMocks: true,
    unstubGlobals: true,
    // Some walk through a whole editor, on machines that are busy with the others.
    testTimeout: 240_000,
    hookTimeout: 240_000,
    expect: { poll: { timeout: patience } },
    provide: { patience },
    maxWorkers: ALL_TESTS ? undefined : 2,
    browser: {
      enabled: true,
      headless: true,
      screenshotFailures: false,
      viewport: { width: 375, height: 667 },
      provider: playwright({
        launchOptions,
        actionTimeout: patience,
        // What slides in comes from outside the tests' frame, where a tap would go past it.
        contextOptions: { timezoneId: 'Asia/Shanghai', reducedMotion: 'reduce' },
      }),
      instances: [{ browser: 'chromium' }],
    },
  },
});
