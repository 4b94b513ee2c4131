import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { WidgetPostLoopComponent } from './widget-post-loop.component';

describe('WidgetPostLoopComponent', () => {
  let server: HttpTestingController;
  let posts: ComponentFixture<WidgetPostLoopComponent>;

  beforeEach(() => {
    // The scroll misses its page.
    vi.spyOn(console, 'error').mockReturnValue();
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
    return (posts.nativeElement as HTMLElement).textContent!.replace(/\s+/g, '');
  };
  const scrollToEnd = async () => {
    await posts.whenStable();
    const scroll = (posts.nativeElement as HTMLElement).querySelector('ion-infinite-scroll')!;
    const complete = vi.fn(async () => undefined);
    Object.assign(scroll, { complete });
    scroll.dispatchEvent(new CustomEvent('ionInfinite'));
    return complete;
  };

  it('asks again for a page that failed to come', async () => {
    posts.detectChanges();
    page(1).flush(answer(1));
    const complete = await scrollToEnd();
    page(2).flush(null, { status: 500, statusText: 'Error' });
    expect(complete).toHaveBeenCalled();
    await scrollToEnd();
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
