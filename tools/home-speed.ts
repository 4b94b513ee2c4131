/**
 * Measures how soon the home page stands on a mid-range phone with a poor network: the processor slowed four
 * times, the app's own files at hand as in the installed app, the store server behind a fast 3G network.
 * Run it with `npm run bench:home` after `npm run build`. The loading block leaves 2.3 s after the start.
 */
import { spawn } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { extname, join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { chromium, devices } from '@playwright/test';
import { ensureChromium } from './chromium.ts';

const APP = 'dist/app';
const PORT = 4390;
const ORIGIN = `http://localhost:${PORT}`;
const RUNS = 5;
const BLOCK_LEAVES = 2300;
const FAST_3G = { offline: false, latency: 150, downloadThroughput: 1.6e6 / 8, uploadThroughput: 0.75e6 / 8 };
const TYPES: Record<string, string> = {
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.svg': 'image/svg+xml',
  '.woff2': 'font/woff2',
  '.html': 'text/html',
};

/** Notes in the page when its first screenful is complete: no placeholder and no missing picture in sight. */
function watchFirstScreen(): void {
  const isInSight = (element: Element) => {
    const { top, bottom, left, right } = element.getBoundingClientRect();
    return bottom > 0 && top < innerHeight && right > 0 && left < innerWidth && bottom > top;
  };
  const check = () => {
    const viewer = document.querySelector('qov-corvana-content-viewer');
    const pictures = [...(viewer?.querySelectorAll('img') ?? [])].filter(isInSight);
    const placeholders = [...(viewer?.querySelectorAll('ion-skeleton-text, .skeleton') ?? [])].filter(
      isInSight,
    );
    const isComplete =
      pictures.length > 0 && pictures.every((picture) => picture.complete && picture.naturalWidth > 0);
    if (isComplete && placeholders.length === 0) Object.assign(window, { firstScreen: performance.now() });
    else requestAnimationFrame(check);
  };
  requestAnimationFrame(check);
}

async function measure(run: number): Promise<number> {
  const browser = await chromium.launch({ executablePath: ensureChromium() });
  const context = await browser.newContext({ ...devices['Pixel 7'], locale: 'pt-BR', baseURL: ORIGIN });
  await context.addInitScript(() => {
    localStorage.setItem('onboarding', 'done');
    localStorage.setItem('warehouse_id', '1');
  });
  await context.addInitScript(watchFirstScreen);
  await context.route(
    ({ pathname }) => !/^\/(api|media)\//.test(pathname),
    (route) => {
      const { pathname } = new URL(route.request().url());
      const file = extname(pathname) ? pathname : '/index.html';
      return route.fulfill({ body: readFileSync(join(APP, file)), contentType: TYPES[extname(file)] });
    },
  );
  const page = await context.newPage();
  const phone = await context.newCDPSession(page);
  await phone.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  await phone.send('Network.enable');
  await phone.send('Network.emulateNetworkConditions', FAST_3G);
  await page.goto('/home', { waitUntil: 'commit' });
  const handle = await page.waitForFunction(() => (window as { firstScreen?: number }).firstScreen, null, {
    timeout: 30_000,
  });
  await page.screenshot({ path: `test-results/home-${run}.png` });
  const time = Number(await handle.jsonValue());
  await browser.close();
  return time;
}

const server = spawn('node', ['server/main.ts', '--test'], { env: { ...process.env, PORT: String(PORT) } });
try {
  await wait(1500);
  const times: number[] = [];
  for (let run = 1; run <= RUNS; run++) {
    times.push(await measure(run));
    console.info(`run ${run}: first screen complete after ${Math.round(times.at(-1)!)} ms`);
  }
  const median = times.sort((one, other) => one - other)[Math.floor(RUNS / 2)];
  const verdict = median <= BLOCK_LEAVES ? 'in time' : 'too late';
  console.info(
    `median ${Math.round(median)} ms: ${verdict} for the loading block, which leaves after ${BLOCK_LEAVES} ms`,
  );
} finally {
  server.kill();
}
