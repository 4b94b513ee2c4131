import { booleanAttribute, Component, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { LayoutDirectionService, type LayoutDirection } from '@qov/core/services';
import { TwoValueSwitchComponent, type SwitchValue } from './two-value-switch.component';

/** Switches the layout between left-to-right and right-to-left. */
@Component({
  selector: 'qov-direction-switch',
  imports: [TwoValueSwitchComponent],
  template: `
    <qov-two-value-switch
      [vertical]="vertical()"
      [first]="rtl"
      [second]="ltr"
      [value]="direction()"
      (valueChange)="directions.setDirection($event)"
    />
  `,
})
export class DirectionSwitchComponent {
  readonly vertical = input(false, { transform: booleanAttribute });

  protected readonly rtl: SwitchValue<LayoutDirection> = { value: 'rtl', label: 'RTL' };
  protected readonly ltr: SwitchValue<LayoutDirection> = { value: 'ltr', label: 'LTR' };
  protected readonly directions = inject(LayoutDirectionService);
  protected readonly direction = toSignal(this.directions.changes, { requireSync: true });
}
