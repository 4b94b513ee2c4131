/*
 * Shows a field's label above a placeholder or, after a failure, an offer to try again.
 */
import { Component, input, output, signal } from '@angular/core';
import { ReadAgainComponent } from './read-again.component';

/** Holds the place of an input whose code is still being loaded. */
@Component({
  selector: 'qov-input-on-its-way',
  imports: [ReadAgainComponent],
  template: `
    <div class="form-group" [attr.aria-busy]="!hasFailed()">
      <span class="form-label">{{ label() }}</span>
      @if (hasFailed()) {
        <qov-read-again (again)="again.emit()">Não foi possível carregar este campo.</qov-read-again>
      } @else {
        <div class="form-control bone"></div>
      }
    </div>
  `,
})
export class InputOnItsWayComponent {
  readonly label = input<string>();
  readonly again = output<void>();
  /**
   * Not an input, so it is set on the instance. Emitting `again` leaves it true until somebody
   * sets it back.
   */
  readonly hasFailed = signal(false);
}
