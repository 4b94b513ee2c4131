/*
 * Keeps the admin shell's layout and sidebar choices and tells subscribers which one is current.
 * The first entry of each list is current at the start, and a late subscriber gets the latest
 * choice at once. The setters pass on the object they are given. The text direction changes only
 * the icons of the two sidebar choices.
 */
import { inject, Injectable, type OnDestroy } from '@angular/core';
import { BehaviorSubject, of, takeWhile, type Observable } from 'rxjs';
import { LayoutDirectionService } from './layout-direction.service';

/** One choice of the admin shell's theme settings. */
export interface LayoutChoice {
  name: string;
  icon: string;
  id: string;
  selected?: boolean;
}

/** The layout and the side of the sidebar that the admin shell shows. */
@Injectable({ providedIn: 'root' })
export class StateService implements OnDestroy {
  private readonly layouts: LayoutChoice[] = [
    { name: 'One Column', icon: 'nb-layout-default', id: 'one-column', selected: true },
    { name: 'Two Column', icon: 'nb-layout-two-column', id: 'two-column' },
    { name: 'Center Column', icon: 'nb-layout-centre', id: 'center-column' },
  ];
  /**
   * A tuple, so the type itself promises a start and an end to the constructor.
   */
  private readonly sidebars: [start: LayoutChoice, end: LayoutChoice] = [
    { name: 'Sidebar at layout start', icon: 'nb-layout-sidebar-left', id: 'start', selected: true },
    { name: 'Sidebar at layout end', icon: 'nb-layout-sidebar-right', id: 'end' },
  ];
  private readonly layoutState$ = new BehaviorSubject(this.layouts[0]!);
  private readonly sidebarState$ = new BehaviorSubject(this.sidebars[0]);

  alive = true;

  constructor() {
    const [start, end] = this.sidebars;
    // The current direction arrives during construction, so the icons are set before anyone reads
    // them. In 'rtl' the start of the layout is on the right.
    inject(LayoutDirectionService)
      .changes.pipe(takeWhile(() => this.alive))
      .subscribe((direction) => {
        const [left, right] = ['nb-layout-sidebar-left', 'nb-layout-sidebar-right'];
        [start.icon, end.icon] = direction === 'ltr' ? [left, right] : [right, left];
      });
  }

  ngOnDestroy(): void {
    // takeWhile reads this when the next direction comes, and the subscription ends then.
    this.alive = false;
  }

  setLayoutState(state: LayoutChoice): void {
    this.layoutState$.next(state);
  }

  getLayoutStates(): Observable<LayoutChoice[]> {
    return of(this.layouts);
  }

  onLayoutState(): Observable<LayoutChoice> {
    return this.layoutState$.asObservable();
  }

  setSidebarState(state: LayoutChoice): void {
    this.sidebarState$.next(state);
  }

  getSidebarStates(): Observable<LayoutChoice[]> {
    // These are the objects that the constructor changes, so a list handed out earlier shows the
    // new icons too.
    return of(this.sidebars);
  }

  onSidebarState(): Observable<LayoutChoice> {
    return this.sidebarState$.asObservable();
  }
}
