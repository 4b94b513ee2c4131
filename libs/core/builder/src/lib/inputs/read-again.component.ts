import { Component, output } from '@angular/core';

/** Says that something of an input could not be read, and offers another try. */
@Component({
  selector: 'qov-read-again',
  template: `
    <p class="alert alert-danger" role="alert">
      <ng-content>Não foi possível carregar as opções.</ng-content>&ngsp;
      <button type="button" class="btn btn-link" (click)="again.emit()">Tentar de novo</button>
    </p>
  `,
})
export class ReadAgainComponent {
  readonly again = output<void>();
}
