import { Component, input } from '@angular/core';
import { defineCustomElement } from '@ionic/core/components/ion-icon.js';

defineCustomElement();

/**
 * Stands in for the icon of `@ionic/angular` (see `paths` in tsconfig.json), which brings a second copy of the element
 * and of its runtime into the start of the app. This one uses the copy inside Ionic's other controls.
 */
@Component({
  selector: 'ion-icon',
  template: '',
  host: { '[attr.name]': 'name()', '[attr.icon]': 'icon()', '[attr.color]': 'color()' },
})
export class IonIcon {
  readonly name = input<string>();
  /** The icon's SVG data, for an icon that is not registered under a `name`. */
  readonly icon = input<string>();
  readonly color = input<string>();
}
