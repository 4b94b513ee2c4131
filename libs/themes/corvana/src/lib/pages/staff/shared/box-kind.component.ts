/*
 * Draws a box kind as a coloured round icon with a spoken label. Name and icon come from one
 * table, the colours from a host class named after the kind.
 */
import { Component, computed, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { BoxKind } from '@qov/plugins/store';
import { alertCircle, cube, thermometer } from 'ionicons/icons';

/**
 * The order of the keys is also the order in which `BoxCountsComponent` lists the kinds. `Record`
 * makes the compiler demand an entry for every `BoxKind`.
 */
export const BOX_KINDS: Record<BoxKind, { name: string; icon: string }> = {
  regular: { name: 'Regular', icon: cube },
  frozen: { name: 'Refrigerado', icon: thermometer },
  fragile: { name: 'Frágil', icon: alertCircle },
};

/** The icon of a kind of box, the same on the pages of packers, drivers and the pickup counter. */
@Component({
  selector: 'qov-box-kind',
  imports: [IonIcon],
  host: { role: 'img', '[attr.aria-label]': 'shown().name', '[class]': 'kind()' },
  template: `<ion-icon [icon]="shown().icon" />`,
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
      /* All three kinds with their counts fit on one line, in large print too. */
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

  /**
   * A kind missing from the table gets the regular name and icon. The host class still carries the
   * unknown kind, so the default colours apply.
   */
  protected readonly shown = computed(() => BOX_KINDS[this.kind()] ?? BOX_KINDS.regular);
}
