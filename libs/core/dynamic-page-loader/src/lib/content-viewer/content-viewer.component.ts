import { Location } from '@angular/common';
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

/** A path of the app. Documents and what belongs to the server are for the browser. */
const SCREEN = /^\/(?![/\\]|api\/|assets\/)(?!.*\.[a-z]{2,4}$)/i;

/** Lets what is in sight go first, for a second at most. */
const idleTime = () => new Promise<void>((resolve) => whenIdle(resolve, { needs: 0, atLatest: 1000 }));

/** Shows a page's HTML and brings the registered tags in it to life. */
@Component({
  selector: 'qov-content-viewer',
  encapsulation: ViewEncapsulation.None,
  template: '',
  host: { '(click)': 'follow($event)' },
})
export class ContentViewer {
  readonly content = input<string>('');
  /** Every tag of the page is alive, or has failed. */
  readonly docRendered = output<void>();

  /** Settles with the page that was built last. */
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

  /** Leads on within the page and the app, which the browser would start anew. */
  protected follow(tap: MouseEvent): void {
    // Pictures can have several links, too: <area>.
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
    // A slash at the end would be one more segment to the router.
    else void this.router.navigateByUrl(Location.stripTrailingSlash(goal));
  }

  /** The app's path to which an address leads, also one copied from a browser that shows the shop. */
  private findScreen(address: string): string | undefined {
    // Reads it as the browser does. "new URL" would fail at some of what people write.
    const { host, pathname, search, hash } = Object.assign(document.createElement('a'), { href: address });
    const isOfShop = host === location.host || host === this.config.website?.domain;
    return isOfShop && SCREEN.test(pathname) ? pathname + search + hash : undefined;
  }

  scrollTo(id: string): void {
    const heading = this.element.querySelector<HTMLElement>(`[id="${CSS.escape(id)}"]`);
    heading?.scrollIntoView();
    // The keyboard and screen readers go on there.
    if (heading && heading.tabIndex < 0) heading.tabIndex = -1;
    heading?.focus({ preventScroll: true });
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
    // All code first: a component that came to life after the others would push them down.
    const types = new Map(
      await Promise.all(used.map(async (known) => [known.tag, await this.load(known)] as const)),
    );
    const isOver = () => this.ending.destroyed || untracked(this.content) !== html;
    if (isOver()) return;
    // In place of another page all of it stands at once, or the customer would lose his place.
    const canWait = this.alive.size === 0;
    this.clear();
    this.element.replaceChildren(page);
    // In the page's order: what shows first asks first for its data and pictures.
    for (const element of this.element.querySelectorAll(names.join())) {
      if (canWait && element.getBoundingClientRect().top > innerHeight) await idleTime();
      const type = types.get(element.localName);
      // The component around it may have no place for it.
      if (type && this.element.contains(element)) this.create(type, element);
      else element.replaceChildren();
    }
    if (isOver()) return;
    this.docRendered.emit();
  }

  /** Nothing when the code does not come; the rest of the page can do without. */
  private async load({ load }: EmbeddedComponent): Promise<Type<unknown> | undefined> {
    try {
      return await load();
    } catch (failure) {
      this.errors.handleError(failure);
      return undefined;
    }
  }

  /** A component that throws ends; the page around it lives on. */
  private create(type: Type<unknown>, hostElement: Element): void {
    let component: ComponentRef<unknown> | undefined;
    const fail = (failure: unknown) => {
      if (component && !this.alive.delete(component)) return;
      this.errors.handleError(failure);
      // It may be in the middle of drawing itself.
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
