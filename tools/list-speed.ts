/**
 * Measures the things by which long lists make a mid-range phone slow. `npm run bench:lists` builds the app
 * and runs this.
 * - Frames: a category of 500 products is flung to its end with the processor slowed four times. 95 of 100
 *   frames are to come within 20 ms. An empty page, scrolled just before, tells what the machine can do.
 * - Cart: it is opened with 60 lines, the processor slowed four times. The next frame is to come within 200 ms of the
 *   tap.
 * - Memory: twenty pages are opened and left again. The browser's count of nodes is to end within a quarter of
 *   where it began.
 */
import { spawn } from 'node:child_process';
import { setTimeout as wait } from 'node:timers/promises';
import { chromium, devices, type Browser, type CDPSession, type Locator, type Page } from '@playwright/test';
import { ensureChromium } from './chromium.ts';

const PORT = 4391;
const CATEGORY = '1';
const PRODUCTS = 500;
/** The path of the list to be measured. The command line can name another one. */
const LIST = process.argv[2] ?? `/shopping/category/${CATEGORY}`;
const CART_LINES = 60;
/** Pixels per second, as when a thumb flings a long list. */
const SCROLL_SPEED = 3000;
const SMOOTH_FRAME_MS = 20;
/** For each text, the test opens a category and its second product, then a search and its second product. */
const SEARCHES = ['arroz', 'leite', 'pão', 'suco', 'queijo'];

/** Ionic's own type comes with its library, which Node does not load. */
type Content = HTMLElement & { getScrollElement(): Promise<HTMLElement> };

interface Phone {
  page: Page;
  browser: CDPSession;
}

async function openPhone(browser: Browser): Promise<Phone> {
  const context = await browser.newContext({
    ...devices['Pixel 7'],
    locale: 'pt-BR',
    baseURL: `http://localhost:${PORT}`,
  });
  await context.addInitScript(() => {
    localStorage.setItem('onboarding', 'done');
    localStorage.setItem('warehouse_id', '1');
  });
  const page = await context.newPage();
  return { page, browser: await context.newCDPSession(page) };
}

/** Scrolls until `isAtEnd` and tells how many frames were smooth, and how long the slowest one took. */
async function measureFrames(
  name: string,
  { page, browser }: Phone,
  isAtEnd: () => Promise<boolean>,
): Promise<void> {
  await browser.send('Emulation.setCPUThrottlingRate', { rate: 4 });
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
  do
    await browser.send('Input.synthesizeScrollGesture', {
      x: 200,
      y: 600,
      yDistance: -SCROLL_SPEED,
      speed: SCROLL_SPEED,
      gestureSourceType: 'mouse',
    });
  while (!(await isAtEnd()));
  const frames = (await page.evaluate(() => (window as unknown as { frames: number[] }).frames)).slice(1);
  const smooth = frames.filter((frame) => frame <= SMOOTH_FRAME_MS).length;
  console.info(
    `${name}: ${((smooth / frames.length) * 100).toFixed(1)} of 100 frames within ${SMOOTH_FRAME_MS} ms, ` +
      `the slowest ${Math.round(Math.max(...frames))} ms`,
  );
}

async function measureEmptyPage(browser: Browser): Promise<void> {
  const phone = await openPhone(browser);
  await phone.page.setContent('<div style="height: 30000px"></div>');
  const isAtEnd = () => phone.page.evaluate(() => scrollY + innerHeight >= document.body.scrollHeight - 20);
  await measureFrames('Empty page', phone, isAtEnd);
  await phone.page.context().close();
}

const isBuyable = (product: Locator) => product.getByRole('button', { name: /^Comprar/ }).waitFor();

async function measureList(browser: Browser): Promise<void> {
  const phone = await openPhone(browser);
  const { page } = phone;
  await page.request.post(`/test/categories/${CATEGORY}`, { data: { products: PRODUCTS } });
  await page.goto(LIST);
  await isBuyable(page.locator('qov-product-listing [role=listitem]').first());
  await wait(2000);
  await measureFrames(LIST, phone, () =>
    page.evaluate(async () => {
      const contents = [...document.querySelectorAll<Content>('ion-content')];
      const scroller = await contents.find((one) => one.offsetParent)!.getScrollElement();
      const isComplete = !document.querySelector('qov-more [role=status]');
      return isComplete && scroller.scrollTop + scroller.clientHeight >= scroller.scrollHeight - 2;
    }),
  );
  await page.context().close();
}

async function measureCart(browser: Browser): Promise<void> {
  const { page, browser: inspector } = await openPhone(browser);
  const { request } = page;
  const create = async (type: string, data: object) =>
    (await request.post(`/test/records/${type}`, { data })).json();
  const token = 'full';
  const cart = await create('Cart', { warehouse: '1', status: 'open', token, extra_data: {}, terms: [] });
  const stock = await (await request.get('/test/records/Inventory?warehouse=1')).json();
  for (const { product } of stock.slice(0, CART_LINES))
    await create('CartItem', { cart: cart.id, product, quantity: 2 });
  await page.addInitScript((token) => {
    localStorage.setItem('_shoppingCart', JSON.stringify({ token }));
  }, token);
  await page.goto('/home');
  const link = page.getByRole('link', { name: 'Ver carrinho' });
  const isComplete = () =>
    page
      .locator('market-cart article')
      .nth(CART_LINES - 1)
      .waitFor();
  // The first visit fetches the code of the page.
  await link.tap();
  await isComplete();
  await page.getByRole('button', { name: 'Voltar' }).tap();
  await page.locator('market-cart').waitFor({ state: 'detached' });
  await wait(2000);
  await inspector.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  const delay = page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        const isTap = ({ name }: PerformanceEntry) => name === 'click';
        const watcher = new PerformanceObserver((events) => {
          const tap = events.getEntries().find(isTap);
          if (tap) resolve(tap.duration);
        });
        watcher.observe({ type: 'event', durationThreshold: 16 } as PerformanceObserverInit);
      }),
  );
  await link.tap();
  console.info(`Cart of ${CART_LINES} lines: the next frame ${await delay} ms after the tap`);
  await isComplete();
  await page.context().close();
}

/** Opens a product of the list that is shown, and closes it. */
async function lookAtProduct(page: Page): Promise<void> {
  const product = page.locator('.ion-page:not(.ion-page-hidden) qov-product-a2').nth(1);
  await isBuyable(product);
  await product.getByRole('heading').click();
  const details = page.locator('ion-modal');
  await isBuyable(details.locator('ion-footer'));
  await details.getByRole('button', { name: 'Fechar' }).click();
  await details.waitFor({ state: 'detached' });
}

async function measureMemory(browser: Browser): Promise<void> {
  const { page, browser: inspector } = await openPhone(browser);
  const categories = page.locator('qov-market-categories li a');
  const countNodes = async () => {
    await categories.first().waitFor();
    // Pages are removed some time after the customer leaves them, later on a busy machine. Only a leak stays.
    let [before, nodes] = [Infinity, Infinity];
    do {
      await wait(5000);
      await inspector.send('HeapProfiler.collectGarbage');
      [before, nodes] = [nodes, (await inspector.send('Memory.getDOMCounters')).nodes];
    } while (nodes < before);
    return nodes;
  };
  await page.goto('/shopping/categories');
  const before = await countNodes();
  for (const [round, text] of SEARCHES.entries()) {
    await categories.nth(round).click();
    await lookAtProduct(page);
    await page.getByRole('button', { name: 'Voltar' }).click();
    await page.getByRole('tab', { name: 'BUSCA' }).click();
    await page.getByRole('searchbox').fill(text);
    await page.keyboard.press('Enter');
    await lookAtProduct(page);
    await page.getByRole('tab', { name: 'CATEGORIAS' }).click();
  }
  console.info(`Nodes: ${before} before ${4 * SEARCHES.length} pages, ${await countNodes()} after them`);
  await page.context().close();
}

const server = spawn('node', ['server/main.ts', '--test'], { env: { ...process.env, PORT: String(PORT) } });
try {
  await wait(1500);
  const browser = await chromium.launch({ executablePath: ensureChromium() });
  await measureEmptyPage(browser);
  await measureList(browser);
  await measureCart(browser);
  await measureMemory(browser);
  await browser.close();
} finally {
  server.kill();
}
