import { Component, input, output } from '@angular/core';

/** Marks a product as a favourite. */
@Component({
  selector: 'qov-heart-button',
  template: `
    <button
      type="button"
      [attr.aria-label]="'Favorito: ' + name()"
      [attr.aria-pressed]="isMarked()"
      [attr.aria-disabled]="isBusy()"
      (click)="isBusy() || pressed.emit()"
    >
      @if (isBusy()) {
        <i></i>
      } @else {
        <svg viewBox="0 0 24 24" aria-hidden="true">
          <path
            d="M12 20.6C7 17 3 13.2 3 8.7 3 6 5.1 3.9 7.6 3.9c3 0 4.4 2.9 4.4 2.9s1.4-2.9 4.4-2.9C18.9 3.9 21 6 21 8.7c0 4.5-4 8.3-9 11.9z"
          />
        </svg>
      }
    </button>
  `,
  styles: `
    :host {
      display: block;
    }
    button {
      display: grid;
      place-items: center;
      width: 44px;
      height: 44px;
      color: var(--ion-color-danger);
    }
    svg {
      width: 22px;
      fill: none;
      stroke: currentColor;
      stroke-width: 1.5;
      stroke-linejoin: round;
    }
    [aria-pressed='true'] svg {
      fill: currentColor;
    }
    i {
      width: 18px;
      height: 18px;
      border: 3px dotted;
      border-radius: 50%;
      animation: turn 1.6s linear infinite;
    }
  `,
})
export class HeartButtonComponent {
  readonly name = input('');
  readonly isMarked = input(false);
  /** A change is on its way: a spinner shows, and taps do nothing. */
  readonly isBusy = input(false);

  readonly pressed = output<void>();
}
