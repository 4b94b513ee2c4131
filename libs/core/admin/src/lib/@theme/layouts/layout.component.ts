import {
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { LayoutDirectionService } from '@qov/core/services';
import { distinctUntilChanged, filter, map } from 'rxjs';
import { SidebarComponent, SidebarService, ThemeService } from '../../kit';
import { FooterComponent } from '../components/footer/footer.component';
import { HeaderComponent } from '../components/header/header.component';

/**
 * The frame around a page of the back office, in the chosen theme. Its styles are global: they also lay out the
 * pages inside, by the class names in the style sheets below.
 */
@Component({
  selector: 'qov-layout',
  imports: [FooterComponent, HeaderComponent, SidebarComponent],
  encapsulation: ViewEncapsulation.None,
  templateUrl: './layout.component.html',
  styleUrls: ['../../../../../shared/src/form-sheet.css', '../../kit/kit.css', './layout.component.css'],
  host: {
    class: 'qov-form-sheet qov-office',
    '[class.sidebar-end]': "sidebar() === 'end'",
    '[style]': 'styles()',
    '[dir]': 'direction()',
  },
})
export class LayoutComponent {
  /** The side on which the menu stands. */
  readonly sidebar = input<'start' | 'end'>('start');
  /** Keeps the page in the middle of a wide window. */
  readonly centered = input(false);

  private readonly page = viewChild.required<ElementRef<HTMLElement>>('page');
  private readonly sidebars = inject(SidebarService);
  protected readonly styles = inject(ThemeService).styles;
  protected readonly direction = toSignal(inject(LayoutDirectionService).changes, { requireSync: true });
  protected readonly isCovered = computed(() => this.sidebars.covers('menu-sidebar'));

  constructor() {
    // The frame stays when the page in it changes: without this, the next page would open at the last one's
    // scroll position.
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationEnd),
        map(({ urlAfterRedirects }) => urlAfterRedirects.split(/[?#]/, 1)[0]),
        distinctUntilChanged(),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.page().nativeElement.scrollTo(0, 0));
  }
}
