import { Component, input, model } from '@angular/core';
import type { AmountOptions } from '@qov/core/decorator';
import type { Choice } from '../choice-input';
import { idOf } from '../picked-input';
import { PickListComponent } from '../ng-select/pick-list.component';

export interface LogicVariable {
  id: string;
  name: string;
  /** How its values are written, if they are numbers. */
  amount?: AmountOptions;
}

/** Picks the variable of a condition from the list, or takes a typed name that is not in it. */
@Component({
  selector: 'qov-variable-select',
  imports: [PickListComponent],
  template: `
    <qov-pick-list
      newWord="New condition"
      [label]="label()"
      [items]="variables()"
      [isClearable]="false"
      [picked]="variable() || null"
      (pick)="take($event)"
    />
  `,
})
export class VariableSelectComponent {
  readonly label = input.required<string>();
  readonly variables = input.required<readonly LogicVariable[]>();
  readonly variable = model.required<string>();

  protected take(choice: Choice | Choice[] | null): void {
    this.variable.set(idOf(choice) as string);
  }
}
