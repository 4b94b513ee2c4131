/*
 * Renders entries as router links and reports each click on one to `MenuService`, whose listeners,
 * such as a sidebar over the page, can then close. It also tells that service which entry is home,
 * the target of `navigateHome()`. Entries without a link are shown disabled and report nothing.
 */
import { Component, effect, inject, input } from '@angular/core';
import { RouterLink, RouterLinkActive } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { MenuService, type MenuEntry } from './menu.service';

/** Links to other screens: in a sidebar, in a popover, or side by side as tabs (`class="tabs"`). */
@Component({
  selector: 'qov-menu',
  imports: [IonIcon, RouterLink, RouterLinkActive],
  template: `
    <ul>
      @for (entry of items(); track entry) {
        <li>
          @if (entry.link; as link) {
            <a
              [routerLink]="link"
              routerLinkActive="active"
              ariaCurrentWhenActive="page"
              [title]="entry.title"
              (click)="menus.choose(entry)"
            >
              @if (entry.icon; as icon) {
                <ion-icon [icon]="icon" />
              }
              <span>{{ entry.title }}</span>
            </a>
          } @else {
            <a role="link" aria-disabled="true">{{ entry.title }}</a>
          }
        </li>
      }
    </ul>
  `,
})
export class MenuComponent {
  readonly items = input.required<readonly MenuEntry[]>();

  protected readonly menus = inject(MenuService);

  constructor() {
    // Runs again when `items` changes. The menu that ran last with a home entry wins; a menu
    // without one leaves the former in place.
    effect(() => {
      const home = this.items().find((entry) => entry.home);
      if (home) this.menus.home = home;
    });
  }
}
