/*
 * Arranges projected content inside `qov-layout` in one, two or three columns, or as the theme
 * settings choose. Each layout hands the page's `qov-menu` on to the frame and puts the remaining
 * content in the wide column. The hosts use `display: contents`, so they add no box of their own
 * around the frame. Only the last layout reads state: two streams of `StateService` become signals
 * that decide the menu's side and the columns.
 */
import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { StateService } from '@qov/core/services';
import { MenuComponent, type MenuEntry } from '../../kit';
import { LayoutComponent } from './layout.component';

/** The page under the header, its menu (`<qov-menu>`) beside it. */
@Component({
  selector: 'qov-one-column-layout',
  imports: [LayoutComponent],
  template: `
    <qov-layout>
      <ng-content select="qov-menu" ngProjectAs="qov-menu" />
      <div class="column"><ng-content /></div>
    </qov-layout>
  `,
  styles: ':host { display: contents; }',
})
export class OneColumnLayoutComponent {}

/**
 * Puts an empty narrow column before the content. `ngProjectAs` makes the passed-on slot count as
 * a `qov-menu` when the frame sorts its content.
 */
@Component({
  selector: 'qov-two-columns-layout',
  imports: [LayoutComponent],
  template: `
    <qov-layout>
      <ng-content select="qov-menu" ngProjectAs="qov-menu" />
      <div class="narrow column"></div>
      <div class="column"><ng-content /></div>
    </qov-layout>
  `,
  styles: ':host { display: contents; }',
})
export class TwoColumnsLayoutComponent {}

/**
 * The content stands between two empty narrow columns.
 */
@Component({
  selector: 'qov-three-columns-layout',
  imports: [LayoutComponent],
  template: `
    <qov-layout>
      <ng-content select="qov-menu" ngProjectAs="qov-menu" />
      <div class="narrow column"></div>
      <div class="column"><ng-content /></div>
      <div class="narrow column"></div>
    </qov-layout>
  `,
  styles: ':host { display: contents; }',
})
export class ThreeColumnsLayoutComponent {}

/** A layout that follows the theme settings. */
@Component({
  selector: 'qov-sample-layout',
  imports: [LayoutComponent, MenuComponent],
  template: `
    <qov-layout [sidebar]="side()" [centered]="layout().id === 'center-column'">
      <ng-content select="qov-menu" ngProjectAs="qov-menu" />
      @if (layout().id === 'two-column') {
        <div class="narrow column"><qov-menu class="card" [items]="pageMenu" /></div>
      }
      <div class="column"><ng-content /></div>
    </qov-layout>
  `,
  styles: ':host { display: contents; }',
})
export class SampleLayoutComponent {
  private readonly state = inject(StateService);
  /**
   * With `requireSync` the stream must emit as soon as it is subscribed to, or `toSignal` throws.
   * In return the signal is never without a first value, and `side` can read `id` at once.
   */
  private readonly sidebar = toSignal(this.state.onSidebarState(), { requireSync: true });

  protected readonly side = computed(() => (this.sidebar().id === 'end' ? 'end' : 'start'));
  /**
   * 'center-column' centres the page and 'two-column' adds the narrow column with the sample menu;
   * another id leaves one plain column.
   */
  protected readonly layout = toSignal(this.state.onLayoutState(), { requireSync: true });
  /** Sample entries: they show where the menu of a single page goes. */
  protected readonly pageMenu: readonly MenuEntry[] = [{ title: 'This page' }, { title: 'Its details' }];
}
