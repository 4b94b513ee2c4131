import {
  afterEveryRender,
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
import { cleanHtml } from './clean-html';
import { EmbeddedComponents, type EmbeddedComponent } from './embedded-components';

/** Shows a page's HTML and brings the registered tags in it to life. */
@Component({
  selector: 'qov-content-viewer',
  encapsulation: ViewEncapsulation.None,
  template: '',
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
  private readonly ending = inject(DestroyRef);
  private readonly alive = new Set<ComponentRef<unknown>>();

  constructor() {
    effect(() => {
      const html = this.content();
      untracked(() => this.show(html));
    });
    // Each on its own: in the app's round of drawing, one that throws would stop all that come after it.
    afterEveryRender(() =>
      this.alive.forEach((component) =>
        this.guard(component, () => component.changeDetectorRef.detectChanges()),
      ),
    );
    this.ending.onDestroy(() => {
      this.clear();
      this.element.replaceChildren();
    });
  }

  private show(html: string): void {
    if (html) this.built = this.build(html);
    else this.clear();
  }

  private async build(html: string): Promise<void> {
    const { components } = this.registry;
    const names = components.map(({ tag }) => tag);
    const page = cleanHtml(html, names);
    const tags = components.map((known) => ({ known, elements: [...page.querySelectorAll(known.tag)] }));
    // All code first: a component that came to life after the others would push them down.
    const shown = await Promise.all(
      tags
        .filter(({ elements }) => elements.length)
        .map(async ({ known, elements }) => ({ elements, type: await this.load(known) })),
    );
    if (this.ending.destroyed || untracked(this.content) !== html) return;
    this.clear();
    this.element.replaceChildren(page);
    for (const { type, elements } of shown) {
      for (const element of elements) {
        // The component around it may have no place for it.
        if (type && this.element.contains(element)) this.create(type, element);
        else element.replaceChildren();
      }
    }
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

  private create(type: Type<unknown>, hostElement: Element): void {
    const { environmentInjector, elementInjector } = this;
    const projectableNodes = [[...hostElement.childNodes]];
    const component = createComponent(type, {
      environmentInjector,
      elementInjector,
      hostElement,
      projectableNodes,
    });
    this.alive.add(component);
    const inputs = new Set(reflectComponentType(type)?.inputs.map(({ templateName }) => templateName));
    this.guard(component, () => {
      for (const { name, value } of hostElement.attributes) {
        if (inputs.has(name)) component.setInput(name, value);
      }
      component.changeDetectorRef.detectChanges();
    });
  }

  /** A component that throws ends; the page around it lives on. */
  private guard(component: ComponentRef<unknown>, work: () => void): void {
    try {
      work();
    } catch (failure) {
      this.end(component);
      this.errors.handleError(failure);
    }
  }

  private clear(): void {
    this.alive.forEach((component) => this.end(component));
  }

  private end(component: ComponentRef<unknown>): void {
    this.alive.delete(component);
    const element: Element = component.location.nativeElement;
    component.destroy();
    element.replaceChildren();
  }
}
