import { Component, input, output, signal } from '@angular/core';

/** Holds the place of an input whose code is still being loaded. */
@Component({
  selector: 'qov-input-on-its-way',
  template: `
    <div class="form-group" [attr.aria-busy]="!hasFailed()">
      <span class="form-label">{{ label() }}</span>
      @if (hasFailed()) {
        <p class="alert alert-danger" role="alert">
          Não foi possível carregar este campo.
          <button type="button" class="btn btn-link" (click)="again.emit()">Tentar de novo</button>
        </p>
      } @else {
        <div class="form-control bone"></div>
      }
    </div>
  `,
})
export class InputOnItsWayComponent {
  readonly label = input<string>();
  readonly again = output<void>();
  readonly hasFailed = signal(false);
}
