/*
 * Draws a button for each category, or four placeholders while the list is undefined, and keeps
 * the chosen one in view. The component holds no selection of its own: a tap only emits an id, and
 * the parent answers by changing `chosen`. That change marks the new button and then makes the
 * effect scroll the row to it.
 */
import { afterRenderEffect, Component, ElementRef, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { CategoryModel } from '@qov/plugins/store';
import { close } from 'ionicons/icons';

/** Categories in a row, one of which may be chosen. */
@Component({
  selector: 'qov-category-chips',
  imports: [IonIcon],
  template: `
    @for (category of of(); track category.id) {
      @let isChosen = category.id === chosen();
      <button type="button" [attr.aria-pressed]="isChosen" (click)="tapped.emit(category.id)">
        {{ category.name }}
        @if (isChosen) {
          <ion-icon [icon]="icons.close" />
        }
      </button>
    }
    @if (!of()) {
      @for (chip of [1, 2, 3, 4]; track chip) {
        <span class="bone"></span>
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--qov-space-2);
      padding: var(--qov-space-1) var(--qov-space-4) 10px;
      overflow: auto hidden;
      overscroll-behavior-x: contain;
      background: var(--ion-background-color);
      scrollbar-width: none;
    }
    /* A mouse cannot swipe: it needs the scrollbar. */
    @media (hover: hover) and (pointer: fine) {
      :host {
        scrollbar-width: thin;
      }
    }
    button {
      display: flex;
      position: relative;
      flex: none;
      align-items: center;
      gap: var(--qov-space-1);
      min-height: 36px;
      padding: 0 14px;
      border-radius: var(--qov-radius-pill);
      background: var(--ion-color-light);
      font-size: var(--qov-text-s);
      font-weight: 600;
    }
    /* Extends the touch area. */
    button::after {
      content: '';
      position: absolute;
      inset: -4px;
    }
    [aria-pressed='true'] {
      background: var(--ion-color-dark);
      color: var(--ion-color-dark-contrast);
    }
    .bone {
      flex: none;
      width: 90px;
      height: 36px;
      border-radius: var(--qov-radius-pill);
    }
    ion-icon {
      font-size: 16px;
    }
  `,
  host: { role: 'group' },
})
export class CategoryChipsComponent {
  /** Undefined while the categories load. */
  readonly of = input.required<CategoryModel[] | undefined>();
  readonly chosen = input<string>();
  /**
   * Emits the id for a tap on the chosen chip too, so it is up to the parent whether that clears
   * the choice.
   */
  readonly tapped = output<string>();

  protected readonly icons = { close };

  constructor() {
    const row = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Runs after the DOM has been updated, so `aria-pressed` already sits on the new chip when it
    // is looked up.
    afterRenderEffect(() => {
      // Leaves early while the list loads or when the chosen id is not in it. This check is what
      // permits the `!` below; without it the query could return null.
      if (!this.of()?.some(({ id }) => id === this.chosen())) return;
      const chip = row.querySelector<HTMLElement>('[aria-pressed="true"]')!;
      // Centres the chip: at offset 300 with a width of 80, in a row 360 wide, it scrolls to 300 -
      // 140 = 160. The browser limits results outside the scroll range, so the first chip simply
      // ends at 0.
      row.scrollTo({ left: chip.offsetLeft - (row.clientWidth - chip.offsetWidth) / 2 });
    });
  }
}
