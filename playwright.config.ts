import { createServer, type AddressInfo } from 'node:net';
import { defineConfig, devices } from '@playwright/test';
import { SLOWDOWN } from './e2e/machine.ts';
import { ensureChromium } from './tools/chromium.ts';

/** Any free port, so that no other checkout's server is tested. The workers read this file again and keep it. */
process.env.TEST_PORT ??= await freePort();
const port = process.env.TEST_PORT;

function freePort(): Promise<string> {
  return new Promise((resolve) => {
    const probe = createServer().listen(0, () => {
      const { port } = probe.address() as AddressInfo;
      probe.close(() => resolve(String(port)));
    });
  });
}

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  retries: process.env.CI ? 1 : 0,
  timeout: 60_000 * SLOWDOWN,
  expect: { timeout: 20_000 * SLOWDOWN },
  workers: process.env.CI ? 4 : undefined,
  reporter: [['list'], ['json', { outputFile: 'test-results/browser.json' }]],
  use: {
    ...devices['Pixel 7'],
    locale: 'pt-BR',
    timezoneId: 'America/Sao_Paulo',
    // Each step finds the last one's effect at once. Tests of what customers see only with transitions keep them.
    contextOptions: { reducedMotion: 'reduce' },
    baseURL: `http://localhost:${port}`,
    // A missing button fails the test early. Busy machines stay well below this.
    actionTimeout: 20_000 * SLOWDOWN,
    screenshot: 'only-on-failure',
    trace: 'retain-on-failure',
    launchOptions: { executablePath: ensureChromium() },
  },
  webServer: {
    command: 'node server/main.ts --test',
    env: { PORT: port, APP_DIST: 'dist/test-app' },
    url: `http://localhost:${port}/api/core_init/`,
  },
});
