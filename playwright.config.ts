import { defineConfig, devices } from '@playwright/test';
import { findChromium } from './tools/chromium.ts';

const port = Number(process.env['TEST_PORT'] ?? 4310);

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  forbidOnly: Boolean(process.env['CI']),
  retries: process.env['CI'] ? 1 : 0,
  timeout: 60_000,
  expect: { timeout: 10_000 },
  workers: process.env['CI'] ? 4 : undefined,
  reporter: [['list'], ['json', { outputFile: 'test-results/browser.json' }]],
  use: {
    ...devices['Pixel 7'],
    locale: 'pt-BR',
    timezoneId: 'America/Sao_Paulo',
    baseURL: `http://localhost:${port}`,
    screenshot: 'only-on-failure',
    trace: 'retain-on-failure',
    launchOptions: { executablePath: findChromium() },
  },
  webServer: {
    command: 'node server/main.ts --test',
    env: { PORT: String(port), APP_DIST: 'dist/test-app' },
    url: `http://localhost:${port}/api/core_init/`,
    reuseExistingServer: !process.env['CI'],
  },
});
