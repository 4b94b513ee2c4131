import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { WidgetPostLoopComponent } from './widget-post-loop.component';

describe('WidgetPostLoopComponent', () => {
  let server: HttpTestingController;
  let posts: ComponentFixture<WidgetPostLoopComponent>;
  let reachEnd: (sights?: { isIntersecting: boolean }[]) => void;

  afterEach(() => vi.unstubAllGlobals());

  beforeEach(() => {
    vi.stubGlobal(
      'IntersectionObserver',
      class {
        constructor(report: typeof reachEnd) {
          reachEnd = () => report([{ isIntersecting: true }]);
        }
        observe() {}
        disconnect() {}
      },
    );
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting(), provideRouter([])],
    });
    server = TestBed.inject(HttpTestingController);
    posts = TestBed.createComponent(WidgetPostLoopComponent);
  });

  const page = (number: number) =>
    server.expectOne((request) => request.url.includes(`page[number]=${number}`));
  const answer = (number: number, attributes: object = {}) => ({
    data: [
      { type: 'Page', id: String(number), attributes: { title: `Post ${number}`, slug: 'p', ...attributes } },
    ],
    meta: { pagination: { page: number, pages: 2, count: 11 } },
  });
  const text = async () => {
    await posts.whenStable();
    return (posts.nativeElement as HTMLElement).textContent.replace(/\s+/g, '');
  };
  it('brings the next posts as the customer nears the end', async () => {
    posts.detectChanges();
    page(1).flush(answer(1));
    await posts.whenStable();
    reachEnd();
    page(2).flush(answer(2));
    expect(await text()).toMatch(/Post1.*Post2/);
  });

  it.each([
    { inputs: {}, shows: 'AnaPost1Curto' },
    { inputs: { author: '' }, shows: 'Post1Curto' },
    { inputs: { author: 'false', title: '' }, shows: 'AnaCurto' },
    { inputs: { content: 'complete' }, shows: `AnaPost1${'x'.repeat(200)}Ler` },
    { inputs: { content: 'none', button_text: 'Ver' }, shows: 'AnaPost1Ver' },
  ])('shows "$shows" for $inputs', async ({ inputs, shows }) => {
    for (const [name, value] of Object.entries({ date: '', ...inputs }))
      posts.componentRef.setInput(name, value);
    posts.detectChanges();
    page(1).flush(answer(1, { author: 'Ana', summary: 'Curto', content: 'x'.repeat(300) }));
    expect(await text()).toContain(shows);
  });
});
