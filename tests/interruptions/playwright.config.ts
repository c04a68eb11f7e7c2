// Takes longer than the other tests together, so it has a command of its own: `npm run interruptions`.
import { defineConfig } from 'playwright/test';
import journeys from '../../playwright.config';

export default defineConfig(journeys, {
  testDir: '.',
  testMatch: '*.spec.ts',
  workers: '100%',
  expect: { timeout: 60_000 },
});
