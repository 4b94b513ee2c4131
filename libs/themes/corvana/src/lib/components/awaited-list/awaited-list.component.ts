import { Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { askAgainNow } from '@qov/core/services';

/**
 * Wraps a list whose request is repeated until it succeeds. While that keeps failing, a message covers the
 * placeholders, which keep their space: nothing moves when the list loads after all.
 */
@Component({
  selector: 'qov-awaited-list',
  imports: [IonButton],
  template: `
    <div [class.hidden]="isFailing()"><ng-content /></div>
    @if (isFailing()) {
      <p role="status">
        Não foi possível carregar
        <ion-button fill="outline" (click)="askAgain()">Tentar de novo</ion-button>
      </p>
    }
  `,
  styles: `
    :host {
      display: grid;
    }
    div,
    p {
      grid-area: 1 / 1;
      min-width: 0;
    }
    .hidden {
      visibility: hidden;
    }
    p {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: space-between;
      align-self: start;
      gap: var(--qov-space-2);
      margin: var(--qov-space-2) var(--qov-space-4);
      padding: var(--qov-space-4);
      border-radius: var(--qov-radius-l);
      background: var(--ion-background-color);
    }
  `,
})
export class AwaitedListComponent {
  readonly isFailing = input.required<boolean>();

  protected readonly askAgain = askAgainNow;
}
