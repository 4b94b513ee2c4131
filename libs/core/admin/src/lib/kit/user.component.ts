/*
 * Shows the user as a button that opens a menu in a popover. A picture comes before initials, and
 * initials before the plain icon. The browser opens the popover through the id that button and
 * popover share; a click in the menu hides it.
 */
import { Component, computed, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { personOutline } from 'ionicons/icons';
import { MenuComponent } from './menu.component';
import type { MenuEntry } from './menu.service';

/**
 * Shared by the instances of the component, so that each gets an id of its own: a repeated id
 * could make a button open another user's menu.
 */
let count = 0;

/** The signed-in user, with their menu. */
@Component({
  selector: 'qov-user',
  imports: [IonIcon, MenuComponent],
  template: `
    <button type="button" class="user" [attr.popovertarget]="id" [attr.aria-label]="name() || 'User'">
      <span class="picture">
        @if (picture(); as address) {
          <img alt="" [src]="address" />
        } @else if (initials()) {
          {{ initials() }}
        } @else {
          <ion-icon [icon]="icons.personOutline" />
        }
      </span>
      @if (!onlyPicture()) {
        <span class="name">{{ name() }}</span>
      }
    </button>
    <div #menu popover [id]="id"><qov-menu [items]="items()" (click)="menu.hidePopover()" /></div>
  `,
})
export class UserComponent {
  readonly name = input('');
  readonly picture = input<string>();
  readonly onlyPicture = input(false);
  readonly items = input.required<readonly MenuEntry[]>();

  protected readonly icons = { personOutline };
  protected readonly id = `qov-user-menu-${count++}`;
  protected readonly initials = computed(() => {
    // `filter(Boolean)` drops the empty parts that doubled or outer spaces leave.
    const names = this.name().split(' ').filter(Boolean);
    // First and last word only: "Shop Floor Manager" gives "SM", "Shop" gives "S", and an empty
    // name gives "", which brings up the icon.
    return [names[0], names.length > 1 && names.at(-1)].map((name) => (name || '').charAt(0)).join('');
  });
}
