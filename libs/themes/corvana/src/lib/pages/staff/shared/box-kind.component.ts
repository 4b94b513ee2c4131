import { Component, computed, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { BoxKind } from '@qov/plugins/store';
import { alertCircle, cube, thermometer } from 'ionicons/icons';

export const BOX_KINDS: Record<BoxKind, { name: string; icon: string }> = {
  regular: { name: 'Regular', icon: cube },
  frozen: { name: 'Refrigerado', icon: thermometer },
  fragile: { name: 'Frágil', icon: alertCircle },
};

/** The sign of a kind of box, as packers, drivers and the counter know it. */
@Component({
  selector: 'qov-box-kind',
  imports: [IonIcon],
  host: { role: 'img', '[attr.aria-label]': 'shown().name', '[class]': 'kind()' },
  template: `<ion-icon aria-hidden="true" [icon]="shown().icon" />`,
  styles: `
    :host {
      display: grid;
      flex: none;
      place-items: center;
      width: 1.6em;
      height: 1.6em;
      border-radius: 50%;
      background: var(--ion-color-light);
      color: var(--ion-color-dark);
      /* Three with their numbers share a line, however large the letters. */
      font-size: min(1em, 6vw);
    }
    :host(.frozen) {
      background: var(--ion-color-secondary);
      color: var(--ion-color-secondary-contrast);
    }
    :host(.fragile) {
      background: rgba(var(--ion-color-warning-rgb), 0.15);
      color: var(--ion-color-warning);
    }
  `,
})
export class BoxKindComponent {
  readonly kind = input.required<BoxKind>();

  protected readonly shown = computed(() => BOX_KINDS[this.kind()] ?? BOX_KINDS.regular);
}
