/*
 * Binds a checkbox to one of two values: checked stands for `second`, unchecked for `first`. The
 * parent's `value` sets the box, and a change by the user writes the matching value back through
 * the model.
 */
import { booleanAttribute, Component, input, model } from '@angular/core';

export interface SwitchValue<T> {
  value: T;
  label: string;
}

/** A switch between two values, each with its name. */
@Component({
  selector: 'qov-two-value-switch',
  template: `
    <label [class.vertical]="vertical()">
      <span>{{ first().label }}</span>
      <input
        #switch
        type="checkbox"
        role="switch"
        class="switch"
        [checked]="value() === second().value"
        (change)="value.set(switch.checked ? second().value : first().value)"
      />
      <span>{{ second().label }}</span>
    </label>
  `,
  styles: `
    label {
      display: inline-flex;
      align-items: center;
      gap: var(--qov-space-2);
      min-height: 44px;
      margin: 0;
      cursor: pointer;
    }
    .vertical {
      flex-direction: column;
    }
  `,
})
export class TwoValueSwitchComponent<T> {
  readonly first = input.required<SwitchValue<T>>();
  readonly second = input.required<SwitchValue<T>>();
  readonly vertical = input(false, { transform: booleanAttribute });
  /**
   * Compared with `===`: an object must be the very instance held in `second`. A value that
   * matches neither side shows as `first`.
   */
  readonly value = model.required<T>();
}
