/*
 * Renders pages of HTML in the viewer with a small registry of test components, and checks what
 * reaches the DOM, which errors are reported and where taps lead. Some of the components read the
 * shared `news` signal, whose change makes them render again after their creation, and a static
 * counter records destroyed cards; both are reset before each test. Pages are built
 * asynchronously, so the tests let the viewer take in the new content first and then wait for its
 * `built` promise.
 */
import {
  afterNextRender,
  Component,
  ErrorHandler,
  input,
  signal,
  type OnDestroy,
  type Type,
} from '@angular/core';
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { Router } from '@angular/router';
import { QOVConfig } from '@qov/core/services';
import { ContentViewer } from './content-viewer.component';
import { EmbeddedComponents } from './embedded-components';

const news = signal('');

@Component({
  selector: 'shop-card',
  template: `<b>{{ title() }}</b
    ><ng-content />{{ news() }}`,
})
class CardComponent implements OnDestroy {
  readonly title = input('');
  readonly news = news;
  /** Not an input: an attribute of the tag must not set it. */
  secret = '';
  static ended = 0;

  ngOnDestroy(): void {
    CardComponent.ended++;
  }
}

/**
 * Empty `news` is falsy, so the first rendering succeeds and `fail` runs only once a test sets a
 * text.
 */
@Component({ selector: 'shop-broken', template: `{{ news() && fail() }}` })
class BrokenComponent {
  /**
   * Throws while the viewer sets the input, when the component already exists and has to be
   * destroyed again.
   */
  readonly title = input('', { transform: (text: string) => (text === 'bad' ? this.fail() : text) });
  readonly news = news;

  fail(): string {
    throw new Error('broken');
  }
}

@Component({ selector: 'shop-unborn', template: '' })
class UnbornComponent {
  /**
   * Fails inside `createComponent`, so the viewer has no component to destroy and only empties the
   * tag.
   */
  constructor() {
    throw new Error('unborn');
  }
}

@Component({ selector: 'shop-measured', template: `{{ width() }}` })
class MeasuredComponent {
  readonly width = signal('?');

  /**
   * The width is set after the first rendering, so it shows only if the viewer has attached the
   * component to the application, which then draws it again.
   */
  constructor() {
    afterNextRender(() => this.width.set('wide'));
  }
}

describe('ContentViewer', () => {
  const failures: unknown[] = [];
  let viewer: ComponentFixture<ContentViewer>;

  afterEach(() => vi.unstubAllGlobals());

  // The order matters: `built` is replaced when the viewer's effect handles the new content, so
  // reading it earlier would give the promise of the page before. Empty content starts no build
  // and leaves `built` as it was.
  const show = async (html: string) => {
    viewer.componentRef.setInput('content', html);
    await viewer.whenStable();
    await viewer.componentInstance.built;
    return viewer.nativeElement as HTMLElement;
  };

  beforeEach(() => {
    failures.length = 0;
    news.set('');
    CardComponent.ended = 0;
    const tag = (name: string, type?: Type<unknown>) => ({
      tag: name,
      load: () => (type ? Promise.resolve(type) : Promise.reject(new Error('offline'))),
    });
    const components = [
      tag('shop-card', CardComponent),
      tag('shop-broken', BrokenComponent),
      tag('shop-unborn', UnbornComponent),
      tag('shop-measured', MeasuredComponent),
      tag('shop-lost'),
    ];
    TestBed.configureTestingModule({
      providers: [
        { provide: EmbeddedComponents, useValue: { components } },
        { provide: QOVConfig, useValue: { website: { domain: 'loja.example' } } },
        { provide: ErrorHandler, useValue: { handleError: (failure: unknown) => failures.push(failure) } },
      ],
    });
    viewer = TestBed.createComponent(ContentViewer);
  });

  // The HTML parser lowers the case of tag and attribute names, which is why `SHOP-CARD` and
  // `Title` still match the registry and the input.
  it('brings registered tags to life, around what the page put into them', async () => {
    const page = await show(
      '<h1>Loja</h1><SHOP-CARD Title="Um"><i>dentro</i></SHOP-CARD><shop-unknown>nada</shop-unknown>',
    );
    expect(page.textContent).toBe('LojaUmdentronada');
    expect(page.querySelector('shop-card > i')).toBeTruthy();
  });

  // Each forbidden piece contains `x()`, so one search of the resulting markup covers them all.
  it('keeps what runs by itself out of the page, and the look in it', async () => {
    const page = await show(
      `<style>.a{color:red}</style><p class="a" style="color: red" onclick="x()">texto</p><script>x()</script>
       <a href="javascript:x()">a</a><a href=" java&#9;script:x()">b</a><img src="x" onerror="x()">
       <svg><script>x()</script><a xlink:href="javascript:x()"><animate attributeName="href" to="javascript:x()" /></a></svg>
       <form action="javascript:x()"><button formaction="javascript:x()">c</button></form>
       <meta http-equiv="refresh" content="0; url=/x()"><base href="/x()">
       <iframe src="javascript:x()"></iframe><iframe srcdoc="<script>x()</script>"></iframe>
       <shop-card title="Um" secret="taken" onclick="x()"></shop-card><shop-unknown ONCLICK="x()"></shop-unknown>`,
    );
    expect(page.innerHTML).not.toMatch(/x\(\)/);
    expect(page.querySelector('shop-card')?.textContent).toBe('Um');
    expect(page.querySelector('style')).toBeTruthy();
    expect(page.querySelector('p')).toMatchObject({ className: 'a', style: { color: 'red' } });
  });

  // The result is compared as serialised markup, so the samples are written the way `innerHTML`
  // prints them, such as `allowfullscreen` with an empty value.
  it.each([
    '<a href="https://example.org" target="_blank">site</a>',
    '<a href="whatsapp://send?phone=5511999999999">WhatsApp</a>',
    '<a href="geo:-23.5,-46.6">Mapa</a>',
    '<h2 id="links">Links</h2>',
    '<h2 id="title">Título</h2>',
    '<iframe src="https://example.org/film" allowfullscreen="" frameborder="0"></iframe>',
    '<shop-unknown color="primary">nada</shop-unknown>',
    '<img src="data:image/gif;base64,R0lGOD" alt="">',
  ])('leaves %s as it was written', async (html) => {
    expect((await show(html)).innerHTML).toBe(html);
  });

  it('hands texts of any kind on to the components', async () => {
    const texts = ['Data: 12/10 --> já', 'javascript: o curso', '</style>'];
    const page = await show(texts.map((text) => `<shop-card title="${text}"></shop-card>`).join(''));
    expect([...page.querySelectorAll('shop-card')].map((card) => card.textContent)).toEqual(texts);
  });

  it('loses no more than the component that fails', async () => {
    const page = await show(
      `<shop-lost>x</shop-lost><shop-unborn>x</shop-unborn><shop-broken title="bad"></shop-broken>
       <shop-broken></shop-broken><shop-card title="Vivo"></shop-card>`,
    );
    expect(page.textContent?.trim()).toBe('Vivo');
    // One failure each comes from loading, from the constructor and from the input's transform.
    expect(failures).toHaveLength(3);
    // The second `shop-broken` fails only when `news` changes.
    news.set('!');
    await viewer.whenStable();
    expect(page.textContent?.trim()).toBe('Vivo!');
    // Only one more: the first `shop-broken` was destroyed after its failure and no longer reacts
    // to `news`.
    expect(failures).toHaveLength(4);
  });

  it('draws what a component finds out only once it stands on the screen', async () => {
    const page = await show('<shop-measured></shop-measured>');
    await viewer.whenStable();
    expect(page.textContent).toBe('wide');
  });

  it('leaves what lies below the screen for later, and leaves it out when another page comes first', async () => {
    // An element's top of 0 is greater than -1, so the tag counts as below the screen without any
    // real layout.
    vi.stubGlobal('innerHeight', -1);
    let goOn = () => {};
    // Holds the idle work back, so that the test decides when the waiting build goes on.
    vi.stubGlobal('requestIdleCallback', (work: IdleRequestCallback) => {
      goOn = () => work({ didTimeout: false, timeRemaining: () => 50 });
    });
    // Not through `show`, which would wait for `built` and never return while the idle work is
    // held back.
    viewer.componentRef.setInput('content', '<shop-card title="Um"></shop-card>');
    await vi.waitFor(() => expect(viewer.nativeElement.innerHTML).toContain('shop-card'));
    expect(viewer.nativeElement.textContent).toBe('');
    const first = viewer.componentInstance.built;
    goOn();
    await first;
    expect(viewer.nativeElement.textContent).toBe('Um');

    // Ends the first card. The viewer waits for idle time only when no component is alive, so
    // without this the next page would be built at once.
    await show('');
    viewer.componentRef.setInput('content', '<shop-card title="Dois"></shop-card>');
    await vi.waitFor(() => expect(viewer.nativeElement.innerHTML).toContain('Dois'));
    const second = viewer.componentInstance.built;
    const goOnLate = goOn;
    await show('outra');
    goOnLate();
    await second;
    expect(viewer.nativeElement.textContent).toBe('outra');
    // This one is the first card. The second tag had left the page by the time its build went on,
    // so no component was created for it.
    expect(CardComponent.ended).toBe(1);
  });

  it('ends the components of a page with the page, and keeps them while its text stays', async () => {
    await show('<shop-card></shop-card><shop-card></shop-card>');
    // The same text doesn't change the input signal, so the effect doesn't run and both cards live
    // on.
    await show('<shop-card></shop-card><shop-card></shop-card>');
    expect(CardComponent.ended).toBe(0);
    await show('outra');
    expect(CardComponent.ended).toBe(2);
  });

  // The first link has a fragment, but its path differs from the router's current one, so it
  // navigates instead of scrolling.
  it.each([
    { link: 'href="entregas?a=1#hoje"', leads: ['/entregas?a=1#hoje'] },
    { link: `href="${location.origin}/sobre"`, leads: ['/sobre'] },
    { link: 'href="https://loja.example/sobre"', leads: ['/sobre'] },
    { link: 'href="https://example.org/sobre"', leads: [] },
    { link: 'href="//example.org/sobre"', leads: [] },
    { link: 'href="http://"', leads: [] },
    { link: 'href="mailto:loja@example.org"', leads: [] },
    { link: 'href="/media/lista.pdf"', leads: [] },
    { link: 'href="/api/cms/vars.css"', leads: [] },
    { link: 'href="/sobre" target="_blank"', leads: [] },
    { link: 'href="/sobre"', keys: { ctrlKey: true }, leads: [] },
    { link: 'href="/sobre"', keys: { shiftKey: true }, leads: [] },
  ])(
    'a tap with $keys on a link with $link leads within the app to $leads',
    async ({ link, keys, leads }) => {
      const goTo = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
      const page = await show(`<a ${link}><b>Veja</b></a>`);
      // A link that the browser follows itself would end the tests.
      window.addEventListener('click', (event) => event.preventDefault(), { once: true });
      // The tap hits the bold text, so the viewer has to find the link around it. The event must
      // bubble to reach the viewer and then the listener on the window. As that one runs last, the
      // viewer doesn't take the tap for one that was already prevented.
      page
        .querySelector('b')!
        .dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, ...keys }));
      expect(goTo.mock.calls.flat()).toEqual(leads);
    },
  );
});
