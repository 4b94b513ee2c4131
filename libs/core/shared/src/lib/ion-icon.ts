import { Component, CUSTOM_ELEMENTS_SCHEMA, input } from '@angular/core';
import { defineCustomElement } from '@ionic/core/components/ion-icon.js';

defineCustomElement();

/**
 * Stands in for the icon of `@ionic/angular` (see `paths` in tsconfig.json), which brings a second copy of the element
 * and of its runtime into the start of the app. This one uses the copy inside Ionic's other controls.
 * Screen readers skip it, since words stand beside it; an icon without any has `aria-hidden="false"` and a name.
 */
@Component({
  selector: 'ion-icon',
  template: '',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  host: { 'aria-hidden': 'true', '[icon]': 'icon()', '[attr.color]': 'color()' },
})
export class IonIcon {
  /** The icon's SVG data, from `ionicons/icons`. */
  readonly icon = input.required<string | undefined>();
  readonly color = input<string>();
}
