/*
 * Draws an icon-only button and handles no tap itself: the native click bubbles up to the host
 * element, where the parent's listener gets it.
 */
import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonIcon } from '@ionic/angular/ion-icon';
import { close } from '../first-icons';

/** The cross in a modal's toolbar. The modal closes itself: `<qov-close-button slot="start" (click)="leave()" />`. */
@Component({
  selector: 'qov-close-button',
  imports: [IonButton, IonButtons, IonIcon],
  template: `
    <ion-buttons slot="start">
      <ion-button aria-label="Fechar">
        <ion-icon slot="icon-only" [icon]="icons.close" />
      </ion-button>
    </ion-buttons>
  `,
})
export class CloseButtonComponent {
  /**
   * The template reads class members, not this file's imports, so the icon needs a field.
   */
  protected readonly icons = { close };
}
