/*
 * Draws one stop of a route as a row, with a pin on a vertical line beside the address and
 * whatever content the parent projects. The stop's status sets the look in two ways: host classes
 * colour the pin, and a lookup table gives its icon and spoken name. The component cannot know its
 * place in the list, so the parent passes flags for both ends and the styles shorten the line
 * there.
 */
import { booleanAttribute, Component, computed, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { DeliveryLineModel } from '@qov/plugins/store';
import { checkmark, close } from 'ionicons/icons';
import { DeliveryAddressComponent } from './delivery-address.component';

/**
 * Partial on purpose of the lookup: a status without an entry gives undefined, the template then
 * renders no icon, and the `.pin:empty::after` rule draws a plain dot. The names are read out as
 * the icon's label, as the colour alone would not reach a screen reader.
 */
const ENDS: Partial<Record<DeliveryLineModel['status'], { icon: string; name: string }>> = {
  complete: { icon: checkmark, name: 'Entregue' },
  problem: { icon: close, name: 'Com problema' },
};

/** A stop of the route: its address, with a pin on the line that joins it to its neighbours. */
@Component({
  selector: 'qov-stop',
  imports: [DeliveryAddressComponent, IonIcon],
  host: {
    '[class.delivered]': "stop().status === 'complete'",
    '[class.failed]': "stop().status === 'problem'",
    '[class.first]': 'isFirst()',
    '[class.last]': 'isLast()',
  },
  template: `
    <span class="way">
      <span class="pin">
        @if (end(); as end) {
          <ion-icon role="img" aria-hidden="false" [icon]="end.icon" [attr.aria-label]="end.name" />
        }
      </span>
    </span>
    <span class="text">
      <qov-delivery-address [order]="stop().order" />
      <ng-content />
    </span>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: 32px minmax(0, 1fr);
      gap: var(--qov-space-3);
      padding-inline-start: 14px;
    }
    .way {
      position: relative;
      display: grid;
      align-content: start;
      justify-items: center;
      padding-top: var(--qov-space-3);
      forced-color-adjust: none;
    }
    .way::before {
      content: '';
      position: absolute;
      top: 0;
      bottom: 0;
      width: 3px;
      background: var(--ion-color-light-shade);
    }
    :host(.first) .way::before {
      top: 24px;
    }
    :host(.last) .way::before {
      bottom: auto;
      height: 24px;
    }
    :host(.first.last) .way::before {
      display: none;
    }
    .pin {
      position: relative;
      display: grid;
      place-items: center;
      width: 28px;
      height: 28px;
      border-radius: 50% 50% 50% 3px;
      rotate: -45deg;
      background: var(--ion-color-primary);
      color: var(--ion-color-primary-contrast);
      box-shadow: 0 0 0 3px var(--ion-background-color);
    }
    .pin:empty::after {
      content: '';
      width: 10px;
      height: 10px;
      border-radius: 50%;
      background: currentColor;
    }
    .pin ion-icon {
      rotate: 45deg;
      font-size: 19px;
      --ionicon-stroke-width: 56px;
    }
    :host(.delivered) .pin {
      background: var(--ion-color-success);
    }
    :host(.failed) .pin {
      background: var(--ion-color-danger);
    }
    .text {
      display: block;
      padding-block: var(--qov-space-3);
    }
  `,
})
export class StopComponent {
  readonly stop = input.required<DeliveryLineModel>();
  /**
   * The first stop's line starts 24px below the top and the last one's ends there, at the height
   * of the pin. A stop with both flags, the only one of its route, has no line.
   */
  readonly isFirst = input(false, { transform: booleanAttribute });
  readonly isLast = input(false, { transform: booleanAttribute });

  /**
   * For `complete` this is the checkmark with "Entregue", for `problem` the cross with "Com
   * problema".
   */
  protected readonly end = computed(() => ENDS[this.stop().status]);
}
