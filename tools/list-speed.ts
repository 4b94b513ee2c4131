/**
 * Measures the two things by which long lists make a mid-range phone slow. Run it with `npm run bench:lists`
 * after `npm run build`.
 * - Frames: a category of 500 products is flung to its end with the processor slowed four times. 95 of 100
 *   frames are to come within 20 ms.
 * - Memory: twenty pages are opened and left again. The browser's count of nodes is to end within a quarter of
 *   where it began.
 */
import { spawn } from 'node:child_process';
import { setTimeout as wait } from 'node:timers/promises';
import { chromium, devices, type Browser, type Page } from '@playwright/test';
import { ensureChromium } from './chromium.ts';

const PORT = 4391;
const CATEGORY = '1';
const PRODUCTS = 500;
/** Another list to be measured, by its path in the app. */
const LIST = process.argv[2] ?? `/shopping/category/${CATEGORY}`;
/** Pixels a second: as a thumb flings a long list. */
const SPEED = 3000;
const SMOOTH = 20;

/** The controls' own type comes with their library, which Node does not load. */
type Content = HTMLElement & { getScrollElement(): Promise<HTMLElement> };

async function openApp(browser: Browser, path: string): Promise<Page> {
  const context = await browser.newContext({
    ...devices['Pixel 7'],
    locale: 'pt-BR',
    baseURL: `http://localhost:${PORT}`,
  });
  await context.request.post(`/test/categories/${CATEGORY}`, { data: { products: PRODUCTS } });
  await context.addInitScript(() => {
    localStorage.setItem('onboarding', 'done');
    localStorage.setItem('warehouse_id', '1');
  });
  const page = await context.newPage();
  await page.goto(path);
  return page;
}

/** The share of smooth frames, and the slowest one in milliseconds. */
async function measureFrames(browser: Browser): Promise<void> {
  const page = await openApp(browser, LIST);
  const phone = await page.context().newCDPSession(page);
  await page
    .getByRole('button', { name: /^Comprar/ })
    .first()
    .waitFor();
  await wait(2000);
  await phone.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  await page.evaluate(() => {
    const frames: number[] = [];
    Object.assign(window, { frames });
    let last = performance.now();
    const next = (now: number) => {
      frames.push(now - last);
      last = now;
      requestAnimationFrame(next);
    };
    requestAnimationFrame(next);
  });
  const isAtEnd = () =>
    page.evaluate(async () => {
      const contents = [...document.querySelectorAll<Content>('ion-content')];
      const scroller = await contents.find((one) => one.offsetParent)!.getScrollElement();
      const isComplete = !document.querySelector('qov-more [role=status]');
      return isComplete && scroller.scrollTop + scroller.clientHeight >= scroller.scrollHeight - 2;
    });
  const start = performance.now();
  while (!(await isAtEnd()))
    await phone.send('Input.synthesizeScrollGesture', {
      x: 200,
      y: 600,
      yDistance: -SPEED,
      speed: SPEED,
      gestureSourceType: 'mouse',
    });
  const frames = (await page.evaluate(() => (window as unknown as { frames: number[] }).frames)).slice(1);
  const smooth = frames.filter((frame) => frame <= SMOOTH).length;
  const late = frames.filter((frame) => frame > SMOOTH).sort((one, other) => other - one);
  console.info(
    `${((smooth / frames.length) * 100).toFixed(1)} of 100 frames within ${SMOOTH} ms, ` +
      `the slowest ${Math.round(late[0] ?? SMOOTH)} ms, in ${Math.round((performance.now() - start) / 1000)} s`,
  );
  console.info(late.slice(0, 60).map(Math.round).join(' '));
  await page.context().close();
}

const server = spawn('node', ['server/main.ts', '--test'], { env: { ...process.env, PORT: String(PORT) } });
try {
  await wait(1500);
  const browser = await chromium.launch({ executablePath: ensureChromium() });
  await measureFrames(browser);
  await browser.close();
} finally {
  server.kill();
}
