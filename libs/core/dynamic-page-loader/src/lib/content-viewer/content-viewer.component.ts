import {
  afterEveryRender,
  ChangeDetectionStrategy,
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
  changeDetection: ChangeDetectionStrategy.OnPush,
  encapsulation: ViewEncapsulation.None,
  template: '',
})
export class ContentViewer {
  readonly content = input<string>('');
  /** Every tag of the page is alive, or has failed. */
  readonly docRendered = output<void>();

  /** Settles with the page that is being built. */
  built: Promise<void> = Promise.resolve();

  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly registry = inject(EmbeddedComponents);
  private readonly environmentInjector = inject(EnvironmentInjector);
  private readonly elementInjector = inject(Injector);
  private readonly errors = inject(ErrorHandler);
  private readonly alive = new Set<ComponentRef<unknown>>();

  constructor() {
    effect(() => {
      const html = this.content();
      untracked(() => this.show(html));
    });
    // Drawn one by one: in the app's own round, the first one that throws would stop all others.
    afterEveryRender(() => this.alive.forEach((component) => this.draw(component)));
    inject(DestroyRef).onDestroy(() => this.clear());
  }

  private show(html: string): void {
    this.clear();
    if (html) this.built = this.build(html);
  }

  private async build(html: string): Promise<void> {
    const { components } = this.registry;
    const page = cleanHtml(
      html,
      components.map(({ tag }) => tag),
    );
    const tags = components.flatMap((row) => [...page.querySelectorAll(row.tag)].map((element) => ({ element, row })));
    this.element.replaceChildren(page);
    await Promise.all(tags.map(({ element, row }) => this.enliven(element, row)));
    if (this.alive) this.docRendered.emit();
  }

  private async enliven(element: Element, { load }: EmbeddedComponent): Promise<void> {
    try {
      const type = await load();
      // The page may be another one by now, or the tag around this one has no place for it.
      if (this.element.contains(element)) this.create(type, element);
    } catch (failure) {
      element.replaceChildren();
      this.errors.handleError(failure);
    }
  }

  private create(type: Type<unknown>, hostElement: Element): void {
    const { environmentInjector, elementInjector } = this;
    const component = createComponent(type, {
      environmentInjector,
      elementInjector,
      hostElement,
      projectableNodes: [[...hostElement.childNodes]],
    });
    const inputs = new Set(reflectComponentType(type)?.inputs.map(({ templateName }) => templateName));
    for (const { name, value } of hostElement.attributes) {
      if (inputs.has(name)) component.setInput(name, value);
    }
    this.alive.add(component);
    this.draw(component);
  }

  private draw(component: ComponentRef<unknown>): void {
    try {
      component.changeDetectorRef.detectChanges();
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
