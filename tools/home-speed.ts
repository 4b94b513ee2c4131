/**
 * Measures how soon the home page is visible. `npm run bench:home` builds the app and runs this.
 * - On a first visit with a slow phone, which fetches every file: the page is to be visible within 1.85 times the time
 *   of a bare page with the same framework and controls.
 * - What the customer sees: the loading block is to fade within 100 ms of the complete first screen, and not before.
 */
import { execFileSync, spawn } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { extname, join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { chromium, devices, type BrowserContext } from '@playwright/test';
import { ensureChromium } from './chromium.ts';

const APP = 'dist/app';
const BARE = 'dist/bare';
const PORT = 4390;
const RUNS = 5;
const shop = `http://localhost:${PORT}`;
const bare = `http://localhost:${PORT + 1}`;
const FAST_3G = { offline: false, latency: 150, downloadThroughput: 1.6e6 / 8, uploadThroughput: 0.75e6 / 8 };
/** A phone as quick as this machine, and a mid-range one with a poor network. */
const QUICK = { slowdown: 1 };
const SLOW = { slowdown: 4, network: FAST_3G };
const TYPES: Record<string, string> = {
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.svg': 'image/svg+xml',
  '.woff2': 'font/woff2',
  '.html': 'text/html',
};

interface Times {
  /** The page's own content is in sight. */
  stands: number;
  /** No placeholder and no missing picture is in sight any more. */
  complete: number;
  /** The loading block, `#main-loading`, begins to fade. */
  shown: number;
}

/** Runs in the page and records these times, in milliseconds since the page began to load. */
function watchFirstScreen(): void {
  const times: Partial<Times> = {};
  Object.assign(window, { times });
  const isInSight = (element: Element) => {
    const { top, bottom, left, right } = element.getBoundingClientRect();
    return bottom > 0 && top < innerHeight && right > 0 && left < innerWidth && bottom > top;
  };
  const check = () => {
    const viewer = document.querySelector('qov-corvana-content-viewer, bare-screen');
    const inSight = [...(viewer?.querySelectorAll('*') ?? [])].filter(isInSight);
    if (inSight.some((element) => element.textContent?.trim())) times.stands ??= performance.now();
    const pictures = inSight.filter((element) => element instanceof HTMLImageElement);
    const hasPlaceholder = inSight.some((element) => element.matches('ion-skeleton-text, .bone, li > i'));
    const isComplete =
      pictures.length > 0 && pictures.every((picture) => picture.complete && picture.naturalWidth > 0);
    if (isComplete && !hasPlaceholder) times.complete ??= performance.now();
    if (document.querySelector('#main-loading.fadeOut')) times.shown ??= performance.now();
    if (!times.complete || !times.shown) requestAnimationFrame(check);
  };
  requestAnimationFrame(check);
}

/** Opens the home page on a new emulated phone, and waits until the times named in `moments` are recorded. */
async function measure(
  origin: string,
  moments: (keyof Times)[],
  { slowdown, network }: { slowdown: number; network?: typeof FAST_3G } = SLOW,
  prepare?: (context: BrowserContext) => Promise<unknown>,
): Promise<Times> {
  const browser = await chromium.launch({ executablePath: ensureChromium() });
  const context = await browser.newContext({ ...devices['Pixel 7'], locale: 'pt-BR', baseURL: origin });
  await context.addInitScript(() => {
    localStorage.setItem('onboarding', 'done');
    localStorage.setItem('warehouse_id', '1');
  });
  await context.addInitScript(watchFirstScreen);
  await prepare?.(context);
  const page = await context.newPage();
  const phone = await context.newCDPSession(page);
  await phone.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
  await phone.send('Network.enable');
  if (network) await phone.send('Network.emulateNetworkConditions', network);
  await page.goto('/home', { waitUntil: 'commit' });
  const handle = await page.waitForFunction((awaited: string[]) => {
    const { times } = window as unknown as { times: object };
    return awaited.every((moment) => moment in times) ? times : undefined;
  }, moments);
  const times = (await handle.jsonValue()) as Times;
  await browser.close();
  return times;
}

/** Answers the app's own files at once, as on a phone where it is installed. */
const installApp = (context: BrowserContext) =>
  context.route(
    ({ pathname }) => !/^\/(api|media)\//.test(pathname),
    (route) => {
      const { pathname } = new URL(route.request().url());
      const file = extname(pathname) ? pathname : '/index.html';
      return route.fulfill({ body: readFileSync(join(APP, file)), contentType: TYPES[extname(file)] });
    },
  );

async function measureStart(name: string, ...phone: [typeof SLOW | typeof QUICK, typeof installApp?]) {
  const starts: Times[] = [];
  while (starts.length < RUNS) starts.push(await measure(shop, ['complete', 'shown'], ...phone));
  const delays = starts.map(({ complete, shown }) => Math.round(shown - complete));
  console.info(
    `${name}, median of ${RUNS} runs: shown after ${Math.round(middleOf(starts.map(({ shown }) => shown)))} ms, ` +
      `${middleOf(delays)} ms after it was complete (${delays.join(', ')})`,
  );
}

async function measureFirstVisit(): Promise<void> {
  const times = { shop: [] as number[], bare: [] as number[] };
  // Measured in turns, so that other load on the machine slows both. The first run is left out, since the server
  // compresses its files then.
  for (let run = 0; run <= RUNS; run++)
    for (const [name, origin] of Object.entries({ bare, shop }) as [keyof typeof times, string][]) {
      const { stands } = await measure(origin, ['stands']);
      if (run) times[name].push(stands);
    }
  const [ours, least] = [middleOf(times.shop), middleOf(times.bare)];
  console.info(
    `first visit, median of ${RUNS} runs: home stands after ${Math.round(ours)} ms, ` +
      `a bare page after ${Math.round(least)} ms: ${(ours / least).toFixed(2)} times, where the goal is 1.85`,
  );
}

const middleOf = (times: number[]) => times.sort((one, other) => one - other)[times.length >> 1]!;

const serve = (folder: string, port: number) =>
  spawn('node', ['server/main.ts', '--test'], {
    env: { ...process.env, PORT: String(port), APP_DIST: folder },
  });

execFileSync('ng', ['build', '--configuration', 'production,bare'], { shell: process.platform === 'win32' });
const servers = [serve(APP, PORT), serve(BARE, PORT + 1)];
try {
  await wait(1500);
  await measureFirstVisit();
  await measureStart('quick phone', QUICK);
  await measureStart('slow phone', SLOW);
  await measureStart('slow phone with the installed app', SLOW, installApp);
} finally {
  for (const server of servers) server.kill();
}
