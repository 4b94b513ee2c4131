/**
 * Measures how soon the home page stands on a mid-range phone with a poor network: the processor slowed four
 * times, the app's own files at hand as in the installed app, the store server behind a fast 3G network.
 * Run it with `npm run bench:home` after `npm run build`. What counts is that the customer finds the whole first
 * screen when the loading block fades.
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
const FAST_3G = { offline: false, latency: 150, downloadThroughput: 1.6e6 / 8, uploadThroughput: 0.75e6 / 8 };
const TYPES: Record<string, string> = {
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.svg': 'image/svg+xml',
  '.woff2': 'font/woff2',
  '.html': 'text/html',
};

interface Times {
  /** No placeholder and no missing picture is in sight any more. */
  complete: number;
  /** The loading block begins to fade. */
  shown: number;
}

/** Notes both moments in the page, in milliseconds from the start of its loading. */
function watchFirstScreen(): void {
  const times: Partial<Times> = {};
  Object.assign(window, { times });
  const isInSight = (element: Element) => {
    const { top, bottom, left, right } = element.getBoundingClientRect();
    return bottom > 0 && top < innerHeight && right > 0 && left < innerWidth && bottom > top;
  };
  const check = () => {
    const viewer = document.querySelector('qov-corvana-content-viewer');
    const pictures = [...(viewer?.querySelectorAll('img') ?? [])].filter(isInSight);
    const placeholders = [...(viewer?.querySelectorAll('ion-skeleton-text, .bone, li > i') ?? [])].filter(
      isInSight,
    );
    const isComplete =
      pictures.length > 0 && pictures.every((picture) => picture.complete && picture.naturalWidth > 0);
    if (isComplete && placeholders.length === 0) times.complete ??= performance.now();
    if (document.querySelector('#main-loading.fadeOut')) times.shown ??= performance.now();
    if (!times.complete || !times.shown) requestAnimationFrame(check);
  };
  requestAnimationFrame(check);
}

async function measure(run: number): Promise<Times> {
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
  const handle = await page.waitForFunction(() => {
    const { times } = window as unknown as { times: Partial<Times> };
    return times.complete && times.shown ? times : undefined;
  });
  await page.screenshot({ path: `test-results/home-${run}.png` });
  const times = (await handle.jsonValue()) as Times;
  await browser.close();
  return times;
}

const server = spawn('node', ['server/main.ts', '--test'], { env: { ...process.env, PORT: String(PORT) } });
try {
  await wait(1500);
  let inTime = 0;
  for (let run = 1; run <= RUNS; run++) {
    const { complete, shown } = await measure(run);
    if (complete <= shown) inTime++;
    console.info(
      `run ${run}: first screen complete after ${Math.round(complete)} ms, shown after ${Math.round(shown)} ms`,
    );
  }
  console.info(`complete when the loading block faded in ${inTime} of ${RUNS} runs`);
} finally {
  server.kill();
}
