import { NgTemplateOutlet } from '@angular/common';
import { Component, input } from '@angular/core';
import { ThemeModule, type MenuEntry } from '@qov/core/admin';
import { homeOutline } from 'ionicons/icons';

/** Shows one of the back office's layouts. Its content is the theme settings, which the sample layout follows. */
@Component({
  selector: 'qov-office-layouts-page',
  imports: [NgTemplateOutlet, ThemeModule],
  template: `
    <ng-template #content>
      <section class="card"><qov-theme-settings /></section>
    </ng-template>
    @switch (name()) {
      @case ('two') {
        <qov-two-columns-layout>
          <qov-menu [items]="menu" /><ng-container [ngTemplateOutlet]="content" />
        </qov-two-columns-layout>
      }
      @case ('three') {
        <qov-three-columns-layout>
          <qov-menu [items]="menu" /><ng-container [ngTemplateOutlet]="content" />
        </qov-three-columns-layout>
      }
      @default {
        <qov-sample-layout>
          <qov-menu [items]="menu" /><ng-container [ngTemplateOutlet]="content" />
        </qov-sample-layout>
      }
    }
  `,
})
export class OfficeLayoutsPage {
  /**
   * Bound by the router from the segment `:name`. Besides `two` and `three`, any name gives the
   * sample layout, so `four` is no error.
   */
  readonly name = input.required<string>();

  protected readonly menu: MenuEntry[] = [
    { title: 'Pieces', link: '/test/back-office', icon: homeOutline, home: true },
  ];

  /**
   * This page stands outside `BackOfficePage`, so it has to remove the loading block itself when
   * it is the first screen.
   */
  constructor() {
    document.getElementById('main-loading')?.remove();
  }
}
