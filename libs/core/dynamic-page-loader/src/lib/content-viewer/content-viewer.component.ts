import {
  ApplicationRef,
  Component,
  createComponent,
  DestroyRef,
  effect,
  ElementRef,
  EnvironmentInjector,
  ErrorHandler,
  inject,
  Injector,
  input,
  output,
  reflectComponentType,
  untracked,
  ViewEncapsulation,
  type ComponentRef,
  type Type,
} from '@angular/core';
import { Router } from '@angular/router';
import { QOVConfig, whenIdle } from '@qov/core/services';
import { cleanHtml } from './clean-html';
import { EmbeddedComponents, type EmbeddedComponent } from './embedded-components';

/** Paths of the app's own screens. Files and addresses of the server are left to the browser. */
const SCREEN = /^\/(?![/\\]|api\/|assets\/)(?!.*\.[a-z]{2,4}$)/i;

/** A component whose data can change while the page is open. */
interface Renewable {
  renew?(): Promise<void>;
}

/** Waits until the browser is idle, for a second at most, so that what is in sight is created first. */
const idleTime = () => new Promise<void>((resolve) => whenIdle(resolve, { needs: 0, atLatest: 1000 }));

/** Shows a CMS page's HTML, and creates the components of the registered tags in it. */
@Component({
  selector: 'qov-content-viewer',
  encapsulation: ViewEncapsulation.None,
  template: '',
  host: { '(click)': 'follow($event)' },
})
export class ContentViewer {
  readonly content = input<string>('');
  /** Emits once the component of every tag has been created or has failed. */
  readonly docRendered = output<void>();

  /** Resolves when the current page has been built. */
  built: Promise<void> = Promise.resolve();

  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly registry = inject(EmbeddedComponents);
  private readonly environmentInjector = inject(EnvironmentInjector);
  private readonly elementInjector = inject(Injector);
  private readonly errors = inject(ErrorHandler);
  private readonly router = inject(Router);
  private readonly config = inject(QOVConfig);
  private readonly app = inject(ApplicationRef);
  private readonly ending = inject(DestroyRef);
  private readonly alive = new Set<ComponentRef<unknown>>();

  constructor() {
    effect(() => {
      const html = this.content();
      untracked(() => this.show(html));
    });
    this.ending.onDestroy(() => {
      this.clear();
      this.element.replaceChildren();
    });
  }

  /** Opens links to headings and to the app's own screens without the browser, which would load the app anew. */
  protected follow(tap: MouseEvent): void {
    // An `<area>` is a link on a part of a picture.
    const link = (tap.target as Element).closest<HTMLElement>('a, area');
    const address = link?.getAttribute('href');
    const opensWindow = tap.ctrlKey || tap.metaKey || tap.shiftKey || link?.getAttribute('target');
    if (!address || tap.defaultPrevented || opensWindow) return;
    const goal = address.startsWith('#') ? address : this.findScreen(address);
    if (!goal) return;
    tap.preventDefault();
    const { fragment } = this.router.parseUrl(goal);
    const [path] = goal.split('#');
    if (!path || (fragment && path === this.router.url.split('#')[0])) this.scrollTo(fragment ?? '');
    else void this.router.navigateByUrl(goal);
  }

  /** The app's path for an address, which may also be a full address of the shop's website. */
  private findScreen(address: string): string | undefined {
    // Reads it as the browser does. "new URL" would fail at some of what people write.
    const { host, pathname, search, hash } = Object.assign(document.createElement('a'), { href: address });
    const isOfShop = host === location.host || host === this.config.website?.domain;
    return isOfShop && SCREEN.test(pathname) ? pathname + search + hash : undefined;
  }

  scrollTo(id: string): void {
    const heading = this.element.querySelector<HTMLElement>(`[id="${CSS.escape(id)}"]`);
    heading?.scrollIntoView();
    // The heading takes the focus, so that the keyboard and screen readers go on from there.
    if (heading && heading.tabIndex < 0) heading.tabIndex = -1;
    heading?.focus({ preventScroll: true });
  }

  /** Has the components that can do so read their data again, in place. */
  async renew(): Promise<void> {
    await Promise.all([...this.alive].map(async ({ instance }) => (instance as Renewable).renew?.()));
  }

  private show(html: string): void {
    if (html) this.built = this.build(html);
    else this.clear();
  }

  private async build(html: string): Promise<void> {
    const { components } = this.registry;
    const names = components.map(({ tag }) => tag);
    const page = cleanHtml(html, names);
    const used = components.filter(({ tag }) => page.querySelector(tag));
    // Loads the code of all components first: one that came later would push the others down.
    const types = new Map(
      await Promise.all(used.map(async (known) => [known.tag, await this.load(known)] as const)),
    );
    const isOver = () => this.ending.destroyed || untracked(this.content) !== html;
    if (isOver()) return;
    // `alive` holds the components of the page before. A page that replaces them must have its full height at
    // once, or the customer would lose their scroll position. Without any, components below the screen are
    // created while the browser is idle.
    const canWait = this.alive.size === 0;
    this.clear();
    this.element.replaceChildren(page);
    // In the page's order, so that the topmost components send their requests first.
    for (const element of this.element.querySelectorAll(names.join())) {
      if (canWait && element.getBoundingClientRect().top > innerHeight) await idleTime();
      const type = types.get(element.localName);
      // An outer tag's component that doesn't show its content has removed this element from the page.
      if (type && this.element.contains(element)) this.create(type, element);
      else element.replaceChildren();
    }
    if (isOver()) return;
    this.docRendered.emit();
  }

  /** Resolves to undefined if the code can't be loaded: the rest of the page is shown without it. */
  private async load({ load }: EmbeddedComponent): Promise<Type<unknown> | undefined> {
    try {
      return await load();
    } catch (failure) {
      this.errors.handleError(failure);
      return undefined;
    }
  }

  /** Creates a component. If it throws, only this component is removed from the page. */
  private create(type: Type<unknown>, hostElement: Element): void {
    let component: ComponentRef<unknown> | undefined;
    const fail = (failure: unknown) => {
      if (component && !this.alive.delete(component)) return;
      this.errors.handleError(failure);
      // Deferred, because the error may come while the component is being rendered.
      queueMicrotask(() => {
        component?.destroy();
        hostElement.replaceChildren();
      });
    };
    try {
      component = createComponent(type, {
        environmentInjector: this.environmentInjector,
        elementInjector: this.elementInjector,
        hostElement,
        projectableNodes: [[...hostElement.childNodes]],
        onError: fail,
      });
      this.alive.add(component);
      const inputs = new Set(reflectComponentType(type)?.inputs.map(({ templateName }) => templateName));
      for (const { name, value } of hostElement.attributes) {
        if (inputs.has(name)) component.setInput(name, value);
      }
      this.app.attachView(component.hostView);
      component.changeDetectorRef.detectChanges();
    } catch (failure) {
      fail(failure);
    }
  }

  private clear(): void {
    this.alive.forEach((component) => {
      component.destroy();
      component.location.nativeElement.replaceChildren();
    });
    this.alive.clear();
  }
}
