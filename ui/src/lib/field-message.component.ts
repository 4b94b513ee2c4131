/*
 * Puts an icon and the text given by the parent in one row, with the alert role so that screen
 * readers announce it. It has no condition of its own: the parent decides when it is there.
 */
import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { alertCircleOutline } from 'ionicons/icons';

/** Shows the error message of a field, right under it. */
@Component({
  selector: 'ui-field-message',
  imports: [IonIcon],
  host: { role: 'alert' },
  template: `<ion-icon [icon]="icons.alertCircleOutline" /> <ng-content />`,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--qov-space-1);
      padding: 5px var(--qov-space-4) 0;
      color: var(--ion-color-danger);
      font-size: var(--qov-text-xs);
    }
    ion-icon {
      flex: none;
      font-size: 1.5em;
    }
  `,
})
export class UiFieldMessageComponent {
  protected readonly icons = { alertCircleOutline };
}
