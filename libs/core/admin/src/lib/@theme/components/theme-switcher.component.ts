import { Component, inject } from '@angular/core';
import { AnalyticsService } from '@qov/core/services';
import { ThemeService } from '../../kit';

let count = 0;

/** A button that opens a list of themes. */
@Component({
  selector: 'qov-theme-switcher',
  template: `
    <button type="button" class="btn btn-outline" [attr.popovertarget]="id">Themes</button>
    <ul #list popover class="menu" [id]="id">
      @for (theme of themes; track theme.value) {
        <li>
          <button
            type="button"
            [attr.aria-current]="theme.value === current().name"
            (click)="choose(theme.value); list.hidePopover()"
          >
            {{ theme.name }}
          </button>
        </li>
      }
    </ul>
  `,
})
export class ThemeSwitcherComponent {
  private readonly service = inject(ThemeService);
  private readonly analytics = inject(AnalyticsService);

  protected readonly id = `qov-themes-${count++}`;
  protected readonly current = this.service.current;
  protected readonly themes = [
    { value: 'default', name: 'Light' },
    { value: 'cosmic', name: 'Cosmic' },
    { value: 'corporate', name: 'Corporate' },
  ];

  protected choose(theme: string): void {
    this.service.changeTheme(theme);
    this.analytics.trackEvent('switchTheme');
  }
}
