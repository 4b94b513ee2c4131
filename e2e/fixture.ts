import {
  test as base,
  type APIRequestContext,
  type APIResponse,
  type BrowserContext,
  type Page,
} from '@playwright/test';
import { DRAW_DELAY, isMachineBusy, SLOWDOWN } from './machine.ts';

export { expect } from '@playwright/test';

/** A failure of the next API requests that match; see `server/testing.ts`. */
interface Fault {
  method?: string;
  path: string;
  times?: number;
  delay?: number;
  isHeld?: boolean;
  status?: number;
  body?: unknown;
  drop?: 'before' | 'after';
}

interface SeenRequest {
  method: string;
  path: string;
  query: Record<string, string>;
  headers: Record<string, string>;
  body: unknown;
  status?: number;
}

type Row = Record<string, unknown> & { id: string };

/** The test's own copy of the store server. */
export class StoreServer {
  private readonly api: APIRequestContext;

  constructor(api: APIRequestContext) {
    this.api = api;
  }

  async fault(fault: Fault): Promise<void> {
    await this.send('post', '/test/faults', fault);
  }

  /** Lets the requests go on that a fault holds or would hold. */
  async release(): Promise<void> {
    await this.send('delete', '/test/held');
  }

  async healFaults(): Promise<void> {
    await this.send('delete', '/test/faults');
  }

  /** The requests that the app has sent so far, oldest first. */
  async requests(method?: string, path?: string | RegExp): Promise<SeenRequest[]> {
    const seen = (await this.read('/test/requests')) as SeenRequest[];
    const matches = (asked: string) => (typeof path === 'string' ? asked === path : path!.test(asked));
    return seen.filter((one) => (!method || one.method === method) && (!path || matches(one.path)));
  }

  async records(type: string, fields: Record<string, string> = {}): Promise<Row[]> {
    return (await this.read(`/test/records/${type}`, fields)) as Row[];
  }

  async create(type: string, values: Record<string, unknown>): Promise<Row> {
    return (await (await this.send('post', `/test/records/${type}`, values)).json()) as Row;
  }

  async change(type: string, id: string, values: Record<string, unknown>): Promise<void> {
    await this.send('patch', `/test/records/${type}/${id}`, values);
  }

  async remove(type: string, id: string): Promise<void> {
    await this.send('delete', `/test/records/${type}/${id}`);
  }

  async configure(values: Record<string, unknown>, group = 'store_manager_config'): Promise<void> {
    await this.send('patch', `/test/settings/${group}`, values);
  }

  /** The password codes and links that were "sent", latest last. */
  async codes(): Promise<{ email: string; code: string; link: string }[]> {
    return (await this.read('/test/codes')) as { email: string; code: string; link: string }[];
  }

  async forgetPassword(email: string): Promise<void> {
    await this.send('post', '/api/user/forget-password/', { email });
  }

  /** Signs the user in at each load of the page from now on, even after a sign-out. Returns the token. */
  async signIn(page: Page, username: string, password: string): Promise<string> {
    const login = { username_or_email: username, password };
    const answer = await this.send('post', '/api/token/', login);
    const { data } = (await answer.json()) as { data: { token: string } };
    await page.addInitScript((token) => localStorage.setItem('auth_app_token', token), data.token);
    return data.token;
  }

  private async read(path: string, params: Record<string, string> = {}): Promise<unknown> {
    return (await this.api.get(path, { params, failOnStatusCode: true })).json();
  }

  /** A refused step fails the test where it stands, not at whatever misses its effect later. */
  private send(method: 'post' | 'patch' | 'delete', path: string, data?: unknown): Promise<APIResponse> {
    return this.api[method](path, { data, failOnStatusCode: true });
  }
}

/** Lets the app open as for a customer who has seen the welcome and chosen a store. */
export const knowTheShop = (page: Page, store = '1') =>
  page.addInitScript((chosen) => {
    localStorage.setItem('onboarding', 'done');
    localStorage.setItem('warehouse_id', localStorage.getItem('warehouse_id') ?? chosen);
  }, store);

/** Makes the app find no idle time to preload other screens, as under a constant animation. */
export const preventPreloading = (page: Page) =>
  page.addInitScript(() => {
    const deadline = { didTimeout: false, timeRemaining: () => 15 };
    window.requestIdleCallback = (act) => window.setTimeout(() => act(deadline), 50);
  });

async function slowDown(page: Page): Promise<void> {
  if (SLOWDOWN === 1) return;
  const phone = await page.context().newCDPSession(page);
  await phone.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
}

/** Runs in the page: delays every callback that waits for the next frame or the next task. */
function drawLate(delay: number): void {
  const wait = window.setTimeout.bind(window);
  Object.assign(window, {
    setTimeout: (run: TimerHandler, time = 0, ...values: unknown[]) => wait(run, time || delay, ...values),
    requestAnimationFrame: (run: FrameRequestCallback) => wait(() => run(performance.now()), delay),
    cancelAnimationFrame: window.clearTimeout.bind(window),
  });
}

/** Runs in the page: the first screen can be seen and tapped as soon as it is there. */
function leaveOutLoadingBlock(): void {
  const styles = new CSSStyleSheet();
  styles.replaceSync('#main-loading { display: none !important }');
  document.adoptedStyleSheets = [styles];
}

interface Options {
  /** Whether the app starts under its loading block, as customers see it: two seconds that few tests need. */
  hasLoadingBlock: boolean;
}

interface Fixtures {
  server: StoreServer;
  /** Opens the shop on one more phone, for somebody else or for the same person. */
  newPhone: () => Promise<Page>;
  /** Says with a failure that the machine was too slow, if it was. */
  machineCheck: void;
}

async function prepare(context: BrowserContext, hasLoadingBlock: boolean): Promise<void> {
  if (DRAW_DELAY) await context.addInitScript(drawLate, DRAW_DELAY);
  if (!hasLoadingBlock) await context.addInitScript(leaveOutLoadingBlock);
}

export const test = base.extend<Options & Fixtures>({
  hasLoadingBlock: [false, { option: true }],
  context: async ({ context, hasLoadingBlock }, use) => {
    await prepare(context, hasLoadingBlock);
    await use(context);
  },
  page: async ({ page }, use) => {
    await slowDown(page);
    await use(page);
  },
  newPhone: async ({ browser, hasLoadingBlock }, use) => {
    const phones: Page[] = [];
    await use(async () => {
      const phone = await browser.newPage();
      phones.push(phone);
      await prepare(phone.context(), hasLoadingBlock);
      await slowDown(phone);
      return phone;
    });
    for (const phone of phones) await phone.close();
  },
  extraHTTPHeaders: async ({}, use, { testId, retry }) => use({ 'x-world': `${testId} ${retry}` }),
  server: async ({ request }, use) => use(new StoreServer(request)),
  machineCheck: [
    async ({}, use, testInfo) => {
      await use();
      if (testInfo.status !== testInfo.expectedStatus && isMachineBusy())
        throw new Error(
          'The machine was too slow: other programs keep its processors busy. Try again later.',
        );
    },
    { auto: true },
  ],
});
