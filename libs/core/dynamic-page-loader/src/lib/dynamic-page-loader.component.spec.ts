/*
 * Runs the page screen with the real resolver and `PageFinder`, while the route, the server lookup
 * and the SEO and user services are faked. `enter` passes a resolver result through the route data
 * to a new component, and each lookup waits in `asked` until the test answers it. A test can thus
 * choose the order of the answers and look at the screen between them.
 */
import { ApplicationRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { PageModel } from '@qov/core/cms';
import { ErrorResponse } from '@qov/core/data';
import { type BrevaneDataStore, ClientUserService, QOVConfig, SEOService } from '@qov/core/services';
import { BehaviorSubject, NEVER } from 'rxjs';
import { CoreDynamicPageLoaderComponent } from './dynamic-page-loader.component';
import { CoreDynamicPageLoaderResolver } from './dynamic-page-loader.resolver';
import { PageFinder } from './page-finder.service';

const missing = new ErrorResponse(404, [{ status: '404' }]);
const broken = new ErrorResponse(500, [{ status: '500' }]);
const unreachable = new ErrorResponse(0);

describe('CoreDynamicPageLoaderComponent', () => {
  /** The lookups that the server has not answered, oldest first. */
  let asked: { path: string; answer: (page: string | ErrorResponse) => void }[];
  // Replays its last value, so a component created after `enter` publishes the page still receives
  // it in its constructor.
  const route = { data: new BehaviorSubject<Record<string, unknown>>({}) };

  const page = (content: string) => Object.assign(new PageModel({} as BrevaneDataStore), { content });

  beforeEach(() => {
    asked = [];
    route.data.next({});
    const getPage = (segments: { path: string }[]) =>
      new Promise((resolve, reject) => {
        const path = segments.map((segment) => segment.path).join('|');
        asked.push({
          path,
          answer: (given) => (typeof given === 'string' ? resolve(page(given)) : reject(given)),
        });
      });
    // `NEVER` keeps page titles and cookie changes out of play, so lookups come from nothing but
    // the tests' own calls.
    TestBed.configureTestingModule({
      providers: [
        { provide: ActivatedRoute, useValue: route },
        { provide: QOVConfig, useValue: { getPage } },
        { provide: SEOService, useValue: { onSeoReadyChanges: NEVER } },
        { provide: ClientUserService, useValue: { clientCookieChange: NEVER } },
      ],
    });
  });

  function enter(url: string) {
    const page = TestBed.inject(CoreDynamicPageLoaderResolver).resolve({} as never, { url } as never);
    route.data.next({ page });
    return TestBed.createComponent(CoreDynamicPageLoaderComponent).componentInstance;
  }

  async function open(url: string, answer: string | ErrorResponse) {
    const screen = enter(url);
    // Takes the lookup out of the list, so that the next request of a test is `asked[0]` again.
    asked.pop()!.answer(answer);
    await TestBed.inject(ApplicationRef).whenStable();
    await vi.waitFor(() => expect(screen['loading']()).toBe(false));
    return screen;
  }

  it.each([
    {
      when: 'the server has no such page',
      first: missing,
      content: '<qov-error-404></qov-error-404>',
      failed: false,
    },
    { when: 'the server fails', first: broken, content: '', failed: true },
    { when: 'no answer comes', first: unreachable, content: '', failed: true },
  ])(
    'tells what is wrong when $when, and shows the page once it comes',
    async ({ first, content, failed }) => {
      const screen = await open('/sobre?x=1', first);
      expect([screen.content(), screen['failed']()]).toEqual([content, failed]);
      const reload = screen.reloadPage();
      // `reloadPage` has sent its lookup by the time it returns, so the answer can be given here.
      // Awaiting `reload` before this line would hang.
      asked.pop()!.answer('Sobre');
      await reload;
      expect([screen.content(), screen['failed']()]).toEqual(['Sobre', false]);
    },
  );

  it('keeps its page while the server cannot be reached', async () => {
    const screen = await open('/home/ofertas', 'Ofertas');
    const reload = screen.reloadPage();
    expect(asked[0]!.path).toBe('home|ofertas');
    asked.pop()!.answer(unreachable);
    await reload;
    expect([screen.content(), screen['failed']()]).toEqual(['Ofertas', false]);
  });

  it('ignores an answer that is older than what it shows', async () => {
    const screen = await open('/home', 'Início');
    localStorage.setItem('warehouse_id', '1');
    const first = screen.reloadPage();
    // Another store gives another key, `2/home` instead of `1/home`, so the second reload sends
    // its own lookup rather than sharing the first one.
    localStorage.setItem('warehouse_id', '2');
    const second = screen.reloadPage();
    asked[1]!.answer('Loja 2');
    await second;
    // Opening used the numbers 1 and 2, so the reloads are 3 and 4. The answer to 4 raised `shown`
    // to 4, and 3 is now dropped.
    asked[0]!.answer('Loja 1');
    await first;
    // Comes before the expectation, so that a failure there leaves no chosen store behind for
    // later tests.
    localStorage.clear();
    expect(screen.content()).toBe('Loja 2');
  });

  it('opens before its page comes, and takes over what was asked ahead for the start of the app', async () => {
    TestBed.inject(PageFinder).prepare('/home');
    const screen = enter('/home');
    expect([screen['loading'](), asked.length]).toEqual([true, 1]);
    asked[0]!.answer('Início');
    await vi.waitFor(() => expect(screen.content()).toBe('Início'));
    expect(screen['loading']()).toBe(false);

    // The first visit dropped the prepared requests, so this call sends nothing. The second lookup
    // comes from `enter`.
    TestBed.inject(PageFinder).prepare('/home');
    enter('/home');
    expect(asked).toHaveLength(2);
  });

  it('shows a page that was seen before at once, and then as it is now', async () => {
    await open('/home', 'Antes');
    const screen = enter('/home');
    // The remembered page is set while the constructor runs, so it can be read without waiting.
    // The one open lookup is the request for the current version.
    expect([screen.content(), screen['loading'](), asked.length]).toEqual(['Antes', false, 1]);
    asked[0]!.answer('Agora');
    await vi.waitFor(() => expect(screen.content()).toBe('Agora'));
  });
});
