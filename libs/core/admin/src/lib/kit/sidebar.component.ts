import {
  afterNextRender,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  Injector,
  input,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MenuService } from './menu.service';
import { SidebarService } from './sidebar.service';
import { isNarrowerThan } from './window-width';

/** Holds a menu beside the page; in a small window, over it. `SidebarService` opens and closes it by its tag. */
@Component({
  selector: 'qov-sidebar',
  template: '<nav [attr.aria-label]="label()"><ng-content /></nav>',
  host: {
    '[id]': 'tag()',
    '[class]': 'state()',
    '[class.over]': 'covers()',
    // The part of this element beside the menu is the shade over the page.
    '(click)': '$event.target === element && close()',
    '(document:keydown.escape)': 'close()',
  },
})
export class SidebarComponent {
  readonly tag = input.required<string>();
  readonly label = input.required<string>();

  private readonly sidebars = inject(SidebarService);
  protected readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly isWindowSmall = isNarrowerThan('75rem');

  protected readonly state = computed(() => this.sidebars.state(this.tag()));
  protected readonly covers = computed(() => this.sidebars.covers(this.tag()));

  constructor() {
    effect(() => this.sidebars.set(this.tag(), this.isWindowSmall() ? 'compacted' : 'expanded'));
    inject(MenuService)
      .chosen.pipe(takeUntilDestroyed())
      .subscribe(() => this.close());
    const injector = inject(Injector);
    effect((onCleanup) => {
      if (!this.covers()) return;
      const opener = untracked(() => document.activeElement);
      afterNextRender(() => this.element.querySelector('a')?.focus(), { injector });
      onCleanup(() => (opener as HTMLElement | null)?.focus());
    });
  }

  /** Closes the sidebar only while it covers the page. */
  protected close(): void {
    if (this.covers()) this.sidebars.toggle(true, this.tag());
  }
}
